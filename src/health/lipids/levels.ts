import { numberOf } from '@/lib/numbers'
import { below, from, judge, levelOf, type Level, type LevelType, type Scale } from '../levels'

/** The four values of a test, in mmol/L. `short` is a value's name in an address. */
export const lipids = [
  { key: 'totalCholesterol', short: 'tc', name: '总胆固醇', normal: '＜ 5.2', min: 1, max: 15 },
  { key: 'triglyceride', short: 'tg', name: '甘油三酯', normal: '＜ 1.7', min: 0.1, max: 20 },
  { key: 'hdl', short: 'hdl', name: '高密度脂蛋白', normal: '＞ 1.0', min: 0.2, max: 5 },
  { key: 'ldl', short: 'ldl', name: '低密度脂蛋白', normal: '＜ 3.4', min: 0.3, max: 12 },
] as const

export type LipidKey = (typeof lipids)[number]['key']
export type LipidTest = Partial<Record<LipidKey, number>>

/** Null for a value that was not measured. The archive writes 0 for it, which must not count as a low HDL. */
export const measuredValue = (test: LipidTest, kind: LipidKey) => numberOf(test[kind]) || null

type Limits = readonly [warning: number, danger: number]

const limits = { totalCholesterol: [5.2, 6.2], triglyceride: [1.7, 2.3], ldl: [3.4, 4.1] } as const
const lowestHdl = 1

const rising = ([warning, danger]: Limits): Scale<number, LevelType> => ({
  steps: [
    [from(danger), 'danger'],
    [from(warning), 'warning'],
  ],
  otherwise: 'normal',
})

/** Used by every screen. */
const scales: Record<LipidKey, Scale<number, LevelType>> = {
  totalCholesterol: rising(limits.totalCholesterol),
  triglyceride: rising(limits.triglyceride),
  hdl: { steps: [[below(lowestHdl), 'warning']], otherwise: 'normal' },
  ldl: rising(limits.ldl),
}

export const lipidValueLevel = (value: number, kind: LipidKey) => judge(scales[kind], value)

/** How a value outside its normal range is marked. */
export function lipidValueLabel(value: number, kind: LipidKey): Level | undefined {
  const levelType = lipidValueLevel(value, kind)
  if (levelType === 'normal') return undefined
  if (kind === 'hdl') return levelOf('偏低', levelType)
  return levelOf(levelType === 'danger' ? '升高' : '偏高', levelType)
}

/** A value's ranges as the grade table writes them: normal, borderline, beyond that. */
export function lipidRanges(kind: LipidKey): string[] {
  if (kind === 'hdl') return [`≥${lowestHdl.toFixed(1)}`, '-', `＜${lowestHdl.toFixed(1)}降低`]
  const [warning, danger] = limits[kind]
  return [`＜${warning}`, `${warning}-${danger}`, `≥${danger}`]
}

/** A value that was not measured raises no alarm. Before calling it normal, ask `measuredValue`. */
export const levelIn = (test: LipidTest, kind: LipidKey) => lipidValueLevel(measuredValue(test, kind) ?? NaN, kind)

export const withLipidLevels = <Test extends LipidTest>(test: Test) => ({
  ...test,
  tcLevel: levelIn(test, 'totalCholesterol'),
  tgLevel: levelIn(test, 'triglyceride'),
  hdlLevel: levelIn(test, 'hdl'),
  ldlLevel: levelIn(test, 'ldl'),
})

const overall: Scale<LevelType[]> = {
  steps: [
    [levels => levels.includes('danger'), levelOf('血脂升高', 'danger')],
    [levels => levels.includes('warning'), levelOf('边缘升高', 'warning')],
  ],
  otherwise: levelOf('正常', 'normal'),
}

export function lipidOverallLevel(test: LipidTest): Level {
  const levels = lipids.map(({ key }) => levelIn(test, key))
  return judge(overall, levels)
}
