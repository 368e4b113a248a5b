import { textOf } from '@/lib/json'
import { apiClient, replyData, replyListOrEmpty, replyText, uploadFile } from '@/services/http'

export type RecordType =
  'physical_exam' | 'visit_record' | 'check_record' | 'prescription' | 'medication' | 'hospitalization'

/** An uploaded document. It belongs to a type of record, not to one record. */
export interface AttachmentRow {
  id: number | string
  /** Absolute, or a path on the app's server. */
  file_url?: string
  file_name?: string
  /** "image" for a picture; anything else counts as a PDF. */
  file_type?: string
  /** In bytes. */
  file_size?: number
  created_at?: string | number
  /** Empty when no text was recognised. */
  ocr_text?: string
}

export interface AttachmentUploadResult {
  ocrText?: string
  ocrItems?: string[]
}

const path = '/health-record/attachment'
const silent = { silent: true }

/** Null when the list couldn't be read. */
export async function listRecordAttachments(recordType: string): Promise<AttachmentRow[] | null> {
  const address = `${path}/list?recordType=${encodeURIComponent(recordType)}`
  const reply = await apiClient.get<AttachmentRow[]>(address, silent)
  return replyListOrEmpty(reply)
}

/** Returns the text that the server has recognised in the file. Rejects unless the server has stored the file. */
export async function uploadRecordAttachment(
  file: string,
  recordType: string,
  onProgress?: (percent: number) => void,
): Promise<Required<AttachmentUploadResult>> {
  const reply = await uploadFile<AttachmentUploadResult>(`${path}/upload`, file, 'file', { recordType }, onProgress)
  const result = replyData(reply)
  if (!result) throw new Error(replyText(reply, '上传失败'))
  const { ocrText, ocrItems } = result
  return { ocrText: textOf(ocrText), ocrItems: Array.isArray(ocrItems) ? ocrItems.map(textOf) : [] }
}

export const deleteRecordAttachment = (id: AttachmentRow['id']) => apiClient.post(`${path}/delete/${id}`, {}, silent)
