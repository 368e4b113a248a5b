import { shallowRef } from 'vue'
import { useArchive } from '@/composables/useArchive'
import { onShow } from '@/kit/page'
import type { FamilyMember } from '@/services/family'
import { replyData } from '@/services/http'
import { periodPredict, type PeriodPrediction } from '@/services/period'
import { useFamilyStore } from '@/stores/family'
import { todayText } from '@/utils/dates'
import { summarizeFitnessAge } from '@/utils/healthRecord/fitnessSummary'
import { profileOf } from '@/utils/healthRecord/healthProfile'
import { getHealthRecord } from '@/utils/healthRecord/record'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { measure } from './body'
import { buildSuggestTags, computeCoreFocus } from './coreFocus'
import { buildCurrentMember } from './currentMember'

export type Home = ReturnType<typeof readHome>

/** Everything that the home tab shows: the person's own data from the phone, family and period from the server. */
export function useHome() {
  const home = shallowRef<Home>()
  const familyMembers = shallowRef<FamilyMember[]>([])
  const prediction = shallowRef<PeriodPrediction>()

  async function loadFamily() {
    familyMembers.value = (await useFamilyStore().load()) ?? familyMembers.value
  }

  async function loadPeriod() {
    const openid = currentOpenid()
    if (isGuestOpenid(openid)) return
    prediction.value = replyData(await periodPredict(openid)) ?? prediction.value
  }

  useArchive(() => (home.value = readHome()))
  onShow(() => {
    void loadFamily()
    void loadPeriod()
  })

  return { home, familyMembers, prediction }
}

/** What the phone knows. The record is large: it is read once for all cards. */
function readHome() {
  const record = getHealthRecord()
  const currentMember = buildCurrentMember(record)
  const body = measure(currentMember)
  const coreFocus = computeCoreFocus(body)
  return {
    todayDate: todayText(),
    currentMember,
    body,
    ageSummary: summarizeFitnessAge(profileOf(record)),
    coreFocus,
    suggestTags: buildSuggestTags(body, coreFocus),
  }
}
