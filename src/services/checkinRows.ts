import { getCheckinList } from '@/services/checkins'
import type { ReplyEnvelope } from '@/services/http'
import { toNumberOrNull } from '@/utils/body'
import type { ListEntries } from '@/utils/checkinLists'
import { kindOfList, type ListKind } from '@/utils/healthRecord/checkinKinds'
import { isFilled, objectsOf, textOf, type Fields } from '@/utils/json'

/** A row of the server in the phone's words. What the server has no value for is an empty text. */
export type RowEntry<List extends ListKind = ListKind> = ListEntries[List] & {
  serverId: number | string
  createTime: string
  uploadTime: string
  /** Of a meal: the server has a row for each. */
  mealType?: string
  calorie?: number
}

const valueOf = (column: unknown) => (isFilled(column) ? (toNumberOrNull(column) ?? column) : '')

function entryOfRow<List extends ListKind>(list: List, row: Fields): RowEntry<List> {
  const { fields, dateFields } = kindOfList(list)
  const createTime = textOf(dateFields.map(field => row[field]).find(isFilled))
  return {
    ...Object.fromEntries(fields.map(([local, server]) => [local, valueOf(row[server])])),
    serverId: row.id,
    date: createTime.slice(0, 10),
    createTime,
    uploadTime: textOf(row.created_at),
  } as RowEntry<List>
}

/** What the server has of a kind, in its order; null when it can't be asked. Rows without a date are left out. */
export async function fetchCheckinRows<List extends ListKind>(
  list: List,
  page = 1,
  pageSize = 200,
): Promise<RowEntry<List>[] | null> {
  const reply: ReplyEnvelope<{ list?: unknown }> | null = await getCheckinList(kindOfList(list).path, page, pageSize)
  const rows = reply?.code === 0 ? reply.data?.list : null
  if (!Array.isArray(rows)) return null
  return objectsOf(rows)
    .map(row => entryOfRow(list, row))
    .filter(({ date }) => date)
}
