import { ref, shallowRef, watchEffect } from 'vue'
import { onLoad } from '@/kit/page'
import { useWeights } from '../useWeights'
import { namedPair, pairOf, pairOfDays, type Pair, type PairQuery } from './pair'

/** The two weights that the page's query names; else the oldest and the newest. */
export function usePair() {
  const { state, weights, load } = useWeights()
  const query = shallowRef<PairQuery>({})
  const pair = shallowRef<Pair>()
  /** Whether other weights are shown than were asked for. */
  const isSubstitute = ref(false)

  onLoad(given => (query.value = given))

  watchEffect(() => {
    const all = weights.value
    const named = namedPair(all, query.value)
    const { leftTime, rightTime } = query.value
    // The weights that were asked for may still arrive from the server.
    if (leftTime && !named && state.value === 'loading') return
    const picked = named ?? pairOfDays(all, leftTime, rightTime)
    pair.value = picked ?? pairOf(all.at(-1), all[0])
    isSubstitute.value = !picked && Boolean(leftTime && rightTime)
  })

  return { state, pair, isSubstitute, load }
}
