/*
 * Compares the statistics of two periods and puts the result into words. buildSugarConclusion
 * first makes sure both have readings, then verdictOf chooses the heading and sentence, detailsOf
 * describes the single figures, and the advice follows from the selected mean alone. Changes are
 * counted from `compare` to `select`, so a positive one is a rise.
 */
import { differenceOf } from '@/lib/comparison'
import { judge } from '../levels'
import { adviceByMean, headings, isHighMean, preventLows } from './conclusion.content'
import type { SugarStats } from './statistics'

export interface SugarConclusion {
  heading: (typeof headings)[keyof typeof headings]
  sentence: string
  details: string[]
  advice: readonly string[]
}

type Verdict = Pick<SugarConclusion, 'heading' | 'sentence'>

/** The statistics of a period that has readings. */
type Measured = Record<keyof SugarStats, number>

/**
 * With at least one reading none of the figures is null, so the functions below can calculate
 * without checks.
 */
const isMeasured = (stats: SugarStats): stats is Measured => stats.total > 0

/** A change from 7.8 to 8.3 is not more than 0.5, although the subtraction gives 0.5000…09. */
const exceeds = (change: number, limit: number) => differenceOf(change, limit) > 0

/**
 * Drops the sign, because the words around it say whether the figure rose or fell.
 */
const inMmol = (change: number) => `${Math.abs(change).toFixed(2)} mmol/L`
const inPercent = (share: number) => `${Math.abs(share).toFixed(1)}%`

function meanChangeText(change: number): string {
  if (change > 0) return `与对比时间段相比，您的平均血糖上升了 ${inMmol(change)}`
  if (change < 0) return `与对比时间段相比，您的平均血糖下降了 ${inMmol(change)}`
  return '您的血糖控制情况与对比时间段基本一致'
}

/**
 * The first test that holds decides: a clear rise, then low readings, then the improvements.
 * Moving the low readings down would let a fall caused by them be praised.
 */
function verdictOf(select: Measured, compare: Measured): Verdict {
  // differenceOf keeps floating-point noise out, so the means of 5.1 and 5.3 and of 5.2 count as
  // equal.
  const change = differenceOf(select.avg, compare.avg)
  const rateChange = differenceOf(select.rate, compare.rate)
  // `rest` continues the sentence about the mean, so it starts with punctuation.
  const verdict = (name: keyof typeof headings, rest: string) => ({
    heading: headings[name],
    sentence: meanChangeText(change) + rest,
  })
  // Empty without low readings in the selected period, which the test further down relies on.
  const lows = select.lowCount ? `低血糖次数为 ${select.lowCount} 次，${preventLows}。` : ''

  // A rise needs a second sign: a rate more than 5 points lower, or a high mean. From 5 to 6 has
  // neither and ends as a slight rise.
  if (exceeds(change, 0.5) && (exceeds(-rateChange, 5) || isHighMean(select.avg))) {
    // The rate can rise along with the mean: 8 followed by 6 and 14 goes from 0% to 50%. Then it
    // is left out.
    const rate = rateChange < 0 ? `，达标率下降了 ${inPercent(rateChange)}` : ''
    return verdict('attention', `${rate}，建议及时调整饮食和运动。${lows}`)
  }
  // Low readings pull the mean down, which must not pass for an improvement.
  if (lows) return verdict('attention', `。${lows}`)
  if (exceeds(-change, 0.5) && exceeds(rateChange, 5)) {
    // Number removes a trailing zero: 0.75 of 6.25 is shown as 12, not 12.0.
    const drop = Number(((-change / compare.avg) * 100).toFixed(1))
    return verdict(
      'muchBetter',
      `（降幅 ${drop}%），达标率提升了 ${inPercent(rateChange)}，控糖效果非常明显，继续保持！`,
    )
  }
  // Also takes large falls whose rate hardly changed, such as 6 to 5 with both at 100%.
  if (change < 0) return verdict('better', '，整体趋势向好，继续加油！')
  if (change > 0) return verdict('slightlyHigher', '，波动幅度不大，注意保持良好的生活习惯即可。')
  return verdict('stable', '，继续保持良好的生活习惯。')
}

const bySign = (change: number, up: string, down: string, same: string) => (change > 0 ? up : change < 0 ? down : same)

function detailsOf(select: Measured, compare: Measured): string[] {
  const [max, min, count] = [select.max - compare.max, select.min - compare.min, select.total - compare.total]
  // A peak that fell from 6 to 3.2 is a low reading, not good control.
  const praise = select.lowCount ? '' : '，峰值控制得不错'
  return [
    bySign(
      max,
      `最高血糖上升了 ${inMmol(max)}，注意餐后血糖控制`,
      `最高血糖下降了 ${inMmol(max)}${praise}`,
      '最高血糖保持稳定',
    ),
    bySign(min, `最低血糖上升了 ${inMmol(min)}`, `最低血糖下降了 ${inMmol(min)}，${preventLows}`, '最低血糖保持稳定'),
    bySign(
      count,
      `测量次数增加了 ${count} 次，监测意识很强，继续保持`,
      `测量次数减少了 ${-count} 次，建议保持规律监测`,
      '测量次数相同',
    ),
    `达标率：${inPercent(select.rate)}（对比：${inPercent(compare.rate)}）`,
  ]
}

/** What the change from `compare` to `select` means. Null when one of the periods has no readings. */
export function buildSugarConclusion(select: SugarStats, compare: SugarStats): SugarConclusion | null {
  if (!isMeasured(select) || !isMeasured(compare)) return null
  return { ...verdictOf(select, compare), details: detailsOf(select, compare), advice: judge(adviceByMean, select.avg) }
}
