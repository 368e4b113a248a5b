import { numberOf, toNumberOrNull } from '@/lib/numbers'

/** The fields of which 0 or less is a real value. In any other it means "not measured". */
const zeroIsAValue = ['visceralFat', 'obesityLevel', 'controlWeight', 'controlFatKg', 'controlMuscleKg'] as const

export type BodyField =
  | `${'fat' | 'water' | 'muscle' | 'bone' | 'subcutaneousFat' | 'proteinPercentage'}${'Rate' | 'Kg'}`
  | 'BMR'
  | 'healthLevel'
  | 'bodyType'
  | 'bodyAge'
  | 'bodyScore'
  | 'notFatWeight'
  | (typeof zeroIsAValue)[number]

/** A weighing's body composition as it was received or stored: numbers or numeric texts, any of which may be missing. */
export type BodyData = { readonly [Field in BodyField]?: unknown }

/** Everything that rows, bars and advice read. */
export type MetricField = BodyField | 'weight' | 'bmi' | 'height'
export type Measurements = { readonly [Field in MetricField]?: unknown }

/** A limit or a table that may differ between men and women. */
export interface ByGender<T> {
  male: T
  female: T
}

export const forBoth = <T>(value: T): ByGender<T> => ({ male: value, female: value })
export const forGender = <T>({ male, female }: ByGender<T>, isMale: boolean) => (isMale ? male : female)

/** A gender that isn't known counts as male. */
export const countsAsMale = (gender: string) => gender !== '女'

export const isPositiveNumber = (value: unknown) => numberOf(value) > 0

/** Null when it wasn't measured. */
export function measured(values: Measurements, field: MetricField): number | null {
  const isKnown = isPositiveNumber(values[field]) || zeroIsAValue.some(other => other === field)
  return isKnown ? toNumberOrNull(values[field]) : null
}

export const hasBodyData = (body: BodyData) =>
  measured(body, 'fatRate') !== null || measured(body, 'visceralFat') !== null

export const formatFixed = (value: unknown, decimals = 1) => toNumberOrNull(value)?.toFixed(decimals) ?? '--'

export function formatRounded(value: unknown): string {
  const number = toNumberOrNull(value)
  return number === null ? '--' : String(Math.round(number))
}
