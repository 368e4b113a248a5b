/*
 * Checks how a reported blood pressure is split into two parts and rated, and when it may be
 * imported.
 */
import { expect, it } from 'vitest'
import type { LabMetric } from '@/services/labReports'
import { toLabField, valuesOf } from './labFields'

// 80/90 is rated 偏高 yet gives no value, because the upper pressure must exceed the lower.
it.each<[LabMetric['value'], string, object]>([
  ['145/92', '偏高', { bp: { systolic: 145, diastolic: 92 } }],
  [{ systolic: 118, diastolic: 76 }, '正常', { bp: { systolic: 118, diastolic: 76 } }],
  [{ systolic: 120 }, '', {}],
  ['80/90', '偏高', {}],
  [null, '', {}],
])('takes a blood pressure read as %j only when it is complete', (value, liveStatus, values) => {
  const field = toLabField({ key: 'bp', value })
  expect(field.liveStatus).toBe(liveStatus)
  expect(valuesOf([field])).toEqual(values)
})
