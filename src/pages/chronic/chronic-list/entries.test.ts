import { expect, it } from 'vitest'
import { chronicEntries } from './entries'

it.each([
  ['2型糖尿病', 'diabetes'],
  ['糖尿病合并高血压', 'hypertension'],
  ['高血脂', 'hyperlipidemia'],
  ['血脂异常', 'other'],
])('%s is of the type %s', (disease, type) => {
  expect(chronicEntries(undefined, [{ id: 1, chronicDiseases: [disease] }])).toMatchObject([{ name: disease, type }])
})

it('lists the stored entries first, and no member twice', () => {
  const stored = { chronicList: [{ name: '痛风', memberId: 1 }] }
  const members = [
    { id: 1, chronicDiseases: ['高血压'] },
    { id: 2, chronicDiseases: ['高血压'] },
    { memberId: '2', chronicDiseases: ['糖尿病'] },
    { id: 3, chronicDiseases: null },
    { memberId: 4, chronicDiseases: ['高血压'] },
  ]
  const entries = chronicEntries(stored, members)
  expect(entries.map(({ name, memberId }) => `${memberId} ${name}`)).toEqual(['1 痛风', '2 高血压', '4 高血压'])
})
