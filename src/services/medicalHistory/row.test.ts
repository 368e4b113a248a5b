/*
 * Checks the conversion between a medical history and the server's row: one test goes through
 * `toRow` and back through `fromRow`, and the tables feed `fromRow` mixed or damaged columns, the
 * second judging the result by `hasEntries`.
 */
import { expect, it } from 'vitest'
import { hasEntries, historyOf } from '@/health/history/history'
import { fromRow, toRow } from './row'

const operation = { name: '胆囊切除', time: '2020年' }

it('reads back what was sent, but for the texts of the device and the records hidden by "无"', () => {
  const history = historyOf({
    diseases: ['过敏史', '肿瘤', '痛风'],
    diseaseStatus: { 痛风: { stage: 'acute' } },
    tumorName: '甲状腺瘤',
    allergyDetail: '青霉素',
    surgery: '无',
    surgeryRecords: [operation],
    trauma: '有',
    traumaRecords: [{ name: '骨折', time: '', location: '左腕' }],
    familyHistory: '有',
    familyHistoryDetail: '母亲有"糖尿病"',
  })
  const row = toRow(history)
  expect(row.surgery_history).toBe('{"has":false,"records":[{"name":"胆囊切除","time":"2020年"}]}')
  // No column carries `tumorName`. The operation is in the sent JSON, but `has` is false there, so
  // `fromRow` leaves its records out.
  expect(fromRow(row)).toEqual({ ...history, tumorName: '', surgeryRecords: [] })
})

// Plain text in `diseases` isn't JSON and gives an empty list, whereas a bare "有" counts as yes. A
// family detail outweighs `has: false`.
it.each([
  [{ diseases: '["痛风"]' }, { diseases: ['痛风'] }],
  [
    { diseases: '痛风', disease_status: '{' },
    { diseases: [], diseaseStatus: { 痛风: { stage: '' } } },
  ],
  [{ disease_status: '{"痛风":{"latestValue":420}}' }, { diseaseStatus: { 痛风: { stage: '', latestValue: '420' } } }],
  [{ allergy_history: '["花粉","尘螨"]' }, { allergyDetail: '花粉、尘螨' }],
  [
    { surgery_history: '有', trauma_history: '不详' },
    { surgery: '有', surgeryRecords: [], trauma: '无' },
  ],
  [{ surgery_history: { has: true, records: [operation, null] } }, { surgery: '有', surgeryRecords: [operation] }],
  [{ family_history: '{"has":false,"detail":"父亲中风"}' }, { familyHistory: '有', familyHistoryDetail: '父亲中风' }],
])('reads %j', (row, history) => {
  // Only the listed fields are compared, but a listed array must match in length too, so the null
  // record has to be gone.
  expect(fromRow(row)).toMatchObject(history)
})

it.each([
  [{ diseases: [], surgery_history: '无', family_history: 'null' }, false],
  [{ diseases: ['无'] }, true],
  [{ allergy_history: '海鲜' }, true],
  [{ trauma_history: '有' }, true],
])('%j has entries: %s', (row, expected) => {
  expect(hasEntries(fromRow(row))).toBe(expected)
})
