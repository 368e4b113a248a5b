/*
 * Opens each page for a relative, for the person and without a member, and expects the notice only
 * in the first case.
 */
import { expect, it } from 'vitest'
import { zhouMin } from '../../server/people'
import { startApp } from '../../tests/app'
import { findText } from '../../tests/screen'

it.each([
  ['blood-pressure/detail', '添加数据'],
  ['blood-pressure/record-list', '添加数值'],
  ['blood-sugar/detail', '添加数值'],
  ['blood-lipid/detail', '添加数据'],
  ['weight/detail', '手动上传'],
])('%s says whose records it shows only when it was opened for a relative', async (page, button) => {
  const app = await startApp('', { person: zhouMin })
  async function hasNotice(query: string) {
    await app.restart(`/pages/health-checkin/${page}${query}`)
    // Waits until the page is drawn; otherwise a notice that has not appeared yet would count as
    // absent.
    await app.see(button)
    return Boolean(findText('以下是您本人的记录'))
  }
  expect(await hasNotice(`?memberId=${app.person.relatives[0]?.id}`)).toBe(true)
  expect(await hasNotice(`?memberId=${app.person.id}`)).toBe(false)
  expect(await hasNotice('')).toBe(false)
})
