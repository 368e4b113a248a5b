import { useLoad } from '@/composables/useLoad'
import { nowAndOnShow } from '@/kit/page'
import { objectsOf } from '@/lib/json'
import type { FamilyData, FamilyMember } from '@/services/family'
import { replyData } from '@/services/http'
import { periodPredict } from '@/services/period'
import { useFamilyStore } from '@/stores/family'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { storage } from '@/utils/storage'

/** The cached family, possibly from an earlier run. */
function lastKnownMembers(): FamilyMember[] {
  if (isGuestOpenid(currentOpenid())) return []
  return objectsOf(storage.getJSON<FamilyData>('defaultFamily')?.members)
}

async function fetchPrediction() {
  const openid = currentOpenid()
  return isGuestOpenid(openid) ? undefined : replyData(await periodPredict(openid))
}

/** Loads the family and the period prediction at each show. After a failure the previous values stay. */
export function useFamily() {
  const { data: familyMembers, load: loadFamily } = useLoad(() => useFamilyStore().load(), lastKnownMembers())
  const { data: prediction, load: loadPeriod } = useLoad(fetchPrediction, undefined)

  function load() {
    void loadFamily()
    void loadPeriod()
  }
  nowAndOnShow(load)

  return { familyMembers, prediction }
}
