/*
 * Checks how lab values are turned into text and how report lines are sorted into groups. Raw
 * objects go through `readLabItem` first, as the grouping expects complete items.
 */
import { expect, it } from 'vitest'
import { groupLabItems, labValueText, readLabItem } from './items'

// Half a blood pressure reads as nothing, while a plain 0 is a real value and must stay visible.
it.each([
  [{ systolic: 135, diastolic: 85 }, '135/85'],
  [{ systolic: 135 }, ''],
  [{ systolic: null, diastolic: 85 }, ''],
  [0, '0'],
  ['阴性', '阴性'],
  [null, ''],
])('the value %j reads "%s"', (value, text) => {
  expect(labValueText(value)).toBe(text)
})

it('items are grouped by panel, abnormal ones first, without the importable ones', () => {
  const items = [
    { key: 'ubact', flag: '正常' },
    { key: 'tg' },
    { cn: '甲状腺结节', flag: '3类' },
    { key: 'ua', flag: '' },
    { key: 'alt', flag: '偏高', importable: true },
    { key: 'wbc', flag: '正常' },
    { key: 'plt', flag: '↑' },
    { key: 'rbc' },
    { key: 'hgb', flag: '偏低' },
  ]
  // Reading fills in the missing names, which is why most items below appear under their key.
  const groups = groupLabItems(items.map(readLabItem))
  expect(groups.map(group => [group.name, group.items.map(({ cn }) => cn), group.abnormalCount, group.open])).toEqual([
    ['血常规', ['plt', 'hgb', 'wbc', 'rbc'], 2, true],
    ['肾功能', ['ua'], 0, false],
    ['生化 / 免疫', ['甲状腺结节', 'tg'], 1, true],
    ['尿常规', ['ubact'], 0, false],
  ])
})
