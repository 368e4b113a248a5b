/*
 * Tests the report page and the result of a weighing through their public builders, from the raw
 * facts to the rows, bars, advice and change text. Many cases run the same facts through both,
 * because the two judge by different limits and words. Others pin what counts as a missing value,
 * and how the bars are laid out.
 */
import { describe, expect, it } from 'vitest'
import { buildHealthAdvice } from './advice'
import { buildReportMetricBars } from './bars'
import { buildWeighResult, buildWeightReport, type WeightFacts } from './report'
import type { BodyData } from './values'

/**
 * The baseline that the cases override in part: no earlier weight and no body data.
 */
const man: WeightFacts = { weight: 62.5, lastWeight: 0, bmi: 21.6, height: 170, gender: '男', bodyData: {} }

/**
 * Joins a row's value, status text and status class. Parts that are absent drop out, so a row
 * without a status yields its value alone.
 */
function rowText(build: typeof buildWeighResult, label: string, facts: Partial<WeightFacts>) {
  const row = build({ ...man, ...facts }).rows.find(row => row.label === label)
  return [row?.value, row?.status?.text, row?.status?.cls].filter(Boolean).join(' ')
}

describe('rows', () => {
  // Values on or next to a limit show which side it belongs to. With a fat rate of 26 and 16 kg of
  // fat, the report judges the kilograms by the rate (over 25), while the weighing has limits of
  // its own for them (up to 16 is standard). Bone mass is the reverse: the report judges the
  // kilograms, the weighing the rate.
  it.each<[string, Partial<WeightFacts>, string, string]>([
    ['体重', { bmi: 18.4 }, '62.5 偏瘦 warning', '62.50 偏瘦 info'],
    ['体重', { bmi: 0 }, '62.5 -- normal', '62.50 -- normal'],
    ['BMI', { bmi: 22.96 }, '23.0 正常 good', '23.0 标准 good'],
    ['标准体重', {}, '58.5~71.5 参考范围 good', '58.5~71.5 参考范围 good'],
    ['标准体重', { height: 100 }, '-- -- normal', '-- -- normal'],
    ['体脂率', { gender: '', bodyData: { fatRate: 20 } }, '20.0 标准 good', '20.0 标准 good'],
    ['体脂率', { bodyData: { fatRate: '20.10' } }, '20.1 偏高 warning', '20.1 偏高 warning'],
    ['体脂率', { gender: '女', bodyData: { fatRate: 19.9 } }, '19.9 偏低 warning', '19.9 偏低 info'],
    ['体脂率', { gender: '女', bodyData: { fatRate: 32 } }, '32.0 偏高 warning', '32.0 偏高 warning'],
    ['体脂量', { bodyData: { fatRate: 26, fatKg: 16 } }, '16.00 肥胖 danger', '16.00 标准 good'],
    ['体脂量', { bodyData: { fatRate: 15 } }, '-- -- normal', '-- -- normal'],
    ['水分', { bodyData: { waterRate: 65.1 } }, '65.1 正常 good', '65.1 充足 good'],
    ['骨量', { bodyData: { boneKg: 2.4, boneRate: 3 } }, '2.40 偏低 warning', '2.40 优 good'],
    ['基础代谢', { bodyData: { BMR: 1850.4 } }, '1850 正常 good', '1850 偏高 warning'],
    ['基础代谢', { bodyData: { BMR: 1499 } }, '1499 偏低 warning', '1499 正常 good'],
    ['内脏脂肪等级', { bodyData: { visceralFat: 0 } }, '0 正常 good', '0 正常 good'],
    ['内脏脂肪等级', { bodyData: { visceralFat: 14 } }, '14 警惕 warning', '14 警惕 warning'],
    ['内脏脂肪等级', { bodyData: { visceralFat: 15 } }, '15 危险 danger', '15 危险 danger'],
  ])('%s of %j: report "%s", weighing "%s"', (label, facts, report, weighing) => {
    expect(rowText(buildWeightReport, label, facts)).toBe(report)
    expect(rowText(buildWeighResult, label, facts)).toBe(weighing)
  })

  // An obesity level of 0 is a real value, not a missing one. Level 7 has no name, so the number
  // is shown with the empty status.
  it.each<[string, BodyData, string]>([
    ['健康等级', { healthLevel: 3 }, '超重 超重 warning'],
    ['肥胖度', { obesityLevel: 0 }, '0 不胖 good'],
    ['肥胖度', { obesityLevel: '2' }, '2 肥胖2级 danger'],
    ['肥胖度', { obesityLevel: 7 }, '7 -- normal'],
    ['身体类型', { bodyType: 6 }, '标准肌肉型'],
    ['控制体重', { controlWeight: -3.2 }, '-3.20'],
  ])('%s of %j is "%s" after a weighing', (label, bodyData, text) => {
    expect(rowText(buildWeighResult, label, { bodyData })).toBe(text)
  })
})

// With the BMI and height at 0 as well, the weight is the one value left to show, and even that
// gets no status, since it is judged by the BMI.
it.each([undefined, null, '', 0])('judges nothing where the values are %j', missing => {
  const bodyData = { fatRate: missing, waterRate: missing, proteinPercentageRate: missing, bodyScore: missing }
  const { rows, bars, advice, score } = buildWeighResult({ ...man, bmi: 0, height: 0, bodyData })
  expect(rows.filter(({ value }) => value !== '--').map(({ label }) => label)).toEqual(['体重'])
  expect(rows.filter(({ status }) => status && status.text !== '--')).toEqual([])
  expect(bars).toMatchObject(Array(6).fill({ value: '--', pointerPos: null, activeZone: null }))
  expect([advice, score]).toEqual(['', null])
})

describe('bars', () => {
  // The track runs from 15 to 35. 14 and 50 lie outside and are held at its ends.
  it.each([
    [14, '偏瘦', 0],
    [23.96, '偏胖', 45],
    [35, '肥胖', 100],
    [50, '肥胖', 100],
  ])('puts a BMI of %d into %s at %d percent', (bmi, label, pointerPos) => {
    expect(buildReportMetricBars(bmi, {}, true, false)).toMatchObject([{ activeZone: { label }, pointerPos }])
  })

  it('divides the track by the zones of the gender', () => {
    // The zones for women span 10 to 45, so the first one takes 10 / 35 = 28.57%. The limit of 32
    // stands at 22 / 35 = 62.9%.
    expect(buildReportMetricBars(23, { fatRate: 28.6 }, false, true)[1]).toMatchObject({
      zoneWidths: ['28.57', '14.29', '20.00', '37.14'],
      boundaries: [
        { value: 20, pos: '28.6' },
        { value: 25, pos: '42.9' },
        { value: 32, pos: '62.9' },
      ],
      activeZone: { label: '偏高', color: '#F5A623', min: 25, max: 32 },
    })
  })

  // Visceral fat of 0 counts as body data and brings all six bars. A fat rate of 0 counts as not
  // measured, which leaves the BMI bar.
  it.each([
    [{ visceralFat: 0 }, 6],
    [{ fatRate: 0 }, 1],
  ])('for %j the report has %d', (bodyData, count) => {
    expect(buildWeightReport({ ...man, bodyData }).bars).toHaveLength(count)
  })
})

it('keeps the three most important sentences of advice', () => {
  const body = { visceralFat: 12, fatRate: 30, proteinPercentageRate: 15, waterRate: 45 }
  // Five rules hold here, and the water and protein sentences are cut.
  expect(buildHealthAdvice(26, body, '男')).toMatch(/^体重超标[^；]+；内脏脂肪偏高[^；]+；体脂率偏高[^；]+$/)
  // A fat rate of 30 is within the limit of 32 for women, so the protein sentence moves up.
  expect(buildHealthAdvice(18, body, '女')).toMatch(/^体重偏轻[^；]+；内脏脂肪偏高[^；]+；蛋白质比例偏低[^；]+$/)
})

// The difference is rounded to one decimal first, so 0.03 kg less counts as no change. An earlier
// weight of 0 is unknown and gives no text.
it.each([
  [61.5, '较上次 +1kg'],
  [63, '较上次 -0.5kg'],
  [62.53, '与上次持平'],
  [0, ''],
])('compares a weighing of 62.5 with %d: "%s"', (lastWeight, change) => {
  expect(buildWeighResult({ ...man, lastWeight }).change).toBe(change)
})
