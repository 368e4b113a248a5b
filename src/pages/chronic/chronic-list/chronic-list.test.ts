/*
 * Runs the list of a family's chronic diseases inside the started app, reading the screen as one
 * text in which " | " parts the pieces. The cases differ in where the diseases come from: the
 * relatives, the medical history just entered, or the server. The last one makes a request fail,
 * to tell an empty list from one that hasn't loaded.
 */
import { expect, it } from 'vitest'
import { newcomer, zhouMin } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { startApp } from '../../../../tests/app'
import { findText, readScreen } from '../../../../tests/screen'

const page = '/pages/chronic/chronic-list/chronic-list'

/**
 * One relative has a managed disease and one that isn't, so the list must show both kinds for the
 * same person.
 */
function withParents(store: Store) {
  const person = newcomer(store)
  person.relatives = [
    { id: 801, name: '父亲', chronicDiseases: ['高血压', '其他:哮喘'] },
    { id: 802, name: '母亲', chronicDiseases: ['2型糖尿病'] },
  ]
  return person
}

it('lists the family’s diseases, and opens a managed one for its member', async () => {
  const app = await startApp(page, { person: withParents })
  await app.tap('其他:哮喘')
  await app.see('该病种管理即将开放')
  // The tap on the unmanaged disease only showed a notice, so the list is still on the screen.
  expect(readScreen()).toContain(
    '🩺 | 高血压 | 父亲 | → | 💊 | 其他:哮喘 | 父亲 | 即将开放 | 🍬 | 2型糖尿病 | 母亲 | →',
  )
  await app.tap('2型糖尿病')
  await app.see('以下是您本人的记录')
  expect(location.hash).toBe('#/pages/diabetes/diabetes-main/diabetes-main?memberId=802')
})

it('lists what a person without relatives has just entered in the medical history', async () => {
  const app = await startApp('/pages/health-record/health-record', { person: newcomer })
  await app.tap('既往病史')
  for (const choice of ['糖尿病', '过敏史']) await app.tap(choice)
  await app.tap('保存')
  await app.see('记录您的完整健康信息')
  const { openPage } = await import('@/utils/router')
  openPage(page)
  await app.see('🍬')
  // Of the two choices only 糖尿病 is a disease: 过敏史 is among `notDiseases` and must not appear as an
  // entry with the default icon.
  expect(findText('💊')).toBeUndefined()
  await app.tap('糖尿病')
  await app.see('糖尿病管理')
  expect(location.hash).toBe(`#/pages/diabetes/diabetes-main/diabetes-main?memberId=${app.person.id}`)
})

it('lists the user’s diseases from the server on a device that has no medical history', async () => {
  const app = await startApp(page, { person: zhouMin })
  await app.see('周敏')
  expect(readScreen()).toContain('高血压 | 周敏 | → | 🫀 | 高血脂 | 周敏 | → | 🩺 | 高血压 | 周建国')
})

it.each(['/family', '/health-record/full'])('says "暂未记录慢病" only once %s has answered', async path => {
  const app = await startApp('', { person: newcomer })
  app.fail(path, 'error')
  await app.restart(page)
  await app.see('重新加载')
  expect(findText('暂未记录慢病')).toBeUndefined()
  // From here on the path answers again, so reloading can establish that there is nothing to list.
  app.fail(path)
  await app.tap('重新加载')
  await app.see('暂未记录慢病')
})
