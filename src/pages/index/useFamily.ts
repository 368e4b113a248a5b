import { shallowRef } from 'vue'
import { onShow } from '@/kit/page'
import type { FamilyData, FamilyMember } from '@/services/family'
import { replyData } from '@/services/http'
import { periodPredict, type PeriodPrediction } from '@/services/period'
import { useFamilyStore } from '@/stores/family'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { objectsOf } from '@/lib/json'
import { storage } from '@/utils/storage'

/** The family as the server last told it, which may have been in an earlier run. */
function lastKnownMembers(): FamilyMember[] {
  if (isGuestOpenid(currentOpenid())) return []
  return objectsOf(storage.getJSON<FamilyData>('defaultFamily')?.members)
}

/** What the server tells at each show of the family and the period. Without an answer the last one stays. */
export function useFamily() {
  const familyMembers = shallowRef(lastKnownMembers())
  const prediction = shallowRef<PeriodPrediction>()

  async function loadFamily() {
    familyMembers.value = (await useFamilyStore().load()) ?? familyMembers.value
  }

  async function loadPeriod() {
    const openid = currentOpenid()
    if (isGuestOpenid(openid)) return
    prediction.value = replyData(await periodPredict(openid)) ?? prediction.value
  }

  function load() {
    void loadFamily()
    void loadPeriod()
  }
  // Its cards come when the page has been shown already.
  load()
  onShow(load)

  return { familyMembers, prediction }
}
