/*
 * Defines how body values are judged: rules that pair a field with bands for men and women, where
 * a band gives a text and a style class. Small helpers build the rules, and two tables collect
 * them, one for the report page and one for a weighing, on top of a shared part. `rows.ts` picks a
 * rule for a row, reads the rule's field and judges it by the bands of the gender. The first step
 * that holds decides, so the order of steps matters wherever their ranges overlap.
 */
import { above, below, from, upTo, type Scale } from '../../levels'
import { bmiLimits } from '../bmi'
import type { ByGender, MetricField } from './values'

export interface MetricStatus {
  text: string
  /**
   * `normal` is the neutral class of `emptyStatus`; a healthy value gets `good`.
   */
  cls: 'good' | 'warning' | 'danger' | 'info' | 'normal'
}

/** Stands beside a value that wasn't measured. */
export const emptyStatus: MetricStatus = { text: '--', cls: 'normal' }

const good = (text: string): MetricStatus => ({ text, cls: 'good' })
const info = (text: string): MetricStatus => ({ text, cls: 'info' })
const warning = (text: string): MetricStatus => ({ text, cls: 'warning' })
const danger = (text: string): MetricStatus => ({ text, cls: 'danger' })

type Bands = Scale<number, MetricStatus>
type Step = Bands['steps'][number]

/** The field that is judged, and its bands. */
export interface StatusRule extends ByGender<Bands> {
  /**
   * Need not be the field that the row shows.
   */
  field: MetricField
}

/**
 * Without bands for women, those for men serve both.
 */
const rule = (field: MetricField, male: Bands, female = male): StatusRule => ({ field, male, female })

/** The steps in their order, and last the status of any other value. */
const bands = (...all: [...Step[], MetricStatus]): Bands => ({
  steps: all.slice(0, -1) as Step[],
  otherwise: all.at(-1) as MetricStatus,
})

/**
 * Takes the two statuses in which the report and the weighing differ. The limits come from
 * `bmiLimits`, so they move together with `weightStatusOf`.
 */
function bmi(thin: MetricStatus, normal: MetricStatus) {
  // Has to rise: a BMI of 18 is below all three limits, and just the first step should catch it.
  // Exactly 24 is no longer below 24 and counts as too heavy.
  const steps: Step[] = [
    [below(bmiLimits.normal), thin],
    [below(bmiLimits.overweight), normal],
    [below(bmiLimits.obese), warning('偏胖')],
  ]
  return rule('bmi', bands(...steps, danger('肥胖')))
}

/**
 * `below` leaves its limit out and `upTo` includes it. For men 10 to 20 is standard and anything
 * above that up to 25 is high; for women it is 20 to 25, then up to 32. The two pages differ just
 * in the status for a low rate.
 */
const fatRate = (low: MetricStatus) =>
  rule(
    'fatRate',
    bands([below(10), low], [upTo(20), good('标准')], [upTo(25), warning('偏高')], danger('肥胖')),
    bands([below(20), low], [upTo(25), good('标准')], [upTo(32), warning('偏高')], danger('肥胖')),
  )

/**
 * `reference` has no steps, so any height that yields a standard weight gets the same label. The
 * steps of `score` fall instead of rise, because `from` tests a lower limit: 85 also satisfies
 * `from(60)`, and must meet `from(80)` first.
 */
const sharedStatuses = {
  reference: rule('height', bands(good('参考范围'))),
  muscle: rule(
    'muscleRate',
    bands([below(40), warning('不足')], good('标准')),
    bands([below(30), warning('不足')], good('标准')),
  ),
  score: rule('bodyScore', bands([from(80), good('良好')], [from(60), warning('一般')], danger('偏差'))),
}

// The two tables differ in their limits and words on purpose.

/** Used by the report page. */
export const reportStatuses = {
  ...sharedStatuses,
  bmi: bmi(warning('偏瘦'), good('正常')),
  fat: fatRate(warning('偏低')),
  water: rule('waterRate', bands([below(50), warning('不足')], good('正常'))),
  bone: rule(
    'boneKg',
    bands([below(2.5), warning('偏低')], good('正常')),
    bands([below(2), warning('偏低')], good('正常')),
  ),
  subcutaneousFat: rule(
    'subcutaneousFatRate',
    bands([above(20), warning('偏高')], good('正常')),
    bands([above(25), warning('偏高')], good('正常')),
  ),
  bmr: rule(
    'BMR',
    bands([below(1500), warning('偏低')], good('正常')),
    bands([below(1200), warning('偏低')], good('正常')),
  ),
  visceralFat: rule('visceralFat', bands([from(15), danger('危险')], [from(10), warning('警惕')], good('正常'))),
  protein: rule('proteinPercentageRate', bands([below(16), warning('不足')], good('标准'))),
}

/**
 * Used for the printed value alone. The body type has no status rule.
 */
export const bodyTypeNames = new Map([
  [1, '隐胖型'],
  [2, '偏胖型'],
  [3, '肌肉型偏胖'],
  [4, '缺乏锻炼型'],
  [5, '标准型'],
  [6, '标准肌肉型'],
  [7, '偏瘦型'],
  [8, '偏瘦肌肉型'],
  [9, '肌肉发达型'],
])

/**
 * The name serves twice in a row, as its value and as its status text: level 3 reads "超重" in both
 * places.
 */
export const healthLevelNames = new Map([
  [1, '偏瘦'],
  [2, '标准'],
  [3, '超重'],
  [4, '重度肥胖'],
])

/**
 * Starts at 0, which is a level of its own and not a missing value.
 */
export const obesityLevelNames = new Map([
  [0, '不胖'],
  [1, '肥胖1级'],
  [2, '肥胖2级'],
  [3, '肥胖3级'],
])

/** A code's status is its name. One that the table lacks gets none. */
function codeBands(names: Map<number, string>, statusFor: (code: number) => typeof good): Bands {
  // The steps match single codes, so their order doesn't matter here. An obesity level of 7
  // matches none and ends at `emptyStatus`.
  const steps = [...names].map(([code, name]): Step => [value => value === code, statusFor(code)(name)])
  return bands(...steps, emptyStatus)
}

/**
 * Level 0 is good, 1 a warning, and 2 and 3 are danger.
 */
const obesityBands = codeBands(obesityLevelNames, code => (code >= 2 ? danger : code === 1 ? warning : good))
/**
 * Here 2 is the good level. 1 stands for underweight and is merely info, while 3 and 4 are both
 * warnings.
 */
const healthLevelBands = codeBands(healthLevelNames, code => (code === 2 ? good : code === 1 ? info : warning))

/** Used by the result of a weighing. */
export const weighStatuses = {
  ...sharedStatuses,
  bmi: bmi(info('偏瘦'), good('标准')),
  fatRate: fatRate(info('偏低')),
  fatMass: rule(
    'fatKg',
    bands([upTo(16), good('标准')], [upTo(21), warning('偏高')], danger('肥胖')),
    bands([upTo(20), good('标准')], [upTo(27), warning('偏高')], danger('肥胖')),
  ),
  water: rule('waterRate', bands([below(50), warning('不足')], [upTo(65), good('标准')], good('充足'))),
  bone: rule('boneRate', bands([from(3), good('优')], warning('不足'))),
  subcutaneousFat: rule(
    'subcutaneousFatRate',
    bands([upTo(18), good('标准')], [upTo(25), warning('偏高')], danger('严重偏高')),
    bands([upTo(25), good('标准')], [upTo(32), warning('偏高')], danger('严重偏高')),
  ),
  bmr: rule(
    'BMR',
    bands([above(1800), warning('偏高')], good('正常')),
    bands([above(1500), warning('偏高')], good('正常')),
  ),
  visceralFat: rule('visceralFat', bands([below(10), good('正常')], [upTo(14), warning('警惕')], danger('危险'))),
  protein: rule('proteinPercentageRate', bands([below(16), warning('不足')], [upTo(20), good('标准')], good('充足'))),
  obesity: rule('obesityLevel', obesityBands),
  healthLevel: rule('healthLevel', healthLevelBands),
}
