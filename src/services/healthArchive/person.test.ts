import { expect, it } from 'vitest'
import { allergyText } from './person'

it.each([
  ['青霉素', '青霉素'],
  ['["花粉",""]', '花粉'],
  [['花粉', null, ' 尘螨 '], '花粉、尘螨'],
  ['{"has":false,"detail":"青霉素"}', ''],
  [{ has: true, content: '海鲜' }, '海鲜'],
  ['"青霉素"', '青霉素'],
  ['null', ''],
  ['123', '123'],
  [null, ''],
])('the allergy history %j reads "%s"', (history, text) => {
  expect(allergyText(history)).toBe(text)
})
