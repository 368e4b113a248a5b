import { computed, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { forgetDraft, useDraft } from '@/kit/draft'
import { toast } from '@/kit/overlay'
import { onUnload, usePage, useTimers } from '@/kit/page'
import { randomKey } from '@/lib/randomKey'
import { trackChange } from '@/services/changes'
import { isAnswer } from '@/services/http'
import type { RecordForm, Typed } from './disease'

interface Draft {
  isOpen: boolean
  typed: Typed
  /** A save that got no answer. It may have arrived, so the same body goes with the same key again. */
  unanswered?: { body: string; key: string }
}

const unusualValue = { title: '⚠️ 异常值确认', confirm: '确认', cancel: '修改' }

/** The record sheet's state and its save. It belongs to the page, because a save goes on when the sheet is closed. */
export function useRecord(form: RecordForm, memberId: string, onSaved: () => void) {
  const emptyTexts = (): Typed => ({
    ...Object.fromEntries(form.fields.map(({ name }) => [name, ''])),
    period: form.periods?.initial ?? '',
    note: '',
  })
  const hasInput = (typed: Typed) => Object.entries(typed).some(([name, text]) => name !== 'period' && text)

  const draft = useDraft<Draft>(`record ${memberId}`, { isOpen: false, typed: emptyTexts() }, { forTheDay: true })
  const { busy, run } = useAction('[record]')
  const page = usePage()
  const { atMost } = useTimers()
  const pageLeft = new Promise<void>(resolve => onUnload(resolve))

  /** The sheet opens empty, but a slip of the finger may have closed it: what it held can be brought back. */
  const unsaved = ref<Typed>()
  const canRestore = computed(() => Boolean(unsaved.value) && !hasInput(draft.value.typed))
  const restore = () => (draft.value.typed = { ...unsaved.value })

  function open() {
    draft.value.isOpen = true
    if (busy.value) return
    if (hasInput(draft.value.typed)) unsaved.value = draft.value.typed
    draft.value.typed = emptyTexts()
  }
  const close = () => (draft.value.isOpen = false)

  async function send() {
    const reading = form.bodyOf(draft.value.typed, memberId)
    const body = JSON.stringify(reading)
    const key = draft.value.unanswered?.body === body ? draft.value.unanswered.key : randomKey()
    draft.value.unanswered = { body, key }
    const reply = await trackChange(form.send(reading, key))
    if (isAnswer(reply)) delete draft.value.unanswered
    return reply
  }

  function saved(receipt: unknown) {
    toast('✅ 已记录')
    draft.value = { isOpen: false, typed: emptyTexts() }
    // The draft of a page that was left no longer stores its changes.
    if (!page.loaded) forgetDraft(draft)
    unsaved.value = undefined
    onSaved()
    inBackground(syncArchive())
    if (receipt) inBackground(form.afterSave?.(receipt, ms => atMost(ms, pageLeft)))
  }

  async function save() {
    const problem = form.validate(draft.value.typed)
    if (problem) return toast(problem)
    const text = form.question?.(draft.value.typed)
    await run({ confirm: text && { ...unusualValue, text }, send, failed: '记录失败', done: saved })
  }

  return { draft, busy, canRestore, open, close, restore, save }
}

/** The hub and the home tab read the archive, which they would take for fresh for another half minute. */
async function syncArchive() {
  const { syncHealthArchive } = await import('@/services/healthArchiveSync')
  await syncHealthArchive(true)
}

/** The reading is saved: whatever fails now must not look like a failed save. */
function inBackground(work: Promise<void> | undefined) {
  work?.catch((error: unknown) => console.warn('[record]', error))
}
