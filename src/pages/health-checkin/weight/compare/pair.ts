import { pageAddress } from '@/kit/address'
import { dayOf } from '@/lib/dates'
import type { Weight } from '@/services/checkins'

// Lists of weights are newest first.

/** The earlier weight is on the left. */
export interface Pair {
  left: Weight
  right: Weight
}

export type PairQuery = Partial<Record<'leftTime' | 'rightTime' | 'leftId' | 'rightId', string>>

export const pairOf = (left?: Weight, right?: Weight): Pair | undefined => left && right && { left, right }

/** The ids tell apart the weights of one day that have no time of day. */
export const comparisonAddress = ({ left, right }: Pair) =>
  pageAddress('/pages/health-checkin/weight/compare', {
    leftTime: left.createTime,
    rightTime: right.createTime,
    leftId: left.id,
    rightId: right.id,
  })

/** The very two weights that `comparisonAddress` named. */
export function namedPair(weights: readonly Weight[], query: PairQuery): Pair | undefined {
  const find = (time?: string, id?: string) =>
    weights.find(weight => weight.createTime === time && (!id || String(weight.id) === id))
  return pairOf(find(query.leftTime, query.leftId), find(query.rightTime, query.rightId))
}

/** The first weight of one day and the last of another. A time stands for its day. */
export const pairOfDays = (weights: readonly Weight[], start?: string, end?: string) =>
  pairOf(
    weights.findLast(({ date }) => date === dayOf(start)),
    weights.find(({ date }) => date === dayOf(end)),
  )
