/*
 * Chooses the main concern and the suggested questions; `judge` returns a builder, hence the
 * second call with the same body.
 */
import { isUnderweight } from '@/health/body/bmi'
import type { Body } from '@/health/body/metrics'
import { judge } from '@/health/levels'
import { focuses, type CoreFocus } from './coreFocus.content'

export const computeCoreFocus = (body: Body): CoreFocus | null => judge(focuses, body)(body)

/** An underweight person is not offered the question about losing weight. */
export function buildSuggestTags(body: Body, focus: CoreFocus | null): string[] {
  // Conditions that fail leave false or null behind, which the filter removes.
  const tags = [
    focus && !isUnderweight(body) && '怎么吃能健康减重？',
    !body.bmi && '如何建立健康档案？',
    '每天走多少步最合适？',
  ]
  return tags.filter(tag => typeof tag === 'string')
}
