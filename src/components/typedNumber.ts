import { digitsOf } from '@/utils/digits'

/** What may stay of a text while it is typed in; the rest disappears from the field as well. */
export function keepTyped({ target }: Event, clean: (text: string) => string): string {
  const field = target as HTMLInputElement
  const kept = clean(field.value)
  if (field.value !== kept) field.value = kept
  return kept
}

/** What is left of a typed text when only digits count, cut to `max` of them. */
export const digits = (text: string, max: number) => digitsOf(text).slice(0, max)

/** The same for a number with a fraction: one point, also typed as "。" or ",", and at most `places` digits behind it. */
export function decimalText(text: string, max: number, places: number): string {
  const [whole = '', ...rest] = text.normalize('NFKC').replace(/[。,]/g, '.').split('.')
  const fraction = rest.length ? `.${digits(rest.join(''), places)}` : ''
  return digits(whole, max) + fraction
}
