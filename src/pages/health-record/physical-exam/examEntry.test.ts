/*
 * Checks how toExamEntry turns a server row into a list entry: the choice and count of lab items,
 * unreadable items, the status tag and the files. The cases go through entryOf, so each states
 * just the row fields it is about.
 */
import { expect, it } from 'vitest'
import type { Fields } from '@/lib/json'
import { toExamEntry } from './examEntry'

const entryOf = (row: Fields) =>
  toExamEntry({
    id: '1',
    form: { hospital: '市医院' },
    isUnsent: false,
    row: { id: '1', source: 'attachment', ...row },
  })

const recognized = {
  tg: { cn: '甘油三酯', value: 2.6, status: '升高' },
  bp: { cn: '血压', value: { systolic: 135, diastolic: 85 }, unit: 'mmHg' },
}

it('the importable items are the metrics, and every abnormal item counts', () => {
  // The null is dropped, so three items count, and the flags make two of them abnormal. One item
  // is importable, so the recognised values stay unused.
  const allItems = [
    { cn: '总胆固醇', value: 6.4, flag: '升高', importable: true },
    null,
    { cn: '尿酸', value: 480, flag: '偏高' },
    { cn: '肌酐', value: 60, flag: '正常' },
  ]
  expect(entryOf({ items: JSON.stringify({ allItems, recognized, branches: ['东院', '西院'] }) })).toMatchObject({
    organization: '市医院（东院、西院）',
    metrics: [{ cn: '总胆固醇', value: '6.4', unit: 'mmol/L' }],
    totalItemCount: 3,
    abnormalCount: 2,
  })
})

it('without importable items the recognised values are the metrics', () => {
  expect(entryOf({ items: JSON.stringify({ recognized, allItems: 'none' }) })).toMatchObject({
    metrics: [
      { cn: '甘油三酯', value: '2.6', unit: 'mmol/L', flag: '升高' },
      { cn: '血压', value: '135/85', unit: 'mmHg', flag: '' },
    ],
    totalItemCount: 2,
  })
})

it.each([undefined, '{broken', 'null', '["血常规"]', { recognized }])('the items %j give no lab items', items => {
  expect(entryOf({ items })).toMatchObject({ organization: '市医院', metrics: [], totalItemCount: 0 })
})

// In a plain object, 'constructor' would find an inherited member; the Map finds nothing and the
// archived tag is used. Without a source the status is ignored.
it.each([
  ['attachment', 'imported', '已导入'],
  ['attachment', 'constructor', '已存档'],
  ['attachment', undefined, '已存档'],
  [undefined, 'imported', '手工记录'],
])('a report from %s with the status %s is tagged %s', (source, status, text) => {
  expect(entryOf({ source, status }).statusText).toBe(text)
})

it("a file is a PDF by its type, else by its name, and the server's count of files holds", () => {
  const attachments = [{ file_name: '单据', file_type: 'pdf' }, { file_name: '单据.PDF' }, { file_name: '单据.jpg' }]
  const { files, fileCount } = entryOf({ attachments })
  expect(files.map(({ isPdf }) => isPdf)).toEqual([true, true, false])
  // A server count of 0 holds although three files are attached, because ?? replaces just a
  // missing number.
  expect([fileCount, entryOf({ attachments, fileCount: 0 }).fileCount]).toEqual([3, 0])
})
