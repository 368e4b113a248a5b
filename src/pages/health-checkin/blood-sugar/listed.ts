/*
 * Tells the shared list of readings how to treat blood sugar, from choosing the entries to the
 * words on a card and in the delete dialog.
 */
import { gradeSugarForList, periodWord } from '@/health/sugar/levels'
import { numberOf } from '@/lib/numbers'
import type { ListedKind } from '../readings/readings'

export const listedSugar: ListedKind<'blood-sugar'> = {
  list: 'blood-sugar',
  isUsable: ({ value }) => numberOf(value) > 0,
  // The same value in another period is another reading: 5.4 fasting and 5.4 after a meal both
  // stay.
  sameness: ({ value, period }) => `${value}/${periodWord(period)}`,
  timeStep: 1,
  // A missing value is shown as empty text and graded as NaN, not as a very low 0.
  card: ({ value, period }) => ({
    value: String(value || ''),
    unit: 'mmol/L',
    ...gradeSugarForList(value || NaN, period),
    tags: [periodWord(period)],
  }),
  question: ({ value }) => `确定删除这条血糖记录（${value}mmol/L）吗？`,
  notDeleted: '删除失败，请重试',
}
