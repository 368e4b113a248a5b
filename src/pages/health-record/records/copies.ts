// The device keeps a copy of each record that was saved on it. A copy that the server hasn't taken lies over the
// server's version until it is saved again; any other copy only supplies the fields that the server has no place for.
import { derivedFromItem, writeItem } from '@/kit/storage'
import { textOf, type Fields } from '@/lib/json'
import { medicalRecords, type MedicalRow } from '@/services/medicalRecords'
import { getHealthRecordByKey, recordKeyOf } from '@/utils/healthRecord/record'
import { currentOpenid } from '@/utils/identity'
import { bodyOf, copiedFields, formOfCopy, formOfRow } from './form'
import type { RecordForm, RecordKind } from './kind'

/** Besides these, a copy has the fields of its form. */
export interface Copy extends Fields {
  id: string
  serverId: string | null
  /** The server hasn't taken this version. */
  unsent: boolean
  /** The body of an add that got no answer. The server may have it all the same. */
  unansweredAdd?: Fields
}

/** A record as the person sees it. */
export interface ShownRecord {
  /** What the edit page is opened with: the server's id, or the device's while there is none. */
  id: string
  form: RecordForm
  isUnsent: boolean
  /** The server's version, unless the device's copy is shown in its place. */
  row?: MedicalRow
}

const recordKey = () => recordKeyOf(currentOpenid())

/** The health record is large, and a list's load asks for its copies several times. */
const readRecord = derivedFromItem(() => getHealthRecordByKey(currentOpenid()))

/** The server's records are always the user's own, so their copies are too, whichever family member is chosen. */
export function readCopies(kind: RecordKind): Copy[] {
  const stored: Fields[] = readRecord(recordKey())[kind.deviceList] ?? []
  return stored.map(copy => {
    const serverId = textOf(copy.serverId) || null
    return { ...copy, id: textOf(copy.id), serverId, unsent: Boolean(copy.unsent ?? !serverId) }
  })
}

function changeCopies(kind: RecordKind, change: (copies: Copy[]) => Copy[]) {
  writeItem(recordKey(), { ...readRecord(recordKey()), [kind.deviceList]: change(readCopies(kind)) })
}

const hasId = (id: string) => (copy: Copy) => copy.id === id || copy.serverId === id

export const findCopy = (kind: RecordKind, id: string) => readCopies(kind).find(hasId(id))

const amendCopy = (kind: RecordKind, id: string, fields: Partial<Copy>) =>
  changeCopies(kind, copies => copies.map(copy => (copy.id === id ? { ...copy, ...fields } : copy)))

export const showCopy = (kind: RecordKind, copy: Copy): ShownRecord => ({
  id: copy.serverId ?? copy.id,
  form: formOfCopy(kind, copy),
  isUnsent: copy.unsent,
})

export const showRow = (kind: RecordKind, row: MedicalRow, copy?: Copy): ShownRecord =>
  copy?.unsent ? showCopy(kind, copy) : { id: row.id, form: formOfRow(kind, row, copy), isUnsent: false, row }

/** The server's list. A copy whose add arrived without an answer is joined to its row, so that it isn't listed twice. */
export async function fetchRows(kind: RecordKind): Promise<MedicalRow[] | undefined> {
  const rows = await medicalRecords(kind.serverKind).list()
  for (const copy of readCopies(kind)) {
    if (!copy.unansweredAdd) continue
    const wasSent = (form: RecordForm) => JSON.stringify(bodyOf(kind, form)) === JSON.stringify(copy.unansweredAdd)
    const row = rows?.find(row => wasSent(formOfRow(kind, row)) && !findCopy(kind, row.id))
    const unsent = !wasSent(formOfCopy(kind, copy))
    if (row) amendCopy(kind, copy.id, { serverId: row.id, unsent, unansweredAdd: undefined })
  }
  return rows
}

/** The server's rows in its order, after the unsent records that it doesn't list. Without rows, all the copies. */
export function listRecords(kind: RecordKind, copies: Copy[], rows?: MedicalRow[]): ShownRecord[] {
  if (!rows) return copies.map(copy => showCopy(kind, copy))
  const listed = new Set<string | null>(rows.map(({ id }) => id))
  const copyOf = new Map(copies.map(copy => [copy.serverId, copy]))
  return [
    ...copies.filter(copy => copy.unsent && !listed.has(copy.serverId)).map(copy => showCopy(kind, copy)),
    ...rows.map(row => showRow(kind, row, copyOf.get(row.id))),
  ]
}

/** Writes the form into the record's copy, as unsent, and gives the copy's id. `id` is empty for a new record. */
export function keepCopy(kind: RecordKind, id: string, form: RecordForm): string {
  const now = new Date()
  const fields = { ...copiedFields(kind, form), unsent: true, updateTime: now.toISOString() }
  const known = id && findCopy(kind, id)
  if (known) {
    amendCopy(kind, known.id, fields)
    return known.id
  }
  const copy = { id: String(now.getTime()), ...fields, serverId: id || null, createTime: fields.updateTime }
  changeCopies(kind, copies => [copy, ...copies])
  return copy.id
}

/** Sends the form that `keepCopy` has kept, and tells whether the server took it. */
export async function sendCopy(kind: RecordKind, id: string, form: RecordForm): Promise<boolean> {
  const copy = findCopy(kind, id)
  if (!copy) return false
  const body = bodyOf(kind, form)
  const updated = copy.serverId ? await medicalRecords(kind.serverKind).update(copy.serverId, body) : 'gone'
  const isTaken = updated === 'gone' ? await addCopy(kind, copy, body) : updated === 'done'
  // During a slow request the person may have opened the record again and saved a newer version.
  if (isTaken && findCopy(kind, id)?.updateTime === copy.updateTime) amendCopy(kind, id, { unsent: false })
  return isTaken
}

/**
 * The server knows a repeated add only if it is exactly the same, and then only repeats its first answer. So an update
 * follows: it brings the later changes, and fails if the record has been deleted since.
 */
async function addCopy(kind: RecordKind, copy: Copy, body: Fields): Promise<boolean> {
  const server = medicalRecords(kind.serverKind)
  const firstBody = copy.unansweredAdd ?? body
  amendCopy(kind, copy.id, { unansweredAdd: firstBody })
  // A record that was deleted elsewhere needs another key, or the server would answer with the deleted one's id.
  const added = await server.add(firstBody, `record-${copy.id}-${encodeURIComponent(copy.serverId ?? 'new')}`)
  if (!added) return false
  amendCopy(kind, copy.id, { unansweredAdd: undefined, ...(added !== 'refused' && { serverId: added.id || null }) })
  if (added === 'refused') return false
  return !copy.unansweredAdd || (await server.update(added.id, body)) === 'done'
}

/** Removes a record from the server, if it got there, and only then from the device. Tells whether it is gone. */
export async function removeRecord(kind: RecordKind, id: string): Promise<boolean> {
  const copy = findCopy(kind, id)
  if (copy?.unansweredAdd) await fetchRows(kind)
  const serverId = copy ? findCopy(kind, copy.id)?.serverId : id
  if (serverId && !(await medicalRecords(kind.serverKind).delete(serverId))) return false
  if (copy) changeCopies(kind, copies => copies.filter(other => other.id !== copy.id && other.serverId !== id))
  return true
}
