/*
 * Turns an attachment row from the server into the texts that the list shows. The name joins the
 * record type's label with a title, taken from a heading in the recognised text or else from the
 * file name. Missing or unreadable values end as empty texts, so a sparse row can still be shown.
 */
import { parseDate, toDateTimeText } from '@/lib/dates'
import { textOf } from '@/lib/json'
import type { AttachmentRow, RecordType } from '@/services/attachments'
import { resolveAssetUrl } from '@/utils/pictures'
import type { AttachmentFile } from './openAttachment'

export interface ShownAttachment extends AttachmentFile {
  id: AttachmentRow['id']
  displayName: string
  displayTime: string
  sizeText: string
  ocrText: string
  ocrPreview: string
}

const recordTypeLabels: ReadonlyMap<string, string> = new Map<RecordType, string>([
  ['physical_exam', '体检报告'],
  ['visit_record', '就诊记录'],
  ['check_record', '检查检验'],
  ['prescription', '处方单'],
  ['medication', '用药记录'],
  ['hospitalization', '住院记录'],
])

const headingWords = /医院|报告|检验|检查|处方|病历|出院|诊断证明|影像|超声/
const temporaryName = /^tmp[_\da-f]{6}/i
const megabyte = 1024 * 1024

/**
 * Spreading splits by code point, so an emoji is never cut in half as `slice` on the string could
 * do.
 */
const firstCharacters = (text: string, count: number) => [...text].slice(0, count).join('')

const headingOf = (ocrText: string) =>
  ocrText
    .split(/[\r\n]/)
    .map(line => line.trim())
    .find(line => line.length <= 24 && headingWords.test(line))

/**
 * A temporary name says nothing to the user, so it gives no title and the label stands alone.
 */
const titleOf = (fileName: string) =>
  temporaryName.test(fileName) ? '' : firstCharacters(fileName.replace(/\.[a-z\d]+$/i, '').trim(), 20)

function sizeTextOf(bytes: number): string {
  // Written as a negation to catch NaN too, which a missing size becomes.
  if (!(bytes > 0)) return ''
  return bytes < megabyte ? `${Math.round(bytes / 1024)}KB` : `${(bytes / megabyte).toFixed(1)}MB`
}

export function showAttachment(row: AttachmentRow, recordType: string): ShownAttachment {
  const name = textOf(row.file_name)
  const ocrText = textOf(row.ocr_text)
  const label = recordTypeLabels.get(recordType) ?? '健康单据'
  const title = headingOf(ocrText) ?? titleOf(name)
  // The time loses its first five characters, the year and its hyphen. An empty text stays empty.
  return {
    id: row.id,
    url: resolveAssetUrl(row.file_url),
    name,
    isPdf: row.file_type !== 'image',
    displayName: title ? `${label} · ${title}` : label,
    displayTime: toDateTimeText(parseDate(row.created_at)).slice('2026-'.length),
    sizeText: sizeTextOf(Number(row.file_size)),
    ocrText,
    ocrPreview: firstCharacters(ocrText, 60),
  }
}
