import { formatFixed2, toNumberOrNull } from '@/utils/body'
import type { ListEntries, ListEntry } from '@/utils/checkinLists'
import { isDayText, parseDate, toDateText, toDateTimeText } from '@/utils/dates'
import type { NumberText } from '@/utils/healthRecord'
import { isFilled } from '@/utils/json'
import { extractRecordTime, type ReadingTab } from './tabs'

export type LevelType = 'normal' | 'warning' | 'danger'

/** Both are empty where there is nothing to judge. */
interface Judged {
  level: string
  levelType: LevelType | ''
}

interface Figure extends Judged {
  displayValue: NumberText
  unit: string
}

/** A reading as the hub shows it. */
type Reading<Tab extends ReadingTab> = ListEntries[Tab] & Figure & { formattedTime: string }

/** A missing value is neither high nor low. */
const measured = (value: unknown) => toNumberOrNull(value) ?? NaN

/** The archive writes 0 for a lipid that was not measured. */
const lipid = (value: unknown) => measured(value) || NaN

const normal: Judged = { level: '正常', levelType: 'normal' }

/** From these pressures on; the first row that either of them reaches counts. */
const pressureLevels: [systolic: number, diastolic: number, level: string, levelType: LevelType][] = [
  [180, 110, '3级高血压', 'danger'],
  [160, 100, '2级高血压', 'danger'],
  [140, 90, '1级高血压', 'warning'],
  [120, 80, '正常高值', 'warning'],
]

function judgePressure(systolic: number, diastolic: number): Judged {
  const row = pressureLevels.find(([high, low]) => systolic >= high || diastolic >= low)
  return row ? { level: row[2], levelType: row[3] } : normal
}

const fasting = { high: 7, raised: 6.1 }
const afterMeal = { high: 11.1, raised: 7.8 }
const sugarLimits: ReadonlyMap<string, { high: number; raised: number }> = new Map([
  ['餐后', afterMeal],
  ['after2h', afterMeal],
  ['睡前', afterMeal],
  ['随机', { high: 11.1, raised: 11.1 }],
])

function judgeSugar(value: number, period = ''): Judged {
  const { high, raised } = sugarLimits.get(period) ?? fasting
  if (value < 3.9) return { level: '低血糖', levelType: 'danger' }
  if (value >= high) return { level: '高血糖', levelType: 'danger' }
  return value >= raised ? { level: '偏高', levelType: 'warning' } : normal
}

const periodWords: ReadonlyMap<string, string> = new Map([
  ['fasting', '空腹'],
  ['after2h', '餐后'],
])

/**
 * The unit and what the value alone doesn't say. 7.6 is fine after a meal and high before it, and of the lipids one value
 * stands for all.
 */
export function explainedUnit(tab: ReadingTab, { unit, period = '' }: { unit: string; period?: string }): string {
  const about = tab === 'blood-lipid' ? '总胆固醇' : (periodWords.get(period) ?? period)
  return [unit, about].filter(Boolean).join(' · ')
}

const levelFrom = (value: number, warning: number, danger: number): LevelType =>
  value >= danger ? 'danger' : value >= warning ? 'warning' : 'normal'

export function lipidLevels({ totalCholesterol, triglyceride, hdl, ldl }: ListEntries['blood-lipid']) {
  return {
    tcLevel: levelFrom(lipid(totalCholesterol), 5.2, 6.2),
    tgLevel: levelFrom(lipid(triglyceride), 1.7, 2.3),
    hdlLevel: lipid(hdl) < 1 ? ('warning' as const) : ('normal' as const),
    ldlLevel: levelFrom(lipid(ldl), 3.4, 4.1),
  }
}

function judgeLipids(entry: ListEntries['blood-lipid']): Judged {
  const levels: LevelType[] = Object.values(lipidLevels(entry))
  if (levels.includes('danger')) return { level: '血脂升高', levelType: 'danger' }
  return levels.includes('warning') ? { level: '边缘升高', levelType: 'warning' } : normal
}

function judgeSleep(hours: number): Judged {
  if (hours < 6) return { level: '睡眠不足', levelType: 'warning' }
  return hours > 9 ? { level: '睡眠过长', levelType: 'warning' } : normal
}

export const orDashes = (value: unknown) => (isFilled(value) ? String(value) : '--')

const figures: { [Tab in ReadingTab]: (entry: ListEntries[Tab]) => Figure } = {
  'blood-pressure': ({ systolic, diastolic }) => ({
    displayValue: `${orDashes(systolic)}/${orDashes(diastolic)}`,
    unit: 'mmHg',
    ...judgePressure(measured(systolic), measured(diastolic)),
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
    ...judgeSugar(measured(value), period),
  }),
  'blood-lipid': entry => ({
    displayValue: entry.totalCholesterol || '',
    unit: 'mmol/L',
    ...judgeLipids(entry),
  }),
  sleep: ({ value, hours = value }) => ({ displayValue: hours ?? '', unit: '小时', ...judgeSleep(measured(hours)) }),
}

/** 2024-05-01 09:05, or the day alone where nothing else is known: most readings reach the server without their time. */
function formatDateTime(time: unknown, fallbackDate = ''): string {
  const known = parseDate(time) ? time : fallbackDate
  if (isDayText(String(known))) return String(known)
  return parseDate(known) ? toDateTimeText(known).replace(/ 00:00$/, '') : '--'
}

/** What was written down on a later day shows its own day, not the time of writing. */
export function formattedTime(entry: ListEntry): string {
  const time = extractRecordTime(entry)
  const isOfDay = !entry.date || toDateText(time) === toDateText(entry.date)
  return formatDateTime(isOfDay ? time : '', entry.date)
}

/** Everything that a reading says, with its value, its level and its time ready to be read. */
export function formatRecord<Tab extends ReadingTab>(entry: ListEntries[Tab], tab: Tab): Reading<Tab> {
  const date = entry.date.split('T', 1)[0] ?? ''
  return Object.assign({}, entry, figures[tab](entry), { date, formattedTime: formattedTime(entry) })
}
