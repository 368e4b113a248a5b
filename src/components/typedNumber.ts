import { digitsOf } from '@/lib/digits'

/** What may stay of a text while it is typed in; the rest disappears from the field as well. */
export function keepTyped({ target }: Event, clean: (text: string) => string): string {
  const field = target as HTMLInputElement
  const kept = clean(field.value)
  if (field.value !== kept) field.value = kept
  return kept
}

/** What is left of a typed text when only digits count, cut to `max` of them. */
export const digits = (text: string, max: number) => digitsOf(text).slice(0, max)

/** Full-width signs as plain ones, and "。" or "," as the point that they were meant for. */
const plain = (text: string) => text.normalize('NFKC').replace(/[。,]/g, '.')

/** The same for a number with a fraction: one point, also typed as "。" or ",", and at most `places` digits behind it. */
export function decimalText(text: string, max: number, places: number): string {
  const [whole = '', ...rest] = plain(text).split('.')
  const fraction = rest.length ? `.${digits(rest.join(''), places)}` : ''
  return digits(whole, max) + fraction
}

/** The whole number that a text begins with, else 0: 120.7 is 120. */
export const leadingInteger = (text: string) => parseInt(plain(text), 10) || 0

/** The decimal number that a text begins with, else NaN. With two points nobody knows what was meant: 5..6 is none. */
export function leadingDecimal(text: string): number {
  const [number = ''] = /^[+-]?[\d.]*/.exec(plain(text).trim()) ?? []
  return number ? Number(number) : NaN
}
