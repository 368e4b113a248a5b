/*
 * Holds the texts, colours and tile readers of the health board. One scale picks the
 * interpretation and another the motivation, each by the first test that holds, while `metrics`
 * reads the tiles from the same body. A 0 in the body means unknown, so it has to be caught before
 * it is printed as a value.
 */
import { bmiLimits, getBmiCategoryText, isBmiUnknown, isObese, isOverweight, isUnderweight } from '@/health/body/bmi'
import {
  hasHighFat,
  hasHighWaist,
  idealWeightGap,
  idealWeightStatuses,
  leftToGo,
  type Body,
} from '@/health/body/metrics'
import { judge, type Scale } from '@/health/levels'
import { oneDecimal } from '@/lib/numbers'

/** Praise for the metabolism is left out when it is low or unknown. */
const ifNormalBmr = ({ hasNormalBmr }: Body, text: string) => (hasNormalBmr ? text : '')
/**
 * Without an age the body fat is 0, and the text then skips it rather than claiming 0%.
 */
const ifFatKnown = ({ bodyFat }: Body, text: string) => (bodyFat > 0 ? text : '')

/** `hasDanger`: a recent blood pressure or blood sugar is dangerous. */
export const interpretations: Scale<Body, (body: Body, hasDanger: boolean) => string> = {
  steps: [
    [isBmiUnknown, () => '填写身高体重后，即可获取完整的健康解读。'],
    [
      body => isObese(body) && hasHighFat(body),
      body =>
        `你的体重${body.weight}kg，BMI ${body.bmi.toFixed(1)}。核心问题是体脂率偏高（${body.bodyFat.toFixed(1)}%），` +
        '建议优先控制体脂。' +
        ifNormalBmr(body, `基础代谢${body.bmr}千卡属于正常范围，`) +
        '控制饮食同时注意保持代谢不下降。如果体脂率降到22%，你将正式告别"肥胖"标签。',
    ],
    [
      isObese,
      body =>
        `你的体重${body.weight}kg，BMI ${body.bmi.toFixed(1)}，属于肥胖范围。建议从饮食和运动两方面入手，逐步降低体重。` +
        ifNormalBmr(body, `基础代谢${body.bmr}千卡处于正常水平。`) +
        '如果BMI降到28以下，你将进入"超重"阶段，距离健康体重更近一步。',
    ],
    [
      isOverweight,
      body =>
        `你的体重${body.weight}kg，BMI ${body.bmi.toFixed(1)}，属于超重范围。` +
        ifFatKnown(body, `体脂率${body.bodyFat.toFixed(1)}%，`) +
        '建议增加有氧运动，控制体脂。' +
        ifNormalBmr(body, `基础代谢${body.bmr}千卡正常。`) +
        '如果BMI降到24以下，你将正式进入"健康体重"范围。',
    ],
    [
      isUnderweight,
      ({ bmi }) =>
        `你的体重偏轻，BMI ${bmi.toFixed(1)}。建议适当增加营养摄入，配合力量训练增加肌肉量，提升基础代谢。` +
        '如果BMI升到18.5以上，你将进入"健康体重"范围。',
    ],
    [
      hasHighFat,
      body =>
        `你的BMI处于正常范围，但体脂率偏高（${body.bodyFat.toFixed(1)}%），属于"隐形肥胖"。建议增肌减脂，优化身体成分。` +
        ifNormalBmr(body, `基础代谢${body.bmr}千卡良好。`) +
        '如果体脂率降到标准范围，你的身体状态会更上一层楼。',
    ],
  ],
  // Reached with a normal BMI and no high body fat. A danger or a high waist narrows the claim
  // from all metrics to the weight; only a danger also drops the closing praise.
  otherwise: (body, hasDanger) =>
    `${hasDanger || hasHighWaist(body) ? '你的体重' : '你的各项指标都'}在健康范围内，BMI ${body.bmi.toFixed(1)}` +
    ifFatKnown(body, `，体脂率${body.bodyFat.toFixed(1)}%`) +
    ifNormalBmr(body, `，基础代谢${body.bmr}千卡`) +
    (hasDanger ? '。' : '。继续保持当前的健康生活方式！'),
}

/**
 * High body fat has no step of its own here, so with a normal BMI it gets the general text. The
 * gaps are in BMI points for obesity and in kilograms otherwise: at 165 cm the lightest healthy
 * weight is 50.4 kg, so 50 kg lacks 0.4.
 */
export const motivations: Scale<Body, (body: Body, hasDanger: boolean) => string> = {
  steps: [
    [isBmiUnknown, () => ''],
    [isObese, ({ bmi }) => `坚持7天，BMI有望降0.5-0.8。离超重线只差${leftToGo(bmi - bmiLimits.obese)}个点，加油！`],
    [
      isOverweight,
      ({ weight, heaviest }) => `坚持7天，BMI有望降0.5-0.8。离健康体重只差${leftToGo(weight - heaviest)}kg！`,
    ],
    [
      isUnderweight,
      ({ weight, lightest }) =>
        `坚持健康饮食7天，体重有望增加0.5-1kg。离健康体重只差${leftToGo(lightest - weight)}kg！`,
    ],
  ],
  otherwise: (_, hasDanger) => `坚持健康生活7天，体脂率有望降0.5-1%。${hasDanger ? '' : '继续保持好状态！'}`,
}

const green = '#00A870'
const amber = '#F59E0B'
const red = '#e74c3c'
/**
 * Colours the metabolism whether it is normal or low; only the status tells which.
 */
const blue = '#3B82F6'

const inRange = (isIn: boolean) => (isIn ? green : amber)

/**
 * Keyed by `weightStatus`. The unknown entry is needed because a weight can be shown without a
 * BMI.
 */
const bmiColors = { obese: red, overweight: amber, normal: green, underweight: amber, unknown: amber }
/**
 * A low weight is marked on the BMI tile alone: 50 kg at BMI 18.4 is green here and amber there.
 */
const weightColors = { ...bmiColors, underweight: green }

export interface Reading {
  val: string
  status: string
  color: string
}

/**
 * Shown for a metric that can't be read. The weight tile borrows its status when the BMI is
 * unknown.
 */
export const noReading: Reading = { val: '待上传', status: '健康档案', color: '#999' }

function weightGap(body: Body): Pick<Reading, 'status' | 'color'> {
  const gap = idealWeightGap(body)
  const status = judge(idealWeightStatuses, gap)
  // A negative gap brings its own minus, so only the upper text adds a sign: +18.7 but -9.9.
  const texts = { above: `超重（+${gap}kg）`, below: `偏轻（${gap}kg）`, reached: '达标' }
  return { status: texts[status], color: inRange(status === 'reached') }
}

export interface Metric {
  key: string
  name: string
  icon: string
  source: '计算' | '估算' | '手动'
  /** False when it can't be computed. */
  read: (body: Body) => Reading | false
}

/**
 * The tiles appear in this order.
 */
export const metrics: Metric[] = [
  {
    key: 'bmi',
    name: 'BMI',
    icon: '📐',
    source: '计算',
    // The comparison makes an unknown BMI false; `bmi &&` would return 0, which the type of `read`
    // rules out.
    read: ({ bmi, weightStatus }) =>
      bmi > 0 && { val: `${bmi}`, status: getBmiCategoryText(bmi), color: bmiColors[weightStatus] },
  },
  {
    key: 'bodyfat',
    name: '体脂率',
    icon: '🔬',
    source: '估算',
    read: ({ bodyFat, hasNormalFat }) =>
      bodyFat > 0 && { val: `${bodyFat}%`, status: hasNormalFat ? '标准' : '偏高', color: inRange(hasNormalFat) },
  },
  {
    key: 'weight',
    name: '体重',
    icon: '⚖️',
    source: '计算',
    // Needs only the weight, so 62.5 kg without a height still gets a tile, with the status of a
    // missing record.
    read: ({ weight, bmi, weightStatus }) =>
      weight > 0 && {
        val: `${weight}kg`,
        status: bmi ? getBmiCategoryText(bmi) : noReading.status,
        color: weightColors[weightStatus],
      },
  },
  {
    key: 'bmr',
    name: '基础代谢',
    icon: '🔥',
    source: '估算',
    read: ({ bmr, hasNormalBmr }) =>
      bmr > 0 && { val: `${bmr}千卡`, status: hasNormalBmr ? '正常' : '偏低', color: blue },
  },
  {
    key: 'waist',
    name: '腰围',
    icon: '📏',
    source: '手动',
    read: ({ waist, hasNormalWaist }) =>
      waist > 0 && { val: `${waist}cm`, status: hasNormalWaist ? '正常' : '偏高', color: inRange(hasNormalWaist) },
  },
  {
    key: 'ideal',
    name: '理想体重',
    icon: '🎯',
    source: '计算',
    // The range spans BMI 18.5 to 24, but the gap is taken from the single ideal weight at BMI 22.
    // At 170 cm, 60 kg lies within 53.5 to 69.4 and still reads as 3.6 kg too light, since the
    // ideal is 63.6.
    read: body =>
      body.bmi > 0 && { val: `${oneDecimal(body.lightest)}~${oneDecimal(body.heaviest)}kg`, ...weightGap(body) },
  },
]
