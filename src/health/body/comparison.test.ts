/*
 * Checks that the direction of a weight change and the BMI after it pick the right sentence. The
 * expected texts are fragments, so the rest of a sentence can be reworded.
 */
import { expect, it } from 'vitest'
import { weightChangeSummary } from './comparison'

it.each([
  [-1.5, 30, 23, '相比30天前，体重下降了 1.50kg，现在BMI已经在正常范围啦！'],
  [-1.5, 0, 24, '相比今天前，体重下降了 1.50kg，太棒了！'],
  [-1.5, 1, 18.4, '相比1天前，体重下降了 1.50kg。不过现在BMI有点偏轻哦'],
  [2, 7, 18.4, '相比7天前，体重增加了 2.00kg，很好！'],
  [2, 7, 18.5, '相比7天前，体重上升了 2.00kg。现在还在正常范围'],
  [2, 7, 28, '相比7天前，体重上升了 2.00kg。最近是不是有点放松啦？'],
  [0, 7, 22, '这段时间体重保持得很稳定'],
  [0, 7, 30, '可能是到了平台期'],
  [0, 7, 17, '不过BMI有点偏轻'],
])('sums up %d kg in %i days at a BMI of %d', (change, days, bmi, summary) => {
  expect(weightChangeSummary({ change, days, bmi })).toContain(summary)
})

// A BMI of 0 counts as unknown, and then none of the three tables may praise or warn.
it.each([-1, 0, 1])('does not judge a change of %i kg without a BMI', change => {
  const summary = weightChangeSummary({ change, days: 7, bmi: 0 })
  expect(summary).toContain('暂无BMI数据')
  expect(summary).not.toMatch(/正常|偏轻|放松|平台期|棒/)
})
