/*
 * Opens the report pages in the running app and checks them as a user sees them. Each test picks a
 * person from the server's store, taps by visible text and waits for the screen to follow.
 * `app.fail` with a kind makes a path fail, and without one lets it work again.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { newcomer, zhouMin } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { addCheckin } from '../../../../server/subjects/checkins'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const sugarReport = '/pages/diabetes/diabetes-report/diabetes-report'

function person(store: Store) {
  const owner = newcomer(store)
  addCheckin(store, owner, 'blood-sugar', { value: 8.2, period: 'after_meal' })
  return owner
}

it('copies the report, and says when that fails', async () => {
  const app = await startApp(sugarReport, { person })
  // Only the first call is rejected. The second tap reaches the real clipboard through the same
  // spy, so one test covers both outcomes.
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValueOnce(new Error('denied'))
  onTestFinished(() => writeText.mockRestore())
  await app.tap('📋 复制文本报告')
  await app.see('复制失败，请重试')

  await app.tap('📋 复制文本报告')
  await app.see('已复制到剪贴板')
  expect(writeText).toHaveBeenLastCalledWith(expect.stringContaining('餐后2h平均：8.2 mmol/L'))
})

it('tells a failed load from a month without readings', async () => {
  // Starts without the report page, so that the failure is set before the page's first load.
  const app = await startApp('', { person: newcomer })
  app.fail('/checkin/blood-sugar', 'error')
  await app.restart(sugarReport)
  await app.see('网络异常')
  expect(readScreen()).not.toContain('暂无')

  app.fail('/checkin/blood-sugar')
  await app.tap('重新加载')
  await app.see('近30天暂无血糖记录')
  expect(readScreen()).not.toContain('复制')
})

it('says whose readings it shows and copies when opened for a relative', async () => {
  const app = await startApp('', { person: zhouMin })
  const father = app.person.relatives[0]
  await app.restart(`/pages/hypertension/hypertension-report/hypertension-report?memberId=${father?.id}`)
  await app.see(`以下是${father?.name}的记录`)
  await app.see('152/92')
  await app.tap('📋 复制文本报告')
  await app.see('已复制到剪贴板')
  // `reportText` keeps empty strings as blank lines, hence the two line breaks before the notice.
  expect(await navigator.clipboard.readText()).toContain(`\n\n以下是${father?.name}的记录\n时段：近30天`)

  // The sugar report names the user's own readings even when its address carries a relative's id.
  await app.restart(`${sugarReport}?memberId=${father?.id}`)
  await app.see('以下是您本人的记录')
})
