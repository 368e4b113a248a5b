import { shallowRef } from 'vue'
import { useArchive } from '@/composables/useArchive'
import { todayText } from '@/lib/dates'
import { summarizeFitnessAge } from '@/utils/healthRecord/fitnessSummary'
import { profileOf } from '@/utils/healthRecord/healthProfile'
import { getHealthRecord } from '@/utils/healthRecord/record'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { measure } from './body'
import { buildSuggestTags, computeCoreFocus } from './coreFocus'
import { buildCurrentMember } from './currentMember'

export type Home = ReturnType<typeof readHome>

/** The person's own data, read anew at each show. */
export function useHome() {
  const home = shallowRef<Home>()
  const { state, refresh } = useArchive(() => (home.value = readHome()))
  return { home, state, refresh }
}

/** What the phone knows. The record is large: it is read once for all cards. */
function readHome() {
  const record = getHealthRecord()
  const currentMember = buildCurrentMember(record)
  const body = measure(currentMember)
  const coreFocus = computeCoreFocus(body)
  return {
    /** On this phone the person’s record is still to come. */
    isNewHere: !record._serverArchive && !isGuestOpenid(currentOpenid()),
    todayDate: todayText(),
    currentMember,
    body,
    ageSummary: summarizeFitnessAge(profileOf(record)),
    coreFocus,
    suggestTags: buildSuggestTags(body, coreFocus),
  }
}
