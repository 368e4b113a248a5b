/*
 * Checks that a build function that throws, here on broken JSON, leads to a logged error and the
 * very fallback object, and that hiding clears it.
 */
import { expect, it, vi } from 'vitest'
import { useSuggestion } from './useSuggestion'

it('shows general advice when the personal advice cannot be built', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const fallback = { profile: [], warning: '', figures: [], sections: [] }
  const { suggestion, show, hide } = useSuggestion('sport-suggestion', () => JSON.parse('{'), fallback)
  show()
  expect(suggestion.value).toBe(fallback)
  expect(log.mock.calls[0]?.[0]).toBe('[sport-suggestion] 生成失败:')
  hide()
  expect(suggestion.value).toBeUndefined()
})
