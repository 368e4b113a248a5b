/*
 * Tells the shared list of readings how to treat blood pressure: which entries to show, what makes
 * two alike, and what a card and the delete dialog say.
 */
import { gradeBloodPressureForList } from '@/health/pressure/levels'
import { textOf } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import type { ListedKind } from '../readings/readings'
import { figureOf, valuesOf } from './pressureReadings'

export const listedPressure: ListedKind<'blood-pressure'> = {
  list: 'blood-pressure',
  // A diastolic value isn't required: such an entry is shown as 128/--.
  isUsable: ({ systolic }) => numberOf(systolic) > 0,
  sameness: figureOf,
  timeStep: 60_000,
  // `valuesOf` turns a missing value into NaN, so it meets no limit of the grading. A missing
  // remark or pulse leaves no empty tag.
  card: reading => ({
    value: figureOf(reading),
    unit: 'mmHg',
    ...gradeBloodPressureForList(...valuesOf(reading)),
    tags: [textOf(reading.remark), reading.pulse ? `脉搏${reading.pulse}` : ''].filter(Boolean),
  }),
  question: reading => `确定删除这条血压记录（${figureOf(reading)}）吗？`,
  notDeleted: '网络异常，删除未生效',
}
