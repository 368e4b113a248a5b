import { textOf } from '@/lib/json'

/** The server's name for a person who hasn't entered one. */
export const placeholderName = '微信用户'

/** The name that a person entered; empty when there is none. */
export function givenName(name: unknown): string {
  const text = textOf(name)
  return text === placeholderName ? '' : text
}

const genders = new Map([
  ['1', '男'],
  ['2', '女'],
  ['male', '男'],
  ['female', '女'],
  ['男', '男'],
  ['女', '女'],
  ['不便透露', '不便透露'],
])

/** The word for a gender, which the server also sends as a number; undefined when it is unknown. */
export const genderWord = (gender: unknown): string | undefined => genders.get(textOf(gender))
