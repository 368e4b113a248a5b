/*
 * Checks the overlay functions through a real OverlayHost mounted afresh for every test. Calls
 * such as toast and dialog change shared module state, Vue renders it, and the assertions read the
 * DOM by its roles. Because rendering is asynchronous, the tests wait a tick or poll before they
 * look. Notices and questions live outside the app, so a test has to finish or close what it
 * opens, or the next one would find it still queued.
 */
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, nextTick, type App } from 'vue'
import { closeTopLayer } from './layers'
import { actionSheet, closeDialogsOf, dialog, hideLoading, showLoading, toast } from './overlay'
import OverlayHost from './OverlayHost.vue'
import { newPage, stack } from './runtime'

let app: App

beforeEach(() => {
  // The button stands outside the host's element, so it can hold the focus before a question opens
  // and get it back afterwards.
  document.body.innerHTML = '<button id="before">删除</button><div id="overlays"></div>'
  app = createApp(OverlayHost)
  app.mount('#overlays')
})
afterEach(() => {
  app.unmount()
  // Questions record the top page's key, so a page left here would be attached to the next test's
  // questions.
  stack.value = []
})

const find = <T extends HTMLElement>(selector: string) => document.querySelector<T>(selector)
const question = () => find('[role=dialog]')

async function tap(text: string) {
  // Matches the trimmed label exactly and throws when there is none, so a wrong label fails here
  // and not in a later wait.
  const button = [...document.querySelectorAll<HTMLElement>('[role=dialog] button')].find(
    ({ textContent }) => textContent?.trim() === text,
  )
  if (!button) throw new Error(`no button "${text}"`)
  button.click()
  await nextTick()
}

describe('toast and loading indicator', () => {
  const shown = async () => {
    await nextTick()
    return find('[role=status]')?.textContent
  }
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  it('replace each other, and hiding the indicator never hides a toast', async () => {
    toast('已删除')
    showLoading('加载中...')
    // The toast's 1.5 s timer would have fired by now. The indicator survives because showing it
    // cleared that timer.
    vi.advanceTimersByTime(10_000)
    expect(await shown()).toBe('加载中...')
    toast('登录失败，请重试')
    // Does nothing here: the current notice is a toast, and hideLoading only clears a loading
    // notice.
    hideLoading()
    expect(await shown()).toBe('登录失败，请重试')
    vi.advanceTimersByTime(1500)
    expect(await shown()).toBe('')
  })

  it('blocks taps only while the indicator is there and does not let them through', async () => {
    const blocks = async () => {
      await nextTick()
      return find('[role=status]')?.hasAttribute('data-blocks')
    }
    showLoading()
    expect(await blocks()).toBe(true)
    showLoading('', { passTaps: true })
    expect(await blocks()).toBe(false)
    hideLoading()
  })

  it('shows a long text long enough to be read', async () => {
    // 27 characters at 120 ms each give 3240 ms, so the toast is still there after 2500 ms and
    // gone after 6000 ms.
    toast('请输入正确的身高，单位为厘米，范围在五十到二百五十之间')
    vi.advanceTimersByTime(2500)
    expect(await shown()).toContain('请输入正确的身高')
    vi.advanceTimersByTime(3500)
    expect(await shown()).toBe('')
  })
})

describe('questions', () => {
  beforeAll(() => import('./QuestionLayer.vue'))

  it('are queued, show markup as text, and distinguish confirm, cancel and dismissed', async () => {
    const first = dialog({ title: '提示', text: '<b>确定</b>\n删除吗？', confirm: '删除' })
    const second = dialog({ title: '步数', input: { value: '6000' } })
    const third = dialog({ title: '清空' })
    await vi.waitFor(() => expect(question()?.textContent).toContain('<b>确定</b>\n删除吗？'))
    expect(document.querySelectorAll('[role=dialog]')).toHaveLength(1)
    await tap('删除')
    expect(await first).toEqual({ answer: 'confirm', text: '' })

    const field = find<HTMLInputElement>('[role=dialog] input')
    expect(field?.value).toBe('6000')
    expect(document.activeElement).toBe(field)
    if (field) field.value = '8000'
    // Setting the value from code fires no event, so the input event is sent by hand.
    field?.dispatchEvent(new Event('input'))
    await tap('取消')
    expect(await second).toEqual({ answer: 'cancel', text: '8000' })

    expect(closeTopLayer()).toBe(true)
    expect(await third).toEqual({ answer: 'dismissed', text: '' })
    await nextTick()
    expect(question()).toBeNull()
    expect(closeTopLayer()).toBe(false)
  })

  it('stays until a button is tapped when it must be answered, then restores the focus', async () => {
    find('#before')?.focus()
    const answered = dialog({ text: '体重单位是斤吗？', confirm: '换算', cancel: '保留kg', dismissable: false })
    await vi.waitFor(() => expect(question()).not.toBeNull())
    // The layer reports the back press as handled although the dialog stays. Otherwise pressBack
    // would go on to leave the page.
    expect(closeTopLayer()).toBe(true)
    await nextTick()
    expect(question()).not.toBeNull()
    await tap('换算')
    expect((await answered).answer).toBe('confirm')
    expect(document.activeElement?.id).toBe('before')
  })

  it('returns the index of the chosen action, or undefined', async () => {
    const meal = actionSheet(['早餐', '午餐'])
    const none = actionSheet(['早餐', '午餐'])
    await vi.waitFor(() => expect(question()).not.toBeNull())
    await tap('午餐')
    expect(await meal).toBe(1)
    find('.m-mask')?.click()
    expect(await none).toBeUndefined()
  })

  it('closes without an answer when its page unloads', async () => {
    const page = newPage({ path: 'pages/water/water', title: '饮水记录' }, {})
    // Must come before the dialog call, which reads the top page's key at once.
    stack.value = [page]
    const answered = vi.fn()
    // The same spy takes both outcomes, so resolving and rejecting would each be noticed.
    void dialog({ text: '确定删除这条记录吗？' }).then(answered, answered)
    await vi.waitFor(() => expect(question()).not.toBeNull())
    closeDialogsOf(page.key)
    await nextTick()
    expect(question()).toBeNull()
    expect(answered).not.toHaveBeenCalled()
  })
})
