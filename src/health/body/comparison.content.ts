/*
 * Holds the sentences that tell what a weight change means, by the BMI status after it, in
 * separate tables for loss, gain and no change. Texts for loss and gain open with their own
 * punctuation, because they are appended directly to the amount; those for no change stand alone.
 */
import type { WeightStatus } from './bmi'

type ByStatus = Record<WeightStatus, string>

const withoutBmi = '暂无BMI数据，请在基本信息中填写或核对身高'

const lostWhileHeavy = '，太棒了！继续保持健康的饮食和运动习惯，你离目标又近了一步'
const gainedWhileHeavy = '。最近是不是有点放松啦？没关系，从今天开始调整饮食，多走走路，慢慢就会回来的'
const plateau = '体重暂时没有变化，可能是到了平台期。别着急，可以试试调整一下运动方式，加一点力量训练，会有突破的'

/** These follow the amount that was lost. */
export const afterLoss: ByStatus = {
  unknown: `。${withoutBmi}`,
  underweight: '。不过现在BMI有点偏轻哦，要注意营养均衡，适当增加优质蛋白的摄入',
  normal: '，现在BMI已经在正常范围啦！继续保持现在的生活节奏，健康最重要',
  overweight: lostWhileHeavy,
  obese: lostWhileHeavy,
}

/** These follow the amount that was gained. */
export const afterGain: ByStatus = {
  unknown: `。${withoutBmi}`,
  underweight: '，很好！继续保持良好的食欲，注意营养搭配，慢慢调到健康范围',
  normal: '。现在还在正常范围，不过要稍微注意一下饮食，多活动活动就好啦',
  overweight: gainedWhileHeavy,
  obese: gainedWhileHeavy,
}

export const unchanged: ByStatus = {
  unknown: `体重没有变化。${withoutBmi}`,
  underweight: '体重保持稳定，不过BMI有点偏轻。可以适当增加一些营养，让身体更有活力',
  normal: '这段时间体重保持得很稳定，BMI也在正常范围，继续保持这样的生活状态就很棒',
  overweight: plateau,
  obese: plateau,
}
