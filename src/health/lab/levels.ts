// Used by the lab-report import. The check-in pages have their own tables in `pressure`, `sugar` and `lipids`.
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import { bmiLimits } from '../body/bmi'
import { below, judge, upTo, type LevelType, type Scale } from '../levels'

/**
 * `judge` takes the first step that holds, so the limits must rise from step to step.
 */
type Bands = Scale<number, string>

/**
 * With 5.2 and 6.2, a value of 5.2 fails the first step and passes the second, so a limit itself
 * belongs to the higher band.
 */
const lipidBands = (borderline: number, high: number): Bands => ({
  steps: [
    [below(borderline), '正常'],
    [below(high), '边缘升高'],
  ],
  otherwise: '升高',
})

const glucose: Bands = {
  steps: [
    [below(3.9), '偏低'],
    [below(6.1), '正常'],
    [below(7), '空腹血糖受损'],
  ],
  otherwise: '升高',
}

const uricAcid: Bands = {
  steps: [
    [below(420), '正常'],
    [below(480), '临界升高'],
  ],
  otherwise: '升高',
}

/**
 * Both ends of the normal range are included: 60 isn't below 60, and 100 is still up to 100.
 */
const heartRate: Bands = {
  steps: [
    [below(60), '偏慢'],
    [upTo(100), '正常'],
  ],
  otherwise: '偏快',
}

const bmi: Bands = {
  steps: [
    [below(bmiLimits.normal), '偏瘦'],
    [below(bmiLimits.overweight), '正常'],
    [below(bmiLimits.obese), '超重'],
  ],
  otherwise: '肥胖',
}

/**
 * Unlike the other lipids, HDL is bad when low, and exactly 1 counts as low. A metric without an
 * entry gets no status.
 */
const bandsByKey: ReadonlyMap<string, Bands> = new Map([
  ['tc', lipidBands(5.2, 6.2)],
  ['tg', lipidBands(1.7, 2.3)],
  ['ldl', lipidBands(3.4, 4.1)],
  ['hdl', { steps: [[upTo(1), '偏低']], otherwise: '正常' }],
  ['glu', glucose],
  ['ua', uricAcid],
  ['hr', heartRate],
  ['bmi', bmi],
])

/**
 * The order matters. The first step catches a missing reading that arrives as 0, which would
 * otherwise count as low. The severe step precedes the high one, because 180 also passes 140.
 */
const pressure: Scale<{ systolic: number; diastolic: number }, string> = {
  steps: [
    [({ systolic, diastolic }) => systolic <= 0 || diastolic <= 0, ''],
    [({ systolic, diastolic }) => systolic >= 180 || diastolic >= 110, '明显升高'],
    [({ systolic, diastolic }) => systolic >= 140 || diastolic >= 90, '偏高'],
    [({ systolic, diastolic }) => systolic < 90 || diastolic < 60, '偏低'],
  ],
  otherwise: '正常',
}

/** Empty when the text isn't a number or the metric has no bands. */
export function labLiveStatus(key: string, text: string): string {
  // Null is checked explicitly, so a typed 0 is still judged.
  const value = toNumberOrNull(text)
  const bands = bandsByKey.get(key)
  return bands && value !== null ? judge(bands, value) : ''
}

/** Empty until both values are given. */
export const labBpStatus = (systolic: unknown, diastolic: unknown) =>
  judge(pressure, { systolic: numberOf(systolic), diastolic: numberOf(diastolic) })

/**
 * Whole texts are compared, so "边缘升高" is a warning although it contains "升高". A status added to
 * the bands above needs a place here too, or `levelTypeOf` returns an empty text for it.
 */
const levelTypes: [LevelType, statuses: string[]][] = [
  ['normal', ['正常']],
  ['warning', ['边缘升高', '临界升高', '空腹血糖受损', '偏高', '偏低', '偏慢', '偏快', '偏瘦', '超重', '肥胖']],
  ['danger', ['升高', '明显升高']],
]

/** Empty for any other status that the server sends. */
export const levelTypeOf = (status: string) => levelTypes.find(([, statuses]) => statuses.includes(status))?.[0] ?? ''
