/*
 * Checks how formatRecord turns stored entries into the value, unit, level and time that the hub
 * shows. Most cases stand at the limits between levels, or have missing, zero or unreadable
 * values, which must not be judged as low.
 */
import { describe, expect, it } from 'vitest'
import type { BloodLipidEntry, BloodSugarEntry } from '@/services/checkins/types'
import { formatRecord } from './formatRecord'

const date = '2026-03-12'

describe('blood pressure', () => {
  // The worse of the two values decides: 160 over 70 by the first, 130 over 110 by the second. The
  // 0 in 110 over 0 means not measured; taken as a number it would be low.
  it.each([
    [78, 45, '偏低', 'warning'],
    [110, 0, '正常', 'normal'],
    [119, 79, '正常', 'normal'],
    [120, 79, '正常高值', 'warning'],
    [139, 90, '1级高血压', 'warning'],
    [160, 70, '2级高血压', 'danger'],
    [130, 110, '3级高血压', 'danger'],
  ])('%i over %i is %s', (systolic, diastolic, level, levelType) => {
    const reading = formatRecord({ date, systolic, diastolic }, 'blood-pressure')
    expect(reading).toMatchObject({ displayValue: `${systolic}/${diastolic}`, unit: 'mmHg', level, levelType })
  })
})

describe('blood sugar', () => {
  // The same figure changes its level with the period: 7 is high when fasting and normal after a
  // meal. Periods come as Chinese words or as keys. A missing value counts as normal.
  it.each<[BloodSugarEntry['value'], string, string]>([
    [3.8, '餐后', '低血糖'],
    [6.1, '', '偏高'],
    [7, 'fasting', '高血糖'],
    [7, '餐后', '正常'],
    [7.8, '睡前', '偏高'],
    [7.8, '随机', '正常'],
    [11.1, 'after2h', '高血糖'],
    [undefined, '空腹', '正常'],
  ])('%d with the period "%s" is %s', (value, period, level) => {
    expect(formatRecord({ date, value, period }, 'blood-sugar').level).toBe(level)
  })
})

it.each<[Partial<BloodLipidEntry>, string]>([
  [{ totalCholesterol: 5.1, hdl: 1 }, '正常'],
  [{ totalCholesterol: 5.5 }, '边缘升高'],
  [{ totalCholesterol: 5.5, hdl: 0.9, ldl: 4.1 }, '血脂升高'],
  // 0 is what the archive writes for a value that was not measured.
  [{ totalCholesterol: 4.8, hdl: 0 }, '正常'],
])('the lipids %j are %s', (lipids, level) => {
  expect(formatRecord({ date, ...lipids }, 'blood-lipid').level).toBe(level)
})

// The first measured value stands for the test. A low HDL on its own gets its own label, but with
// a raised LDL the overall level applies, though the figure is still the HDL.
it.each<[Partial<BloodLipidEntry>, string]>([
  [{ totalCholesterol: 0, triglyceride: 1.2 }, '1.2 mmol/L · 甘油三酯 正常'],
  [{ hdl: 0.7 }, '0.7 mmol/L · 高密度脂蛋白 偏低'],
  [{ hdl: 0.7, ldl: 4.5 }, '0.7 mmol/L · 高密度脂蛋白 血脂升高'],
  [{ totalCholesterol: 0 }, 'mmol/L'],
])('without a total cholesterol, %j reads %s', (lipids, text) => {
  const { displayValue, unit, level } = formatRecord({ date, ...lipids }, 'blood-lipid')
  expect(`${displayValue} ${unit} ${level}`.trim()).toBe(text)
})

// Both 6 and 9 hours still belong to the normal range.
it.each([
  [5.9, '睡眠不足'],
  [6, '正常'],
  [9, '正常'],
  [9.5, '睡眠过长'],
])('%d hours of sleep are %s', (hours, level) => {
  expect(formatRecord({ date, hours }, 'sleep').level).toBe(level)
})

// Times with a Z read eight hours later, so 00:30 becomes 08:30. The time is left out when it is
// midnight, unreadable or of another day than the entry.
it.each([
  [{ date, createTime: '2026-03-12 07:20:00' }, '2026-03-12 07:20'],
  [{ date, createTime: '2026-03-12T00:30:00Z' }, '2026-03-12 08:30'],
  [{ date, createTime: '2026-03-12 00:00:00' }, '2026-03-12'],
  [{ date: '2026-03-10', createTime: '2026-03-12 07:20:00' }, '2026-03-10'],
  [{ date, createTime: 'soon' }, '2026-03-12'],
  [{ date: '2024-03-01T08:00:00Z' }, '2024-03-01 16:00'],
  [{ date: '' }, '--'],
])('the time of %j reads %s', (entry, time) => {
  expect(formatRecord(entry, 'weight').formattedTime).toBe(time)
})

it.each([
  ['65.5', '65.50'],
  ['abc', 'abc'],
])('a weight of %s shows as %s', (weight, shown) => {
  // The cast lets a text through that the type may not allow, as stored data can hold one.
  expect(formatRecord({ date, weight: weight as never }, 'weight').displayValue).toBe(shown)
})
