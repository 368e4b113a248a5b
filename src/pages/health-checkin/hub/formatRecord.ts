import type { Level, LevelType } from '@/health/levels'
import { lipidOverallLevel, lipids, lipidValueLabel, measuredValue, type LipidTest } from '@/health/lipids/levels'
import { gradeBloodPressureForHub } from '@/health/pressure/levels'
import { gradeSleep } from '@/health/sleep/levels'
import { classifyBloodSugar, periodWord } from '@/health/sugar/levels'
import { isFilled } from '@/lib/json'
import { formatFixed2, toNumberOrNull } from '@/lib/numbers'
import { formattedTime, type ListEntries } from '@/services/checkins'
import type { NumberText } from '@/utils/healthRecord'
import type { ReadingTab } from './tabs'

/** The level is empty where there is nothing to judge. */
interface Figure extends Level<LevelType | ''> {
  displayValue: NumberText
  unit: string
}

/** A reading as the hub shows it. */
type Reading<Tab extends ReadingTab> = ListEntries[Tab] & Figure & { formattedTime: string }

/** A missing value is neither high nor low. */
const measured = (value: unknown) => toNumberOrNull(value) ?? NaN

/** The unit, with the context that the value needs: a sugar of 7.6 is fine after a meal and high before it. */
export function explainedUnit(tab: ReadingTab, { unit, period = '' }: { unit: string; period?: string }): string {
  return tab === 'blood-sugar' && period ? `${unit} · ${periodWord(period)}` : unit
}

export const orDashes = (value: unknown) => (isFilled(value) ? String(value) : '--')

/** One value stands for the test: the total cholesterol, or else the first that was measured. */
function lipidFigure(test: LipidTest): Figure {
  const [first, ...others] = lipids.filter(({ key }) => measuredValue(test, key))
  if (!first) return { displayValue: '', unit: 'mmol/L', level: '', levelType: '' }
  // The overall level would call a low HDL raised.
  const lowHdlAlone = first.key === 'hdl' && !others.length ? lipidValueLabel(measured(test.hdl), 'hdl') : undefined
  return {
    displayValue: test[first.key] ?? '',
    unit: `mmol/L · ${first.name}`,
    ...(lowHdlAlone ?? lipidOverallLevel(test)),
  }
}

const figures: { [Tab in ReadingTab]: (entry: ListEntries[Tab]) => Figure } = {
  'blood-pressure': ({ systolic, diastolic }) => ({
    displayValue: `${orDashes(systolic)}/${orDashes(diastolic)}`,
    unit: 'mmHg',
    // The archive writes 0 for a missing value, which must not count as low.
    ...gradeBloodPressureForHub(measured(systolic) || NaN, measured(diastolic) || NaN),
  }),
  weight: ({ weight, value }) => ({
    displayValue: formatFixed2(weight ?? value) || String(weight ?? value ?? ''),
    unit: 'kg',
    level: '',
    levelType: '',
  }),
  'blood-sugar': ({ value, period }) => ({
    displayValue: value ?? '',
    unit: 'mmol/L',
    ...classifyBloodSugar(measured(value), period),
  }),
  'blood-lipid': lipidFigure,
  sleep: ({ value, hours = value }) => ({
    displayValue: hours ?? '',
    unit: '小时',
    ...gradeSleep(measured(hours)),
  }),
}

/** The entry with its value, level and time formatted for display. */
export function formatRecord<Tab extends ReadingTab>(entry: ListEntries[Tab], tab: Tab): Reading<Tab> {
  const date = entry.date.split('T', 1)[0] ?? ''
  return Object.assign({}, entry, figures[tab](entry), { date, formattedTime: formattedTime(entry) })
}
