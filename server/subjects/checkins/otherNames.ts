// The disease pages send and read sugar and lipids under names of their own. The rows have the check-in names.
import type { Fields } from '@/lib/json'
import type { CheckinPath } from '@/services/checkins/kinds'

/** Each of the other names with its name in a row. */
const otherNames = new Map<CheckinPath, [other: string, column: string][]>([
  ['blood-sugar', Object.entries({ type: 'period', note: 'notes' })],
  ['blood-lipid', Object.entries({ tc: 'total_cholesterol', tg: 'triglyceride', note: 'notes' })],
])

export function withRowNames(path: CheckinPath, body: Fields): Fields {
  const sent = otherNames.get(path)?.filter(([other]) => other in body) ?? []
  return { ...Object.fromEntries(sent.map(([other, column]) => [column, body[other]])), ...body }
}

export function withBothNames(path: CheckinPath, row: Fields): Fields {
  const names = otherNames.get(path) ?? []
  return { ...row, ...Object.fromEntries(names.map(([other, column]) => [other, row[column]])) }
}
