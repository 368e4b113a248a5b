import { shallowRef } from 'vue'
import type { Suggestion } from '@/health/advice/suggestion'
import { getUserHealthProfile, type HealthProfile } from '@/utils/healthRecord'

/** Builds the advice at each tap. If that throws, the general advice in `fallback` is shown. */
export function useSuggestion(tag: string, build: (profile: HealthProfile) => Suggestion, fallback: Suggestion) {
  const suggestion = shallowRef<Suggestion>()

  function show() {
    try {
      suggestion.value = build(getUserHealthProfile())
    } catch (error) {
      console.error(`[${tag}] 生成失败:`, error)
      suggestion.value = fallback
    }
  }
  const hide = () => (suggestion.value = undefined)

  return { suggestion, show, hide }
}
