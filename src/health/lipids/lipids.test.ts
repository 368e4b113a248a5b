/*
 * Pins the limits of the lipid levels, the treatment of an HDL that was not measured, and the form
 * checks together with the order in which they report problems.
 */
import { expect, it } from 'vitest'
import { lipidOverallLevel, lipidValueLevel, withLipidLevels } from './levels'
import { validateLipidForm } from './validation'

// Neighbours such as 5.19 and 5.2 sit on either side of a limit, so shifting it by 0.01 or making
// it exclusive fails here. HDL counts downwards and has no danger row.
it.each([
  ['totalCholesterol', { normal: [5.19, NaN], warning: [5.2, 6.19], danger: [6.2] }],
  ['triglyceride', { normal: [1.69], warning: [1.7, 2.29], danger: [2.3] }],
  ['hdl', { normal: [1, 5, NaN], warning: [0.2, 0.99] }],
  ['ldl', { normal: [3.39], warning: [3.4, 4.09], danger: [4.1] }],
] as const)('judges %s at its edges', (kind, levels) => {
  for (const [level, values] of Object.entries(levels))
    for (const value of values) expect(lipidValueLevel(value, kind), `${value}`).toBe(level)
})

it('a low HDL alone is a warning, and an HDL that was not measured is none', () => {
  const test = { totalCholesterol: 4, triglyceride: 1, hdl: 0.9, ldl: 2 }
  expect(lipidOverallLevel(test)).toEqual({ level: '边缘升高', levelType: 'warning' })
  expect(withLipidLevels({ ...test, hdl: 0, ldl: 4.1 })).toMatchObject({ hdlLevel: 'normal', ldlLevel: 'danger' })
})

const outOfRange = '血脂数值超出合理范围'

// Empty fields are reported before malformed ones, and those before range errors: the row with 99
// and a lone dot gives the message on invalid numbers.
it.each([
  [['1', '0.1', '0.2', '0.3'], undefined],
  [['15', '20', '5', '12'], undefined],
  [['abc', '', '', '3'], '请输入甘油三酯'],
  [['99', '1', '.', '3'], '请输入有效数值'],
  [['5.2.1', '1', '1', '3'], '请输入有效数值'],
  [['0.99', '1', '1', '3'], outOfRange],
  [['15.01', '1', '1', '3'], outOfRange],
  [['5', '0', '1', '3'], outOfRange],
  [['5', '20.1', '1', '3'], outOfRange],
  [['5', '1', '0.19', '3'], outOfRange],
  [['5', '1', '5.01', '3'], outOfRange],
  [['5', '1', '1', '0.29'], outOfRange],
  [['5', '1', '1', '12.01'], outOfRange],
] as const)('validates %j: %s', ([totalCholesterol, triglyceride, hdl, ldl], problem) => {
  expect(validateLipidForm({ totalCholesterol, triglyceride, hdl, ldl })).toBe(problem)
})
