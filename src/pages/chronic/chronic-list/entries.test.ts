/*
 * Checks how recorded diseases become list entries: their type, which members get any, and how the
 * user's own record is combined with the family's.
 */
import { expect, it } from 'vitest'
import { chronicEntries, recordedDiseases, withUser } from './entries'

// The first match in `managed` wins, not the first word in the text: 高血压 stands before 糖尿病 there,
// so a name with both is hypertension.
it.each([
  ['2型糖尿病', 'diabetes'],
  ['糖尿病合并高血压', 'hypertension'],
  ['高血脂', 'hyperlipidemia'],
  ['血脂异常', 'other'],
])('%s is of the type %s', (disease, type) => {
  expect(chronicEntries(undefined, [{ id: 1, chronicDiseases: [disease] }])).toMatchObject([{ name: disease, type }])
})

// Member 1 keeps only the stored entry. The text '2' and the number 2 are the same member, so the
// second of them adds nothing.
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

// A complete history on the device, even just 无, hides the server's diseases; a partial one is
// added after them. The id '7' must match the number 7, or 痛风 would not be merged into the user's
// entry.
it.each([
  [{ medicalHistory: { diseases: ['无'] } }, ['痛风']],
  [{ medicalHistory: { diseases: ['痛风', '其他'], otherDisease: '哮喘' } }, ['痛风', '其他:哮喘']],
  [{ medicalHistory: { diseases: ['糖尿病'] }, isHistoryPartial: true }, ['痛风', '高血压', '糖尿病']],
])('with 痛风 in the family and 高血压 on the server, the record %j gives %j', (record, names) => {
  const recorded = recordedDiseases({ ...record, _serverArchive: { diseases: ['高血压'] } })
  const members = withUser([{ id: '7', chronicDiseases: ['痛风'] }], 7, recorded)
  expect(chronicEntries(undefined, members).map(({ name }) => name)).toEqual(names)
})
