/*
 * Assembles all that a body composition view shows from one set of facts: the weight and its
 * change, score, bars, rows and advice. There is one builder for the report page and one for the
 * result of a weighing, both relying on the same helpers. The report checks first whether there is
 * any body data and shortens its bars and advice without it; the weighing leaves it to the helpers
 * to blank out single values.
 */
import { oneDecimal } from '@/lib/numbers'
import { buildHealthAdvice } from './advice'
import { buildReportMetricBars, buildWeighMetricBars, type MetricBar } from './bars'
import { buildReportMetrics, buildWeighMetrics, type MetricRow } from './rows'
import { countsAsMale, formatFixed, hasBodyData, measured, type BodyData } from './values'

/** A number that isn't known is 0. */
export interface WeightFacts {
  weight: number
  /** The weight that this one is compared with. */
  lastWeight: number
  bmi: number
  height: number
  gender: string
  bodyData: BodyData
}

/** What `BodyReport.vue` shows. */
export interface CompositionReport {
  weight: string
  /** Such as "较上次 -0.60kg"; empty without an earlier weight. */
  change: string
  /**
   * Null when it wasn't measured.
   */
  score: number | null
  bars: MetricBar[]
  rows: MetricRow[]
  advice: string
}

function changeText({ weight, lastWeight }: WeightFacts, format: (kg: number) => string): string {
  if (!weight || !lastWeight) return ''
  const kg = format(weight - lastWeight)
  // Tests the rounded text rather than the difference, or a tiny change would be shown as a signed
  // zero. "-0.00" also passes, as -0 equals 0.
  if (Number(kg) === 0) return '与上次持平'
  // A loss brings its own minus sign from the number.
  return `较上次 ${weight > lastWeight ? '+' : ''}${kg}kg`
}

const scaleHint = '连接智能秤可查看体脂率、肌肉率等完整身体成分指标'

/** For the report page: 16 rows, with or without body data. */
export function buildWeightReport(facts: WeightFacts): CompositionReport {
  const { weight, bmi, height, gender, bodyData } = facts
  const isMale = countsAsMale(gender)
  const isComplete = hasBodyData(bodyData)
  // Passing an empty body leaves just the BMI rules to hold. If none does, as with a BMI of 0, the
  // empty text is filtered out below and the hint stands without a separator.
  const advice = isComplete
    ? [buildHealthAdvice(bmi, bodyData, gender)]
    : [buildHealthAdvice(bmi, {}, gender), scaleHint]
  return {
    weight: formatFixed(weight || null, 2),
    change: changeText(facts, kg => kg.toFixed(2)),
    score: isComplete ? measured(bodyData, 'bodyScore') : null,
    bars: buildReportMetricBars(bmi, bodyData, isMale, isComplete),
    rows: buildReportMetrics(weight, bmi, height, bodyData, isMale),
    advice: advice.filter(Boolean).join('；'),
  }
}

/** For the result of a weighing: 26 rows. */
export function buildWeighResult(facts: WeightFacts): CompositionReport {
  const { weight, bmi, height, gender, bodyData } = facts
  const isMale = countsAsMale(gender)
  return {
    weight: formatFixed(weight, 2),
    change: changeText(facts, kg => String(oneDecimal(kg))),
    score: measured(bodyData, 'bodyScore'),
    bars: buildWeighMetricBars(bmi, bodyData, isMale),
    rows: buildWeighMetrics(weight, bodyData, bmi, height, isMale),
    advice: buildHealthAdvice(bmi, bodyData, gender),
  }
}
