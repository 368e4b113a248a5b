/*
 * Builds the success page's address from a query whose values are all optional texts, so numbers
 * must be passed as strings.
 */
import { pageAddress } from '@/kit/address'

/** The success page's only input. */
export type CheckinSuccessQuery = Partial<
  Record<
    'type' | 'value' | 'unit' | 'status' | 'levelType' | 'points' | 'date' | 'period' | 'tc' | 'tg' | 'hdl' | 'ldl',
    string
  >
>

export const successPage = '/pages/health-checkin/success/success'

export const successAddress = (query: CheckinSuccessQuery) => pageAddress(successPage, query)
