import { shallowRef } from 'vue'
import { onShow } from '@/kit/page'
import { objectsOf } from '@/lib/json'
import type { FamilyData, FamilyMember } from '@/services/family'
import { replyData } from '@/services/http'
import { periodPredict, type PeriodPrediction } from '@/services/period'
import { useFamilyStore } from '@/stores/family'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'

/** The cached family, possibly from an earlier run. */
function lastKnownMembers(): FamilyMember[] {
  if (isGuestOpenid(currentOpenid())) return []
  return objectsOf(storage.getJSON<FamilyData>('defaultFamily')?.members)
}

/** Loads the family and the period prediction at each show. After a failure the previous values stay. */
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
  // The cards are mounted after the page's first show.
  load()
  onShow(load)

  return { familyMembers, prediction }
}
