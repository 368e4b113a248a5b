import { shallowRef } from 'vue'
import { useArchive } from '@/composables/useArchive'
import { measureBody } from '@/health/body/metrics'
import { summarizeFitnessAge } from '@/health/fitnessAge/summary'
import { profileOf } from '@/health/profile/profile'
import { todayText } from '@/lib/dates'
import { getHealthRecord } from '@/utils/healthRecord/record'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { buildSuggestTags, computeCoreFocus } from './coreFocus'
import { buildCurrentMember } from './currentMember'

export type Home = ReturnType<typeof readHome>

/** The person's own data, read again at each show. */
export function useHome() {
  const home = shallowRef<Home>()
  const { state, refresh } = useArchive(() => (home.value = readHome()), { timeout: 5000 })
  return { home, state, refresh }
}

/** Reads from the device. The record is large, so it is read once for all cards. */
function readHome() {
  const record = getHealthRecord()
  const currentMember = buildCurrentMember(record)
  const body = measureBody(currentMember)
  const coreFocus = computeCoreFocus(body)
  return {
    /** The person's record has not been downloaded to this device yet. */
    isNewHere: !record._serverArchive && !isGuestOpenid(currentOpenid()),
    todayDate: todayText(),
    record,
    currentMember,
    body,
    ageSummary: summarizeFitnessAge(profileOf(record)),
    coreFocus,
    suggestTags: buildSuggestTags(body, coreFocus),
  }
}
