/*
 * Plays the person who answers the unit question. The kit's queue holds each open question, so a
 * test starts the call, takes the dialog from the queue, settles it and only then awaits the
 * result. Questions left over are refused after each test, so that none leaks into the next.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { questions, refuseQuestions } from '@/kit/overlay'
import { confirmWeightUnit } from './confirmWeightUnit'

describe('confirmWeightUnit', () => {
  afterEach(refuseQuestions)

  function answer(choice: 'confirm' | 'cancel') {
    const question = questions.shift()
    if (question?.kind !== 'dialog') throw new Error('no dialog')
    question.resolve({ answer: choice, text: '' })
    return question.options
  }

  it('asks nothing about a believable weight', async () => {
    // At 170 cm this is a BMI of about 22.6, so no dialog opens; the weight still comes back
    // rounded to one decimal.
    expect(await confirmWeightUnit(170, 65.25)).toEqual({ weightKg: 65.3, cancelled: false, suspected: false })
  })

  it.each([
    ['confirm', 65, true],
    ['cancel', 130, false],
  ] as const)('takes %s for %j kg', async (choice, weightKg, converted) => {
    // Not awaited yet, because the promise stays open until the dialog is answered. 130 / 1.7²
    // gives the 45 in the text, and half the weight would give about 22.5.
    const result = confirmWeightUnit(170, 130)
    expect(answer(choice).text).toBe(
      '您输入的体重为 130kg，按身高 170cm 计算 BMI 约 45，疑似把「斤」当成了 kg。\n是否按 130 斤 = 65kg 保存？',
    )
    expect(await result).toEqual({ weightKg, cancelled: false, suspected: true, converted })
  })

  it('keeps the kilograms when the question cannot be shown', async () => {
    // The failure path logs a warning, which is kept out of the test output.
    vi.spyOn(console, 'warn').mockReturnValue()
    const result = confirmWeightUnit(170, 130)
    refuseQuestions()
    expect(await result).toMatchObject({ weightKg: 130, converted: false })
  })
})
