/*
 * Turns the server's check-in rows into entries with the field names of the device, and fetches
 * such rows page by page. Raw rows come from fetchPage, and entriesOfRows passes each to the
 * reader of its kind and adds the ids and dates that all kinds share. A failed request gives null
 * and never an empty list, because callers that delete must tell "nothing there" from "not known".
 * newestOfEach works on raw rows, before they become entries.
 */
import { periodWord } from '@/health/sugar/levels'
import { dayOf, measuredTime } from '@/lib/dates'
import { groupBy } from '@/lib/groupBy'
import { isFilled, objectsOf, parseJSONSafe, textOf, type Fields } from '@/lib/json'
import { numberOf, toNumberOrNull } from '@/lib/numbers'
import type { ExerciseRow, ServerRow } from '@/services/healthArchive'
import { replyList } from '@/services/http'
import { getCheckinList, type CheckinRows } from './api'
import { wholeCups } from './device'
import { checkinDateFields, kindOfList, type ListKind } from './kinds'
import { localTimeText } from './times'
import type { ListEntries, ListEntry } from './types'

/**
 * Ties each reader to the row type of its own kind.
 */
type RowOf<List extends ListKind> = (CheckinRows & { sport: ExerciseRow })[List]

/** A server row with the local field names. A number that the row lacks is undefined. */
export type RowEntry<List extends ListKind = ListKind> = ListEntries[List] & { _serverId: number | string }

/**
 * Only null is replaced, so a measured 0 stays 0.
 */
const number = (column: unknown) => toNumberOrNull(column) ?? undefined
/**
 * Takes the time from the local form, so that an ISO time is converted first: 2024-05-01T09:05:00
 * gives 09:05:00. A text that localTimeText can't read is searched as it is, and a mere day gives
 * an empty text.
 */
const clock = (time: unknown) => /\d{2}:\d{2}(:\d{2})?/.exec(localTimeText(time) || textOf(time))?.[0] ?? ''

/**
 * Columns with several possible names are tried in turn: numbers with ??, which keeps a 0, and
 * texts with ||, which also passes over an empty one. A createTime set here takes precedence over
 * the measured date in entriesOfRows.
 */
const readers: { [List in ListKind]: (row: RowOf<List>) => Fields } = {
  'blood-pressure': row => ({
    systolic: number(row.systolic),
    diastolic: number(row.diastolic),
    pulse: number(row.heart_rate ?? row.pulse),
    period: textOf(row.period),
    remark: textOf(row.notes || row.note || row.remark),
    source: textOf(row.source),
  }),
  'blood-sugar': row => ({
    value: number(row.value),
    period: textOf(row.period),
    remark: textOf(row.notes) || (row.period ? periodWord(textOf(row.period)) : ''),
    source: textOf(row.source),
  }),
  'blood-lipid': row => ({
    totalCholesterol: number(row.total_cholesterol ?? row.totalCholesterol),
    triglyceride: number(row.triglyceride),
    hdl: number(row.hdl),
    ldl: number(row.ldl),
    remark: textOf(row.notes),
    source: textOf(row.source),
  }),
  'heart-rate': row => ({
    value: number(row.heart_rate ?? row.value),
    time: clock(row.measure_time).slice(0, 5),
    remark: textOf(row.notes),
    source: textOf(row.source),
    createTime: row.measure_time,
  }),
  // An empty measure_time gives way to measure_date.
  weight: row => ({
    weight: number(row.weight ?? row.value),
    height: number(row.height),
    waist: number(row.waist),
    hip: number(row.hip),
    bmi: number(row.bmi),
    createTime: measuredTime(textOf(row.measure_time || row.measure_date), localTimeText(row.created_at)),
  }),
  // Sets no createTime, so the measured date is used. If that is only a day, newestFirst orders
  // several sleeps of the day by their upload.
  sleep: row => ({
    type: 'sleep',
    hours: number(row.duration),
    quality: textOf(row.quality),
    remark: textOf(row.notes),
  }),
  // The same column fills several fields, so code that reads any of these names finds the value.
  poop: row => ({
    type: 'poop',
    typeId: number(row.shape),
    shapeId: number(row.shape),
    shape: number(row.shape),
    colorId: number(row.color),
    color: number(row.color),
    feeling: number(row.feeling),
    amount: number(row.amount),
    smell: number(row.smell),
    remark: textOf(row.notes),
    time: clock(row.record_time).slice(0, 5),
  }),
  // The clock time is that of created_at, not of a separate measurement column.
  sport: row => ({
    type: 'sport',
    sportId: '',
    icon: '',
    sportName: textOf(row.exercise_type) || '运动',
    duration: number(row.duration),
    calorie: number(row.calories),
    caloriePerMin: '',
    time: clock(row.created_at),
    createTime: row.created_at,
  }),
  // A row gives only the meal and its calories, not the foods, so an entry built from it has no
  // names of dishes.
  diet: row => ({
    mealType: textOf(row.meal_type),
    calorie: number(row.calories),
    totalCalorie: number(row.total_calorie),
  }),
  // The records column holds JSON text, with an empty list as the fallback.
  water: row => ({
    type: 'water',
    total_ml: number(row.total_ml),
    totalMl: number(row.total_ml),
    value: number(row.total_ml),
    totalCups: wholeCups(numberOf(row.total_ml)),
    records: objectsOf(parseJSONSafe<unknown>(row.records, [])),
    createTime: row.created_at,
  }),
}

/** A day's steps come in the same rows as workouts and have none of these. */
export const isWorkout = (row: ExerciseRow) =>
  textOf(row.exercise_type) !== '' || numberOf(row.duration) > 0 || numberOf(row.calories) > 0

/** Rows from the archive or from a list call, as entries. */
export function entriesOfRows<List extends ListKind>(list: List, rows: unknown): RowEntry<List>[] {
  // The first filled date field of the kind decides the day. For sport, rows that only count steps
  // are dropped, so the result can be shorter than the input.
  const dateFields = checkinDateFields.get(kindOfList(list).path) ?? []
  const wanted = objectsOf<RowOf<List> & Fields>(rows).filter(row => list !== 'sport' || isWorkout(row))
  return wanted.map(row => {
    const measured = dateFields.map(field => row[field]).find(isFilled)
    const id = row.id ?? row._id
    const values = readers[list](row)
    // JavaScript engines build thousands of entries much faster this way than with a spread.
    return Object.assign(values, {
      _serverId: id,
      id,
      date: dayOf(measured),
      createTime: textOf(values.createTime || measured),
      uploadTime: localTimeText(row.created_at),
    }) as RowEntry<List>
  })
}

export const fetchPage = async (list: ListKind, page: number, pageSize: number) =>
  replyList(await getCheckinList(kindOfList(list).path, page, pageSize))

/** The server's newest rows of a kind; null when the request fails. */
export async function fetchRows<List extends ListKind>(list: List, count: number): Promise<RowEntry<List>[] | null> {
  // An empty page is still an array and gives an empty list, not null. For sport there can be
  // fewer than count entries.
  const rows = await fetchPage(list, 1, count)
  return rows && entriesOfRows(list, rows)
}

/**
 * Keeps the loop from running without end. With pages of 500 it allows 20,000 rows.
 */
const mostPages = 40

/** Reads page after page, at least back to the day `since`; null unless all pages arrive. */
export async function fetchAllPages<Entry extends ListEntry>(
  fetch: (page: number, pageSize: number) => Promise<unknown[] | null | undefined>,
  toEntries: (rows: unknown[]) => Entry[],
  pageSize: number,
  since: string,
): Promise<Entry[] | null> {
  const all: Entry[] = []
  for (let page = 1; page <= mostPages; page++) {
    const rows = await fetch(page, pageSize)
    if (!rows) return null
    all.push(...toEntries(rows))
    // The raw rows are counted, since entriesOfRows may drop some and a full page would look like
    // the last. Pages must come newest first: with since 2026-03-12, a last entry of 2026-03-11
    // ends the reading, while one of the same day goes on, as more may follow. Older entries on
    // that page stay in the result. A missing date never ends it.
    if (rows.length < pageSize || (all.at(-1)?.date || since) < since) return all
  }
  // All pages were full and the end was not reached. A partial list would pass for a complete one,
  // so there is none.
  return null
}

/**
 * No date sorts before the empty default, so without since everything is read.
 */
export const fetchAllRows = (list: ListKind, since = ''): Promise<RowEntry[] | null> =>
  fetchAllPages(
    (page, pageSize) => fetchPage(list, page, pageSize),
    rows => entriesOfRows(list, rows),
    500,
    since,
  )

/** Such texts sort in the order in which the server received the rows. */
const sequenceOf = ({ id, created_at }: ServerRow) =>
  /^\d+$/.test(textOf(id)) ? textOf(id).padStart(12, '0') : textOf(created_at)

/** Of the rows with the same key, the one that the server received last. */
export function newestOfEach<Row extends ServerRow>(rows: Row[], keyOf: (row: Row) => string): Row[] {
  // Padding makes number ids compare by value: 9 and 10 become 000000000009 and 000000000010,
  // while as plain text 9 would be the greater. Of two equal ones the later in the list wins.
  const later = (one: Row, other: Row) => (sequenceOf(other) >= sequenceOf(one) ? other : one)
  return [...groupBy(rows, keyOf).values()].map(group => group.reduce(later))
}
