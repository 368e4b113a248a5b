import { firstThatHolds, type Body } from './body'
import { focuses, type CoreFocus } from './coreFocus.content'

export const computeCoreFocus = (body: Body): CoreFocus | null => firstThatHolds(focuses, body) ?? null

/** Nobody who weighs too little is asked whether they want to lose weight. */
export function buildSuggestTags({ bmi }: Body, focus: CoreFocus | null): string[] {
  const tags = [focus && bmi >= 18.5 && '怎么吃能健康减重？', !bmi && '如何建立健康档案？', '每天走多少步最合适？']
  return tags.filter(tag => typeof tag === 'string')
}
