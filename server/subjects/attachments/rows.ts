/*
 * Checks an upload, stores its bytes as a file and keeps a row about it with the person.
 * `attachmentRowOf` turns that row into what the client gets, with a URL made from the id and
 * without the stored name.
 */
import { localDateTimeText } from '@/lib/dates'
import type { AttachmentRow, RecordType } from '@/services/attachments'
import { maxAttachmentBytes } from '@/utils/recordLimits'
import { formatOf, isPicture, newFileName, storedFiles } from '../../files'
import { RequestError } from '../../http'
import type { Person, Store } from '../../store'

export interface Attachment {
  id: number
  recordType: RecordType
  /** As it was uploaded; never used as a path. */
  name: string
  storedName: string
  isPicture: boolean
  size: number
  createdAt: string
  text: string
}

interface NewAttachment extends Pick<Attachment, 'id' | 'recordType' | 'name' | 'text'> {
  bytes: Buffer
}

const maxNameLength = 200

export const attachmentFiles = (store: Store) => storedFiles(store, 'attachments')

/**
 * Both checks come before the first change, so a refused upload leaves neither file nor row.
 * Samples pass an earlier `now`.
 */
export function addAttachment(store: Store, person: Person, upload: NewAttachment, now = store.now()): Attachment {
  const { bytes, name, ...rest } = upload
  if (bytes.length > maxAttachmentBytes) throw new RequestError(413, '文件太大，请不要超过10MB')
  const format = formatOf(bytes)
  if (!format) throw new RequestError(415, '请选择图片或 PDF 文件')
  const attachment = {
    ...rest,
    name: name.slice(0, maxNameLength),
    storedName: newFileName(format),
    isPicture: isPicture(format),
    size: bytes.length,
    createdAt: localDateTimeText(now),
  }
  // The file is written before the row is added, so an error thrown while writing leaves no row
  // that points to nothing.
  attachmentFiles(store).write(attachment.storedName, bytes)
  person.attachments.push(attachment)
  return attachment
}

export const attachmentRowOf = (attachment: Attachment): AttachmentRow => ({
  id: attachment.id,
  file_url: `/api/health-record/attachment/file/${attachment.id}`,
  file_name: attachment.name,
  file_type: attachment.isPicture ? 'image' : 'pdf',
  file_size: attachment.size,
  created_at: attachment.createdAt,
  ocr_text: attachment.text,
})
