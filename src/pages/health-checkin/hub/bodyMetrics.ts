import { isFilled, type Fields } from '@/lib/json'
import { formatFixed2 } from '@/lib/numbers'
import type { WeightEntry } from '@/services/checkins'
import { orDashes } from './formatRecord'

export const weightMetrics = [
  { value: 'bmi', label: 'BMI' },
  { value: 'fat', label: '体脂率' },
  { value: 'muscle', label: '肌肉率' },
  { value: 'water', label: '水分率' },
  { value: 'visceral', label: '内脏脂' },
]

/** Two rows for each metric. The first is always shown, the second only when it has a value. */
const rows: ReadonlyMap<string, [label: string, field: string, unit: string][]> = new Map([
  [
    'fat',
    [
      ['体脂率', 'fatRate', '%'],
      ['体脂量', 'fatKg', 'kg'],
    ],
  ],
  [
    'muscle',
    [
      ['肌肉率', 'muscleRate', '%'],
      ['肌肉量', 'muscleKg', 'kg'],
    ],
  ],
  [
    'water',
    [
      ['水分率', 'waterRate', '%'],
      ['含水量', 'waterKg', 'kg'],
    ],
  ],
  [
    'visceral',
    [
      ['内脏脂肪等级', 'visceralFat', '级'],
      ['皮下脂肪率', 'subcutaneousFatRate', '%'],
    ],
  ],
])

/** Rates and masses as texts with two decimals; grades and scores as they are. */
export const withTwoDecimals = (bodyData: Fields): Fields =>
  Object.fromEntries(
    Object.entries(bodyData).map(([name, value]) => [
      name,
      /(BMI|Rate|Kg|Weight)$/.test(name) ? formatFixed2(value) || value : value,
    ]),
  )

/** A weighing's rows for the chosen metric. */
export function metricRows(metric: string, { bmi, bodyData }: WeightEntry): { label: string; value: string }[] {
  if (metric === 'bmi') return [{ label: 'BMI', value: orDashes(bmi) }]
  const values = withTwoDecimals(bodyData ?? {})
  return (rows.get(metric) ?? [])
    .filter(([, field], index) => index === 0 || isFilled(values[field]))
    .map(([label, field, unit]) => ({ label, value: `${orDashes(values[field])} ${unit}` }))
}
