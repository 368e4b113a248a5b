/*
 * Builds the table rows of the report page and of a weighing from two fixed lists. An entry names
 * the field to show and how to print it, and may carry a rule from `statuses.ts` that names the
 * field to judge. `buildRows` looks both up in one merged record of the body data, weight, BMI and
 * height. The shown and the judged field often differ, so either can be missing without the other.
 */
import { judge } from '../../levels'
import {
  bodyTypeNames,
  emptyStatus,
  healthLevelNames,
  reportStatuses as report,
  weighStatuses as weigh,
  type MetricStatus,
  type StatusRule,
} from './statuses'
import {
  forGender,
  formatFixed,
  formatRounded,
  measured,
  type BodyData,
  type Measurements,
  type MetricField,
} from './values'

export interface MetricRow {
  icon: string
  label: string
  value: string
  unit: string
  /**
   * Undefined in rows that are never judged, such as the body age. A row that could be judged but
   * lacks its value has `emptyStatus` instead.
   */
  status?: MetricStatus
}

type Format = (value: number) => string
/**
 * `field` is what the row shows. The status rule has a field of its own: the weight, for one, is
 * judged by the BMI.
 */
type Row = readonly [icon: string, label: string, field: MetricField, format: Format, unit: string, status?: StatusRule]

const tenths: Format = value => formatFixed(value, 1)
const hundredths: Format = value => formatFixed(value, 2)
/**
 * A code without a name becomes "--", which `buildRows` treats like a value that wasn't measured.
 */
const nameIn =
  (names: Map<number, string>): Format =>
  code =>
    names.get(code) ?? '--'

/**
 * Ten percent either way of the height in centimetres less 105: 170 gives 65, so "58.5~71.5". From
 * 105 down there is no sensible weight, hence "--".
 */
function standardWeights(height: number): string {
  const standard = height - 105
  return standard > 0 ? `${tenths(0.9 * standard)}~${tenths(1.1 * standard)}` : '--'
}

/**
 * Shown in this order. Amounts in kilograms mostly share the rule of their percentage, so fat,
 * water and muscle mass have the same status as their rates; bone mass is judged by its own
 * kilograms.
 */
const reportRows: Row[] = [
  ['⚖️', '体重', 'weight', tenths, 'KG', report.bmi],
  ['🎯', '标准体重', 'height', standardWeights, 'KG', report.reference],
  ['📊', 'BMI', 'bmi', tenths, '', report.bmi],
  ['🫧', '体脂率', 'fatRate', tenths, '%', report.fat],
  ['🫧', '体脂量', 'fatKg', hundredths, 'KG', report.fat],
  ['💧', '水分', 'waterRate', tenths, '%', report.water],
  ['💧', '含水量', 'waterKg', hundredths, 'KG', report.water],
  ['💪', '肌肉率', 'muscleRate', tenths, '%', report.muscle],
  ['💪', '肌肉量', 'muscleKg', hundredths, 'KG', report.muscle],
  ['🦴', '骨量', 'boneKg', hundredths, 'KG', report.bone],
  ['📈', '皮下脂肪率', 'subcutaneousFatRate', tenths, '%', report.subcutaneousFat],
  ['🔥', '基础代谢', 'BMR', formatRounded, 'kcal', report.bmr],
  ['⚠️', '内脏脂肪等级', 'visceralFat', formatRounded, '级', report.visceralFat],
  ['🧬', '蛋白质比例', 'proteinPercentageRate', tenths, '%', report.protein],
  ['🎂', '身体年龄', 'bodyAge', formatRounded, '岁'],
  ['⭐', '身体得分', 'bodyScore', formatRounded, '分', report.score],
]

/**
 * Has its own rules from `weighStatuses`. Here fat mass is judged by its kilograms, and bone mass
 * by the bone rate.
 */
const weighRows: Row[] = [
  ['⚖️', '体重', 'weight', hundredths, 'KG', weigh.bmi],
  ['🎯', '标准体重', 'height', standardWeights, 'KG', weigh.reference],
  ['📊', 'BMI', 'bmi', tenths, '', weigh.bmi],
  ['🫧', '体脂率', 'fatRate', tenths, '%', weigh.fatRate],
  ['🫧', '体脂量', 'fatKg', hundredths, 'KG', weigh.fatMass],
  ['💧', '水分', 'waterRate', tenths, '%', weigh.water],
  ['💧', '含水量', 'waterKg', hundredths, 'KG', weigh.water],
  ['💪', '肌肉率', 'muscleRate', tenths, '%', weigh.muscle],
  ['💪', '肌肉量', 'muscleKg', hundredths, 'KG', weigh.muscle],
  ['🦴', '骨率', 'boneRate', tenths, '%', weigh.bone],
  ['🦴', '骨量', 'boneKg', hundredths, 'KG', weigh.bone],
  ['📈', '皮下脂肪率', 'subcutaneousFatRate', tenths, '%', weigh.subcutaneousFat],
  ['📈', '皮下脂肪量', 'subcutaneousFatKg', hundredths, 'KG', weigh.subcutaneousFat],
  ['🔥', '基础代谢', 'BMR', formatRounded, 'kcal', weigh.bmr],
  ['⚠️', '内脏脂肪等级', 'visceralFat', formatRounded, '级', weigh.visceralFat],
  ['🧬', '蛋白质比例', 'proteinPercentageRate', tenths, '%', weigh.protein],
  ['🧬', '蛋白质含量', 'proteinPercentageKg', hundredths, 'KG', weigh.protein],
  ['📏', '肥胖度', 'obesityLevel', formatRounded, '级', weigh.obesity],
  ['❤️', '健康等级', 'healthLevel', nameIn(healthLevelNames), '', weigh.healthLevel],
  ['🏃', '身体类型', 'bodyType', nameIn(bodyTypeNames), ''],
  ['🎂', '身体年龄', 'bodyAge', formatRounded, '岁'],
  ['⭐', '身体得分', 'bodyScore', formatRounded, '分', weigh.score],
  ['🏋️', '去脂体重', 'notFatWeight', hundredths, 'KG'],
  ['🎯', '控制体重', 'controlWeight', hundredths, 'KG'],
  ['🫧', '体脂控制量', 'controlFatKg', hundredths, 'KG'],
  ['💪', '肌肉控制量', 'controlMuscleKg', hundredths, 'KG'],
]

function buildRows(rows: Row[], values: Measurements, isMale: boolean): MetricRow[] {
  const statusBy = (rule: StatusRule) => {
    const judged = measured(values, rule.field)
    // The judged field can be unknown though the row has a value: a weight of 62.5 with a BMI of 0
    // is shown with the empty status.
    return judged === null ? emptyStatus : judge(forGender(rule, isMale), judged)
  }
  return rows.map(([icon, label, field, format, unit, rule]) => {
    const number = measured(values, field)
    const value = number === null ? '--' : format(number)
    // Tests the printed text and not the number, so that a height too small for a standard weight
    // or a code without a name isn't judged either. A fat mass that wasn't measured stays blank
    // even when the fat rate behind its status is known.
    return { icon, label, value, unit, status: rule && (value === '--' ? emptyStatus : statusBy(rule)) }
  })
}

/**
 * The weight, BMI and height are spread after the body data and win over fields of the same name
 * there.
 */
export const buildReportMetrics = (weight: number, bmi: number, height: number, body: BodyData, isMale: boolean) =>
  buildRows(reportRows, { ...body, weight, bmi, height }, isMale)

/**
 * Takes the body before the BMI, unlike `buildReportMetrics`. The BMI and the height are both
 * plain numbers, so swapping them would still compile.
 */
export const buildWeighMetrics = (weight: number, body: BodyData, bmi: number, height: number, isMale: boolean) =>
  buildRows(weighRows, { ...body, weight, bmi, height }, isMale)
