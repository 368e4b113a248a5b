/*
 * Turns a person's diseases and suspicious readings into years added to the fitness age, with a
 * text that names them. Each helper looks at one disease and returns one effect, or false when it
 * finds nothing; the years are then added up and capped. The conditions say whether a disease is
 * present, while the record supplies the readings that decide how severe it is.
 */
import { numberOf } from '@/lib/numbers'
import { judge, type Scale } from '../levels'
import { hasSugar, restingReadingsOf, restingUricAcidOf } from '../profile/readings'
import type { HealthConditions } from '../profile/types'
import type { HealthRecord } from '../record'
import type { Effect } from './fitnessAge.content'

/** The years added by diseases and their early signs; the description lists them all. */
export function diseaseYears(record: HealthRecord, conditions: HealthConditions): Effect {
  // The order here is the order of the names in the description.
  const findings = [
    bloodPressure(record, conditions),
    bloodSugar(record, conditions),
    conditions.hasCoronaryHeartDisease && { years: 3, desc: '冠心病' },
    conditions.hasHeartDisease && { years: 2.5, desc: '心脏病' },
    conditions.hasHyperlipidemia && bloodLipids(record),
    uricAcid(record, conditions),
  ].filter(finding => finding !== false)
  const years = findings.reduce((sum, finding) => sum + finding.years, 0)
  const nothing = conditions.bp.interfereOnly ? '升高均出现在运动/烟酒等后，建议静息复测' : '无'
  // The cap limits the years but not the text. Grade 3 hypertension 3, diabetes 2.5, coronary
  // disease 3, heart disease 2.5, lipids 0.8 and uric acid 0.8 make 12.6, which becomes 12 with
  // six names. The fallback text appears when there are no findings.
  return { years: Math.min(years, 12), desc: findings.map(({ desc }) => desc).join('、') || nothing }
}

type AveragePressure = HealthConditions['bp']

/**
 * One average at its limit is enough. A pressure of 190/95 meets both steps below, so the higher
 * limit has to stay first.
 */
const averageFrom = (systolic: number, diastolic: number) => (bp: AveragePressure) =>
  bp.avgSystolic >= systolic || bp.avgDiastolic >= diastolic

/** The text is `declared` when the person has declared hypertension, `found` when only the readings show it. */
const pressureGrades: Scale<AveragePressure, { years: number; declared: string; found: string }> = {
  steps: [
    [averageFrom(180, 110), { years: 1.5, declared: '(3级)', found: '(3级)' }],
    [averageFrom(160, 100), { years: 1, declared: '(未控制)', found: '(2级)' }],
  ],
  otherwise: { years: 0, declared: '', found: '(建议就医确诊)' },
}

function bloodPressure(record: HealthRecord, { hasHypertension, bp }: HealthConditions): Effect | false {
  if (!hasHypertension) return bp.elevatedDays === 1 && { years: 0.4, desc: '单次血压偏高·建议规范复测' }
  const grade = judge(pressureGrades, bp)
  // The condition can hold through readings alone, so the record's own flag tells a declared
  // disease from a found one. Averages of 165/95 give 1.5 + 1 years when declared and 1.2 + 1 when
  // found.
  return record.hasHypertension
    ? { years: 1.5 + grade.years, desc: `高血压${grade.declared}` }
    : { years: 1.2 + grade.years, desc: `血压持续偏高${grade.found}` }
}

function bloodSugar(record: HealthRecord, { hasDiabetes, glucoseSingle }: HealthConditions): Effect | false {
  const readings = restingReadingsOf(record, 'bloodSugar')
  if (hasDiabetes) {
    return readings.some(hasSugar('severe'))
      ? { years: 3.5, desc: '糖尿病·血糖控制不佳' }
      : { years: 2.5, desc: '糖尿病' }
  }
  // Comes before the borderline check, so a single high reading such as 7.2 yields 0.5 years and
  // isn't reported as borderline.
  if (glucoseSingle) return { years: 0.5, desc: '单次血糖偏高·建议复测' }
  return readings.some(hasSugar('borderline')) && { years: 0.6, desc: '血糖偏高(糖尿病前期)' }
}

function bloodLipids({ checkinData }: HealthRecord): Effect {
  const latest = checkinData?.bloodLipid
  const isHigh =
    numberOf(latest?.totalCholesterol) >= 6.2 || numberOf(latest?.ldl) >= 4.1 || numberOf(latest?.triglyceride) >= 2.3
  if (isHigh) return { years: 1.4, desc: '高血脂·血脂明显升高' }
  const hdl = numberOf(latest?.hdl)
  // The check for more than 0 keeps an HDL that wasn't measured from counting as low.
  return hdl > 0 && hdl < 1 ? { years: 1.1, desc: '高血脂·高密度脂蛋白偏低' } : { years: 0.8, desc: '高血脂' }
}

function uricAcid(record: HealthRecord, { hasHyperuricemia, uricSingle }: HealthConditions): Effect | false {
  if (!hasHyperuricemia) return uricSingle && { years: 0.4, desc: '单次尿酸偏高·建议复测' }
  // One resting reading of 540 or more is enough for the higher figure.
  return restingUricAcidOf(record).some(({ value }) => numberOf(value) >= 540)
    ? { years: 1.2, desc: '高尿酸·尿酸明显升高' }
    : { years: 0.8, desc: '高尿酸' }
}
