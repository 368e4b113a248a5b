import { getCheckinList } from '@/services/checkins'
import { toNumberOrNull } from '@/lib/numbers'
import type { ListEntries } from '@/utils/checkinLists'
import { kindOfList, type ListKind } from '@/utils/healthRecord/checkinKinds'
import { isFilled, isObject, objectsOf, textOf, type Fields } from '@/lib/json'

/** A row of the server in the phone's words. What the server has no value for is an empty text. */
export type RowEntry<List extends ListKind = ListKind> = ListEntries[List] & {
  serverId: number | string
  createTime: string
  uploadTime: string
  /** Of a meal: the server has a row for each. */
  mealType?: string
  calorie?: number
}

/** Some rows use the phone's name for a column. A remark stays a text, also where it reads as a number. */
function valueOf(row: Fields, local: string, server: string): unknown {
  if (local === 'remark') return textOf(row[server] || row.note || row[local])
  const column = [row[server], row[local]].find(isFilled) ?? ''
  return toNumberOrNull(column) ?? column
}

/** When a row was measured, or an empty text. */
const serverRowTime = (row: Fields, list: ListKind) =>
  textOf([...kindOfList(list).dateFields, 'date'].map(field => row[field]).find(isFilled))

export function entriesOfRows<List extends ListKind>(list: List, rows: unknown): RowEntry<List>[] {
  const { fields } = kindOfList(list)
  return objectsOf(rows).map(row => {
    const createTime = serverRowTime(row, list)
    return {
      ...Object.fromEntries(fields.map(([local, server]) => [local, valueOf(row, local, server)])),
      serverId: row.id ?? row._id,
      date: createTime.slice(0, 10),
      createTime,
      uploadTime: textOf(row.created_at),
    } as RowEntry<List>
  })
}

async function fetchPage(list: ListKind, page: number, pageSize: number): Promise<unknown[] | null> {
  const reply = await getCheckinList(kindOfList(list).path, page, pageSize)
  const data: unknown = reply?.code === 0 && reply.data
  const rows = isObject(data) ? data.list : data
  return Array.isArray(rows) ? rows : null
}

/** The newest that the server has of a kind, in its order; null when it can't be asked. */
export async function fetchCheckinRows<List extends ListKind>(
  list: List,
  count = 200,
): Promise<RowEntry<List>[] | null> {
  const rows = await fetchPage(list, 1, count)
  return rows && entriesOfRows(list, rows)
}

const fullPage = 500
const mostPages = 40

/** Every row of a kind, at least back to the day `since`; null when a part of them can't be had. */
export async function fetchAllRows(list: ListKind, since = ''): Promise<RowEntry[] | null> {
  const all: RowEntry[] = []
  for (let page = 1; page <= mostPages; page++) {
    const rows = await fetchPage(list, page, fullPage)
    if (!rows) return null
    all.push(...entriesOfRows(list, rows))
    if (rows.length < fullPage || (all.at(-1)?.date || since) < since) return all
  }
  return null
}
