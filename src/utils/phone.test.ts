/*
 * Checks which typed forms reduce to a valid mobile number, and which digits the log mask hides.
 */
import { expect, it } from 'vitest'
import { isValidMobile, maskPhone, normalizePhone } from '@/utils/phone'

// "8613800138" keeps its 86, because only a number of thirteen digits loses that prefix.
it.each([
  ['+86 138-0013 (8000)', '13800138000', true],
  [13800138000, '13800138000', true],
  ['8613800138', '8613800138', false],
  ['23800138000', '23800138000', false],
  [null, '', false],
])('%s is the number "%s", valid: %s', (typed, number, valid) => {
  expect(normalizePhone(typed)).toBe(number)
  expect(isValidMobile(typed)).toBe(valid)
})

it('masks phone numbers for the log', () => {
  expect(maskPhone('/user/sms:13800138000?phone=8613900139000')).toBe('/user/sms:138****8000?phone=86139****9000')
})
