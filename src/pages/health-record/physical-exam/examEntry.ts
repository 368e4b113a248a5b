/*
 * Turns a shown record of a physical exam into the entry that a list displays. toExamEntry takes
 * the hospital and the date from the form and the rest from the server's row, which is absent
 * while an unsent copy is shown in its place; such an entry passes for a typed report. readItems
 * unpacks the lab text of the row and readFile its attachments, and missing or unreadable input
 * gives empty lists instead of an error.
 */
import type { AttachmentFile } from '@/components/record-attachment/openAttachment'
import { abnormalItemsOf, readLabItem, type LabItem } from '@/health/lab/items'
import { isObject, objectsOf, parseJSONSafe, textOf, type Fields } from '@/lib/json'
import { toNumberOrNull } from '@/lib/numbers'
import { resolveAssetUrl } from '@/utils/pictures'
import type { ShownRecord } from '../records/copies'

interface ExamStatus {
  statusText: string
  statusCls: string
}

/** A report in the list. Only one that the server has read from an upload has lab items. */
export interface ExamEntry extends ExamStatus {
  title: string
  date: string
  organization: string
  /** "attachment" for a report that was read from an upload, "manual" for one that was typed. */
  source: string
  allItems: LabItem[]
  /** The items that the check-ins can take over. */
  metrics: LabItem[]
  totalItemCount: number
  abnormalCount: number
  files: AttachmentFile[]
  fileCount: number
}

const archived: ExamStatus = { statusText: '已存档', statusCls: 'st-archived' }

/**
 * The key comes from the server. In a Map an unexpected text such as 'constructor' finds nothing,
 * so toExamEntry falls back to the archived status.
 */
const examStatusMap: ReadonlyMap<string, ExamStatus> = new Map([
  ['pending_review', { statusText: '待核对', statusCls: 'st-pending' }],
  ['imported', { statusText: '已导入', statusCls: 'st-imported' }],
  ['archived', archived],
  ['manual', { statusText: '手工记录', statusCls: 'st-manual' }],
])

export function toExamEntry({ form: { hospital = '', date = '' }, row }: ShownRecord): ExamEntry {
  const source = textOf(row?.source) || 'manual'
  const { allItems, recognized, branches } = readItems(row?.items)
  const importable = allItems.filter(item => item.importable)
  // The recognised values stand in when no item is importable. They also give the total when
  // allItems is empty: two of them make a total of 2.
  const metrics = (importable.length ? importable : recognized).map(item => ({ ...item, unit: item.unit || 'mmol/L' }))
  const files = objectsOf(row?.attachments).map(readFile)
  return {
    title: hospital || '体检记录',
    date,
    organization: branches.length ? `${hospital}（${branches.join('、')}）` : hospital,
    source,
    ...(examStatusMap.get(source === 'manual' ? source : textOf(row?.status)) ?? archived),
    allItems,
    metrics,
    totalItemCount: allItems.length || metrics.length,
    abnormalCount: abnormalItemsOf(allItems).length,
    files,
    fileCount: toNumberOrNull(row?.fileCount) ?? files.length,
  }
}

/** A typed report has a list of names here, which gives nothing. */
function readItems(text: unknown) {
  // Broken JSON gives {}, but valid JSON can still be null or an array, so the result is checked
  // before it is destructured.
  const parsed = parseJSONSafe<unknown>(textOf(text), {})
  const { allItems, recognized, branches }: Fields = isObject(parsed) ? parsed : {}
  const recognizedItems = objectsOf(isObject(recognized) && Object.values(recognized))
  return {
    allItems: objectsOf(allItems).map(readLabItem),
    recognized: recognizedItems.map(item => readLabItem({ ...item, flag: item.status })),
    branches: Array.isArray(branches) ? branches.map(textOf).filter(Boolean) : [],
  }
}

function readFile({ file_url, file_name, file_type }: Fields): AttachmentFile {
  const name = textOf(file_name)
  // A given type decides alone, and anything but 'image' makes a PDF. Without a type the ending of
  // the name decides, in capitals or not.
  return { url: resolveAssetUrl(file_url), name, isPdf: file_type ? file_type !== 'image' : /\.pdf$/i.test(name) }
}
