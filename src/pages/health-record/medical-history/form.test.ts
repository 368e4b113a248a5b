/*
 * Checks the pure functions behind the medical-history form: ticking diseases, building a form
 * from stored data, and merging a late server reply into answers already given.
 */
import { expect, it } from 'vitest'
import { historyOf } from '@/health/history/history'
import { fillUntouched, formOf, toggleDisease } from './form'

// "无" and diseases exclude each other, and the result follows the order of the choices, not of the
// taps. Unticking the last disease gives "无" when the history is known, otherwise an empty list.
it.each([
  [['无'], '痛风', true, ['痛风']],
  [['痛风'], '高血压', true, ['高血压', '痛风']],
  [['痛风'], '痛风', true, ['无']],
  [['痛风'], '痛风', false, []],
  [['高血压', '痛风'], '无', true, ['无']],
  [['无'], '无', true, []],
])('with %j, a tap on %s (history known: %s) leaves %j', (ticks, name, isKnown, left) => {
  expect(toggleDisease(ticks, name, isKnown)).toEqual(left)
})

// The stored "good" is dropped because 高血压 is not ticked, which leaves its status blank.
it('ignores names that are no choice, and the status of a disease that is not ticked', () => {
  const form = formOf({ diseases: ['痛风', '哮喘', '无'], diseaseStatus: { 高血压: { control: 'good' } } })
  expect(form).toMatchObject({ diseases: ['痛风'], diseaseStatus: { 高血压: { control: '' } } })
})

const operation = { name: '阑尾切除术', time: '2009年' }
const loaded = historyOf({
  diseases: ['高血压'],
  diseaseStatus: { 高血压: { control: 'good', medication: 'ccb' } },
  surgery: '有',
  surgeryRecords: [operation],
  familyHistory: '有',
  familyHistoryDetail: '父亲有高血压',
})

// The typed answer wins and gaps are filled from the server: the control becomes "poor" while the
// medication stays "ccb". The blank surgery record is dropped instead of being listed beside the
// loaded one.
it.each([
  [{ diseases: ['无'] }, { diseases: ['无'], surgery: '有' }],
  [
    { diseaseStatus: { 高血压: { control: 'poor' } } },
    { diseaseStatus: { 高血压: { control: 'poor', medication: 'ccb' } } },
  ],
  [{ surgery: '有', surgeryRecords: [{}] }, { surgeryRecords: [operation] }],
  [
    { surgery: '无', familyHistory: '无' },
    { surgery: '无', familyHistory: '无', familyHistoryDetail: '' },
  ],
])('a late reply leaves %j as it was answered', (typed, filled) => {
  expect(fillUntouched(historyOf(typed), loaded)).toMatchObject(filled)
})
