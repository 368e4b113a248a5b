import { shallowRef } from 'vue'
import { getUserHealthProfile, type HealthProfile } from '@/utils/healthRecord'

/** Advice for one person, as the sheet shows it. */
export interface Suggestion {
  /** For whom it was made, in a few short words. */
  profile: string[]
  warning: string
  /** Single values, such as how long to sleep; an empty one isn't shown. */
  figures: { label: string; value: string }[]
  /** Lists; an empty one isn't shown. Single words can stand `inline`, one after the other. */
  sections: { title: string; lines: readonly string[]; inline?: true }[]
}

/** Builds the advice anew at each tap. If that fails, the person still gets the advice that is good for everybody. */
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
