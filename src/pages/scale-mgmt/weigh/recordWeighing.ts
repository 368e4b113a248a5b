import { calcBmi, isPlausibleHeight } from '@/health/body/bmi'
import { buildWeighResult, type CompositionReport } from '@/health/body/composition/report'
import { hasBodyData } from '@/health/body/composition/values'
import { todayText } from '@/lib/dates'
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { ScaleReading } from '@/platform/bluetooth'
import { amendCheckin, readCheckins, recordCheckin } from '@/services/checkins'
import { replyData, replyText } from '@/services/http'
import { scaleApi, type ScaleBodyData } from '@/services/scale'
import { getBasicInfo, getUserAge } from '@/utils/healthRecord/basicInfo'
import { writeHandOver } from '@/utils/scaleStorage'

export interface Outcome {
  /** Whether the device holds the weight. */
  isSaved: boolean
  report?: CompositionReport
  /** What the basic information lacks for an analysis. */
  missing?: string[]
  /** Why the analysis failed. */
  failure?: string
}

/** A number that isn't known is 0. */
function readProfile() {
  const { height, gender, waist, hip } = getBasicInfo()
  const cm = numberOf(height)
  return {
    age: getUserAge() ?? 0,
    height: isPlausibleHeight(cm) ? cm : 0,
    gender: textOf(gender),
    waist: numberOf(waist),
    hip: numberOf(hip),
  }
}

type Profile = ReturnType<typeof readProfile>

function missingFrom({ age, height, gender }: Profile): string[] {
  const isKnown = { 年龄: age >= 1, 身高: height > 0, 性别: gender === '男' || gender === '女' }
  return Object.entries(isKnown).flatMap(([name, known]) => (known ? [] : name))
}

/**
 * Records a confirmed reading. The weight is stored before the analysis, which can take most of a minute on a bad
 * network, so that it survives if the app is closed meanwhile. The body composition is added when it arrives.
 */
export async function recordWeighing(reading: ScaleReading, memberId: number | null): Promise<Outcome> {
  const { weight, mac, resistance, hexString } = reading
  const profile = readProfile()
  const { gender, waist, hip } = profile
  const height = profile.height || undefined
  const lastWeight = numberOf(readCheckins('weight', { preferHistory: true })[0]?.weight)
  const ownBmi = calcBmi(height, weight).bmi ?? 0
  const id = String(Date.now())
  const values = { weight, height, bmi: bmiText(ownBmi), date: todayText(), source: 'scale' }
  if (!(await recordCheckin('weight', { ...values, id, waist, hip }, { ...values, mac }))) return { isSaved: false }

  const { bodyData = null, ...reasons } = reading.hasImpedance ? await analyzeBody(hexString, profile) : {}
  // By now the person may have deleted the weight, or signed out.
  if (!readCheckins('weight').some(entry => entry.id === id)) return { isSaved: false }
  const bmi = numberOf(bodyData?.BMI) || ownBmi
  const scaleRecord = { weight, height, bodyData, resistance, hexString, mac, memberId }
  void scaleApi.scaleSaveRecord({ ...scaleRecord, bmi: bodyData ? bmi : values.bmi })
  if (!bodyData) return { isSaved: true, ...reasons }

  writeHandOver({ weight, height: profile.height, bmi: bmiText(bmi), date: values.date })
  await amendCheckin('weight', id, { bmi: bmiText(bmi), bodyData: { ...bodyData } })
  const report = buildWeighResult({ weight, lastWeight, bmi, height: profile.height, gender, bodyData })
  return { isSaved: true, report }
}

const bmiText = (bmi: number) => (bmi ? bmi.toFixed(1) : '')

type Analysis = { bodyData?: ScaleBodyData } & Pick<Outcome, 'missing' | 'failure'>

async function analyzeBody(hexString: string, profile: Profile): Promise<Analysis> {
  const missing = missingFrom(profile)
  if (missing.length) return { missing }
  const { age, height, gender } = profile
  const reply = await scaleApi.scaleBodyData({ hexString, age, height, sex: gender === '女' ? 0 : 1, scaleType: 1 })
  const bodyData = replyData(reply)
  return bodyData && hasBodyData(bodyData) ? { bodyData } : { failure: replyText(reply, '体脂分析失败，已保存体重') }
}
