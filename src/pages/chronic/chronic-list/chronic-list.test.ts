import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import type { Store } from '../../../../server/store'
import { startApp } from '../../../../tests/app'
import { findText, readScreen } from '../../../../tests/screen'

const page = '/pages/chronic/chronic-list/chronic-list'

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
  expect(readScreen()).toContain(
    '🩺 | 高血压 | 父亲 | → | 💊 | 其他:哮喘 | 父亲 | 即将开放 | 🍬 | 2型糖尿病 | 母亲 | →',
  )
  await app.tap('2型糖尿病')
  await app.see('以下是您本人的记录')
  expect(location.hash).toBe('#/pages/diabetes/diabetes-main/diabetes-main?memberId=802')
})

it('says "暂未记录慢病" only once the family is known', async () => {
  const app = await startApp('', { person: newcomer })
  app.fail('/family', 'error')
  await app.restart(page)
  await app.see('重新加载')
  expect(findText('暂未记录慢病')).toBeUndefined()
  app.fail('/family')
  await app.tap('重新加载')
  await app.see('暂未记录慢病')
})
