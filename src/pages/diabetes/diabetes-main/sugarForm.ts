/*
 * Describes the glucose entry form and turns its typed text into the record that `addBloodSugar`
 * sends. `valueOf` parses the text for the preview, the check, the question and the body alike, so
 * they all judge the same number.
 */
import type { RecordForm, Typed } from '@/components/chronic/home/disease'
import { sugarBadge } from '@/health/chronic/levels'
import { leadingDecimal } from '@/lib/typedNumber'
import { addBloodSugar, type NewSugar } from '@/services/chronic/readings'

const valueOf = ({ glucose = '' }: Typed) => leadingDecimal(glucose)

export const sugarForm: RecordForm<NewSugar> = {
  fields: [{ name: 'glucose', label: '血糖值', placeholder: '5.6', unit: 'mmol/L', decimal: true }],
  periods: {
    options: [
      { value: 'fasting', label: '🌅 空腹' },
      { value: 'before_meal', label: '🍽️ 餐前' },
      { value: 'after_meal', label: '🥣 餐后2h' },
      { value: 'bedtime', label: '🌙 睡前' },
      { value: 'random', label: '📌 随机' },
    ],
    initial: 'fasting',
  },
  notePlaceholder: '如：餐后2小时',

  preview: typed => sugarBadge(valueOf(typed)),

  validate(typed) {
    const value = valueOf(typed)
    // Both limits are allowed, and NaN would fail both comparisons and get the message too.
    return value >= 1 && value <= 40 ? undefined : '请输入有效血糖值'
  },

  question(typed) {
    const value = valueOf(typed)
    // 16.7 itself passes without a question.
    if (value > 16.7) return `血糖值 ${value} mmol/L 偏高，确认记录吗？`
  },

  bodyOf(typed) {
    const value = valueOf(typed)
    const { period = '', note = '' } = typed
    return { value, type: period, note, extra: { value, period, note } }
  },

  send: addBloodSugar,
}
