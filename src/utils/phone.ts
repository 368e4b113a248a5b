import { digitsOf } from '@/lib/digits'

/** The eleven digits of a mobile number, however it was written. */
export function normalizePhone(value: unknown): string {
  const digits = digitsOf(String(value ?? ''))
  return digits.length === 13 && digits.startsWith('86') ? digits.slice(2) : digits
}

/** Whether a code can be sent to these digits. */
export const takesSms = (phone: string) => /^1[3-9]\d{9}$/.test(phone)

export const isValidMobile = (value: unknown) => /^1\d{10}$/.test(normalizePhone(value))

/** For logging. Openids and URLs can contain phone numbers too. */
export const maskPhone = (text: string) => text.replace(/(1\d{2})\d{4}(\d{4})/g, '$1****$2')
