/*
 * Mounts the number field and the choice chips on their own, without the app, and acts on their
 * real DOM elements. `show` plays the parent with a `v-model`, and the tables of cases compare the
 * model with what the element displays.
 */
import { describe, expect, it } from 'vitest'
import { createApp, h, nextTick, ref, type Component } from 'vue'
import ChoiceChips from './ChoiceChips.vue'
import NumberField from './NumberField.vue'

/**
 * Feeds every emitted value back in as `modelValue`. Without that the component would keep its
 * first value, and a second tap would not build on the first.
 */
function show<Value>(component: Component, value: Value, props: object) {
  const model = ref(value)
  const root = document.createElement('div')
  const update = (next: Value) => (model.value = next)
  createApp(() => h(component, { ...props, modelValue: model.value, 'onUpdate:modelValue': update })).mount(root)
  return { model, root }
}

describe('number field', () => {
  // With 0 places the point is dropped and its digits join the whole number: "60.5" becomes "605".
  // A "。" counts as a point, and a second point is dropped.
  it.each([
    ['12a3', 3, 0, '123'],
    ['1234', 3, 0, '123'],
    ['60.5', 3, 0, '605'],
    ['60.555', 3, 2, '60.55'],
    ['60。5', 3, 1, '60.5'],
    ['6.0.5', 3, 2, '6.05'],
    ['公斤', 3, 2, ''],
  ])('filters "%s" with %i digits and %i places to "%s"', async (typed, whole, places, kept) => {
    const { model, root } = show(NumberField, '', { label: '体重', whole, places })
    const input = root.querySelector('input') as HTMLInputElement
    input.value = typed
    input.dispatchEvent(new Event('input'))
    await nextTick()
    // The input is compared as well, because "公斤" leaves the model at '' and an unchanged model
    // would not redraw the field.
    expect([model.value, input.value]).toEqual([kept, kept])
  })
})

describe('choices', () => {
  const options = [{ value: 'breakfast', label: '🌅 早餐' }, '加餐']

  // The repeated tap tells the modes apart: a single choice stays, a clearable one becomes null,
  // and in a multiple choice tapping 0, 1, 0 leaves only the second.
  it.each([
    ['single choice', '', {}, [0, 1, 1], '加餐'],
    ['clearable single choice', '', { clearable: true }, [0, 1, 1], null],
    ['multiple choice', [], {}, [0, 1, 0], ['加餐']],
  ])('%s', async (_name, start: string | string[], props, taps, chosen) => {
    const { model, root } = show(ChoiceChips, start, { label: '餐次', options, ...props })
    for (const index of taps) {
      root.querySelectorAll('button')[index]?.click()
      await nextTick()
    }
    expect(model.value).toEqual(chosen)
    const marked = [...root.querySelectorAll('[aria-pressed=true]')].map(({ textContent }) => textContent?.trim())
    expect(marked).toEqual([chosen].flat().filter(Boolean))
  })
})
