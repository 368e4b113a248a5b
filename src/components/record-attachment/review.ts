import type { AttachmentUploadResult } from '@/services/attachments'

/** Recognised text that the user is checking: item by item where there are items, else as one text. */
export interface Review {
  text: string
  items: string[]
  isEdited: boolean
}

const joinLines = (lines: string[]) => lines.filter(line => line.trim()).join('\n')

/** Null when nothing was recognised. */
export function reviewOf(results: Required<AttachmentUploadResult>[]): Review | null {
  const text = joinLines(results.map(({ ocrText }) => ocrText))
  const items = results.flatMap(({ ocrItems }) => ocrItems)
  return text || items.length ? { text, items, isEdited: false } : null
}

export const confirmedText = ({ text, items }: Review) => (items.length ? joinLines(items) : text.trim())
