/*
 * Takes a person's facts through the whole chain, from the measured body to the board, the main
 * concern and the suggested questions, and compares the texts a user sees. Running them together
 * shows where they must agree and where they rank the same findings differently.
 */
import { describe, expect, it } from 'vitest'
import { measureBody } from '@/health/body/metrics'
import { buildSuggestTags, computeCoreFocus } from './coreFocus'
import type { CurrentMember } from './currentMember'
import { buildHealthBoard } from './healthBoard'

/**
 * Zeros and empty texts mean unknown, so a test names only the facts that matter to it.
 */
const nobody: CurrentMember = {
  name: '自己',
  avatar: '',
  gender: '',
  weight: 0,
  height: 0,
  waist: 0,
  birthday: '',
  actualAge: 0,
  bloodType: '',
}

/**
 * Folds each tile into one string of value, status and colour, so that a failure shows all three
 * at once. The board is built without a danger, so the texts are those for harmless readings.
 */
function boardOf(facts: Partial<CurrentMember>) {
  const body = measureBody({ ...nobody, ...facts })
  const focus = computeCoreFocus(body)
  const { healthDataGrid, ...texts } = buildHealthBoard(body)
  return {
    ...texts,
    tiles: healthDataGrid.map(({ val, status, color }) => `${val} ${status} ${color}`),
    focus: focus && `${focus.status} ${focus.val} ${focus.distance}`,
    tags: buildSuggestTags(body, focus),
  }
}

const unknown = '待上传 健康档案 #999'
const steps = '每天走多少步最合适？'
const diet = '怎么吃能健康减重？'

describe('the health board', () => {
  it('of a healthy man has no focus', () => {
    // BMI is 60 / 1.7² = 20.8, body fat 1.2 × 20.8 + 0.23 × 30 - 16.2 = 15.7, and metabolism 600 +
    // 1062.5 - 150 + 5, rounded to 1518.
    expect(boardOf({ gender: '男', height: 170, weight: 60, actualAge: 30, waist: 85 })).toEqual({
      tiles: [
        '20.8 正常 #00A870',
        '15.7% 标准 #00A870',
        '60kg 正常 #00A870',
        '1518千卡 正常 #3B82F6',
        '85cm 正常 #00A870',
        '53.5~69.4kg 偏轻（-3.6kg） #F59E0B',
      ],
      healthInterpretation:
        '你的各项指标都在健康范围内，BMI 20.8，体脂率15.7%，基础代谢1518千卡。继续保持当前的健康生活方式！',
      dailyMotivation: '坚持健康生活7天，体脂率有望降0.5-1%。继续保持好状态！',
      focus: null,
      tags: [steps],
    })
  })

  it('doesn’t praise a metric that its tile marks as abnormal', () => {
    const { tiles, healthInterpretation } = boardOf({ gender: '女', height: 160, weight: 50, actualAge: 30, waist: 86 })
    expect(tiles).toEqual(expect.arrayContaining(['1189千卡 偏低 #3B82F6', '86cm 偏高 #F59E0B']))
    // The low metabolism is left out, and the high waist limits the claim to the weight.
    expect(healthInterpretation).toBe('你的体重在健康范围内，BMI 19.5，体脂率24.9%。继续保持当前的健康生活方式！')
  })

  it('of an obese woman begins with her body fat', () => {
    // Without a waist its tile stays unknown, while the other five are filled.
    expect(boardOf({ gender: '女', height: 160, weight: 75, actualAge: 45 })).toEqual({
      tiles: [
        '29.3 肥胖 #e74c3c',
        '40.1% 偏高 #F59E0B',
        '75kg 肥胖 #e74c3c',
        '1364千卡 正常 #3B82F6',
        unknown,
        '47.4~61.4kg 超重（+18.7kg） #F59E0B',
      ],
      healthInterpretation:
        '你的体重75kg，BMI 29.3。核心问题是体脂率偏高（40.1%），建议优先控制体脂。基础代谢1364千卡属于正常范围，' +
        '控制饮食同时注意保持代谢不下降。如果体脂率降到22%，你将正式告别"肥胖"标签。',
      dailyMotivation: '坚持7天，BMI有望降0.5-0.8。离超重线只差1.3个点，加油！',
      focus: '肥胖 29.3 离超重线还差1.3个点',
      tags: [diet, steps],
    })
  })

  it('of a woman who weighs too little doesn’t ask her to lose weight', () => {
    // Two findings compete: BMI 18.4 is below 18.5, and body fat of 30.5% is above 29%. The main
    // concern ranks the fat first, the interpretation the low weight. The question about losing
    // weight is dropped although there is a concern.
    expect(boardOf({ gender: '女', height: 165, weight: 50, actualAge: 60 })).toMatchObject({
      tiles: [
        '18.4 偏瘦 #F59E0B',
        '30.5% 偏高 #F59E0B',
        '50kg 偏瘦 #00A870',
        '1070千卡 偏低 #3B82F6',
        unknown,
        '50.4~65.3kg 偏轻（-9.9kg） #F59E0B',
      ],
      healthInterpretation: expect.stringContaining('你的体重偏轻，BMI 18.4。'),
      dailyMotivation: '坚持健康饮食7天，体重有望增加0.5-1kg。离健康体重只差0.4kg！',
      focus: '隐形肥胖 30.5% 女性体脂建议≤29%',
      tags: [steps],
    })
  })

  it('without an age says nothing of body fat and metabolism', () => {
    // The upper limit at 175 cm is 24 × 1.75² = 73.5 kg, which leaves 6.5. The tile counts from
    // the ideal 67.4 kg and so says 12.6.
    expect(boardOf({ gender: '男', height: 175, weight: 80 })).toMatchObject({
      tiles: [
        '26.1 超重 #F59E0B',
        unknown,
        '80kg 超重 #F59E0B',
        unknown,
        unknown,
        '56.7~73.5kg 超重（+12.6kg） #F59E0B',
      ],
      healthInterpretation:
        '你的体重80kg，BMI 26.1，属于超重范围。建议增加有氧运动，控制体脂。如果BMI降到24以下，你将正式进入"健康体重"范围。',
      focus: '超重 26.1 离健康体重还差6.5kg',
    })
  })

  // 48.3 kg at 142 cm is BMI 23.95, shown as 24.0, though the weight is already just under the
  // limit of 48.4 kg. 63 kg at 150 cm is exactly 28. Both gaps would be zero or less without the
  // minimum of 0.1.
  it.each([
    ['rounded up to overweight', 142, 48.3, '超重 24.0 离健康体重还差0.1kg'],
    ['just obese', 150, 63, '肥胖 28.0 离超重线还差0.1个点'],
  ])('of somebody %s shows a remaining distance above zero', (_, height, weight, focus) => {
    expect(boardOf({ height, weight }).focus).toBe(focus)
  })

  // An implausible pair is treated like a missing height: the weight is still shown, but nothing
  // is computed from it.
  it.each([
    ['no height', { weight: 62.5 }, '62.5kg'],
    ['a height and a weight that can’t both be right', { weight: 170, height: 160, actualAge: 54 }, '170kg'],
  ])('with %s shows no body metrics', (_, facts, weight) => {
    expect(boardOf(facts)).toEqual({
      tiles: [unknown, unknown, `${weight} 健康档案 #F59E0B`, unknown, unknown, unknown],
      healthInterpretation: '填写身高体重后，即可获取完整的健康解读。',
      dailyMotivation: '',
      focus: null,
      tags: ['如何建立健康档案？', steps],
    })
  })

  // A missing weight gives no tiles at all, not a row of unknown ones.
  it('without a weight is empty', () => {
    expect(boardOf({ height: 170 }).tiles).toEqual([])
  })
})
