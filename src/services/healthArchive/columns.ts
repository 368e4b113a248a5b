import type { ServerRow } from '@/services/healthArchive'
import { textOf } from '@/lib/json'

/** 2024-05-01, or empty. */
export function dayOf(time: unknown): string {
  return /^\d{4}-\d{2}-\d{2}/.exec(textOf(time))?.[0] ?? ''
}

/** Such texts sort in the order in which the server took the rows. */
function sequenceOf({ id, created_at }: ServerRow): string {
  const text = textOf(id)
  return /^\d+$/.test(text) ? text.padStart(12, '0') : textOf(created_at)
}

/** Of the rows that speak of the same thing, the one that came last. */
export function newestOfEach<Row extends ServerRow>(rows: Row[], subjectOf: (row: Row) => string): Row[] {
  const newest = new Map<string, Row>()
  for (const row of rows) {
    const subject = subjectOf(row)
    const known = newest.get(subject)
    if (!known || sequenceOf(row) >= sequenceOf(known)) newest.set(subject, row)
  }
  return [...newest.values()]
}
