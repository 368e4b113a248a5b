import { formatAddress } from '@/kit/address'

/** All that the success page knows of a reading. */
export type CheckinSuccessQuery = Partial<
  Record<
    'type' | 'value' | 'unit' | 'status' | 'levelType' | 'points' | 'date' | 'period' | 'tc' | 'tg' | 'hdl' | 'ldl',
    string
  >
>

export const successPage = 'pages/health-checkin/success/success'

export const successAddress = (query: CheckinSuccessQuery) => formatAddress({ path: successPage, query })
