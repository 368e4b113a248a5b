import { digitsOf } from './digits'

/** The first `max` digits of a text. */
export const digits = (text: string, max: number) => digitsOf(text).slice(0, max)

/** Converts full-width characters to ASCII, and "。" or "," to a decimal point. */
const normalized = (text: string) => text.normalize('NFKC').replace(/[。,]/g, '.')

/** Keeps at most `max` digits, one decimal point and `places` decimal places. */
export function decimalText(text: string, max: number, places: number): string {
  const [whole = '', ...rest] = normalized(text).split('.')
  const fraction = rest.length ? `.${digits(rest.join(''), places)}` : ''
  return digits(whole, max) + fraction
}

/** The integer that a text begins with, or else 0: "120.7" is 120. */
export const leadingInteger = (text: string) => parseInt(normalized(text), 10) || 0

/** The decimal number that a text begins with, or else NaN. Two points are ambiguous, so "5..6" is NaN. */
export function leadingDecimal(text: string): number {
  const [number = ''] = /^[+-]?[\d.]*/.exec(normalized(text).trim()) ?? []
  return number ? Number(number) : NaN
}
