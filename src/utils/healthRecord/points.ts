/*
 * Reads the current openid's points from storage as a number.
 */
import { readItem } from '@/kit/storage'
import { numberOf } from '@/lib/numbers'
import { _getOpenid } from './context'

export const getPoints = (): number => numberOf(readItem(`user_points_${_getOpenid()}`))
