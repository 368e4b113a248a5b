/*
 * Gathers what the weight report needs from the page's query, the basic information, the stored
 * check-ins and the handed-over body data, and lets `buildWeightReport` judge it.
 */
import { knownBmi } from '@/health/body/bmi'
import { buildWeightReport } from '@/health/body/composition/report'
import { hasBodyData } from '@/health/body/composition/values'
import type { Query } from '@/kit/runtime'
import { dayOf, todayText } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import { readCheckins } from '@/services/checkins'
import { getBasicInfo } from '@/utils/healthRecord/basicInfo'
import { takeReportedBodyData } from '@/utils/weightReport'

/** The newest other weight before that day, or 0. */
function lastWeightBefore(day: string, weight: number): number {
  // Dates compare as text, year first. The first match is the newest because check-ins are stored
  // newest first. An equal weight is passed over, even from an earlier day.
  const last = readCheckins('weight').find(entry => entry.date && entry.date < day && numberOf(entry.weight) !== weight)
  return numberOf(last?.weight)
}

/** Works once for each opening, because it takes the body data that were handed over. */
export function loadReport(query: Query) {
  const basicInfo = getBasicInfo()
  const bodyData = takeReportedBodyData()
  const weight = numberOf(query.weight)
  const height = numberOf(basicInfo.height)
  // A query without a date is treated as today's, so weights of today are never the one compared
  // with.
  const report = buildWeightReport({
    weight,
    lastWeight: lastWeightBefore(dayOf(query.date) || todayText(), weight),
    bmi: knownBmi(query.bmi, height, weight),
    height,
    gender: textOf(basicInfo.gender),
    bodyData,
  })
  return { report, hasBodyData: hasBodyData(bodyData) }
}
