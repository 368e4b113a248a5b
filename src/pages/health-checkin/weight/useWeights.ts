import { computed } from 'vue'
import { useCheckins } from '@/composables/useCheckins'
import { knownBmi } from '@/health/body/bmi'
import { isDayOnly } from '@/lib/dates'
import { isObject, textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { Weight, WeightEntry } from '@/services/checkins'
import { getBasicInfo } from '@/utils/healthRecord/basicInfo'

/** The weights of the device, the server and the scale, each once, newest first. They are loaded at each show. */
export function useWeights() {
  const { state, checkins, load } = useCheckins('weight')
  const weights = computed(() => {
    const height = numberOf(getBasicInfo().height)
    return checkins.value.map(entry => asWeight(entry, height)).filter(({ weight }) => weight > 0)
  })
  return { state, weights, load }
}

function asWeight(entry: WeightEntry, knownHeight: number): Weight {
  const { id, _serverId, _scaleId, date, uploadTime, source } = entry
  const weight = numberOf(entry.weight ?? entry.value)
  const height = numberOf(entry.height) || knownHeight
  const saved = textOf(entry.createTime)
  const isWeighing = source === 'scale' || Boolean(_scaleId)
  return {
    id,
    _serverId,
    _scaleId,
    date,
    // A weight that was entered on a later day has no time of day.
    createTime: saved.startsWith(date) && !isDayOnly(saved) ? saved : date,
    uploadTime,
    weight,
    height,
    waist: numberOf(entry.waist),
    hip: numberOf(entry.hip),
    bmi: knownBmi(entry.bmi, height, weight),
    source: isWeighing || source === '智能秤' ? '智能秤' : '用户上传',
    isWeighing,
    bodyData: isObject(entry.bodyData) ? entry.bodyData : null,
  }
}
