/*
 * Serves a person's uploaded documents: list, upload, download and delete. An upload passes
 * through `readUpload`, the check of its record type and `addAttachment`, and is answered with the
 * fixed sample text of that type. A physical exam also adds a lab report under the attachment's
 * id, and that shared id is how a deletion finds both.
 */
import { dayOf, descending } from '@/lib/dates'
import type { AttachmentRow, AttachmentUploadResult, RecordType } from '@/services/attachments'
import { readUpload, replyWithFile } from '../../files'
import { reply, RequestError, type ApiContext } from '../../http'
import { defineSubject } from '../../subject'
import type { LabReport } from '../labReports'
import { sampleLabReport, sampleTexts } from './recognition.content'
import { addAttachment, attachmentFiles, attachmentRowOf, type Attachment } from './rows'
import { samples } from './samples'

declare module '../../store' {
  interface PersonState {
    attachments: { attachments: Attachment[] }
  }
}

export default defineSubject('attachments', {
  initialState: () => ({ attachments: [] }),
  // Only the rows move. The files belong to the store, not to a person, and stay where they are.
  merge: (from, into) => ({ attachments: [...into.attachments, ...from.attachments] }),

  routes(api, store) {
    const files = attachmentFiles(store)

    api.get('/health-record/attachment/list', ctx => {
      const recordType = readRecordType(ctx.req.query('recordType'))
      const attachments = ctx.var.person.attachments.filter(attachment => attachment.recordType === recordType)
      // Sorting in place is harmless here, because `filter` has already made a new array.
      return reply<AttachmentRow[]>(ctx, attachments.sort(newestFirst).map(attachmentRowOf))
    })

    api.post('/health-record/attachment/upload', async ctx => {
      const { person } = ctx.var
      const { name, bytes, fields } = await readUpload(ctx)
      const recordType = readRecordType(fields.recordType)
      const recognised = sampleTexts[recordType]
      const text = recognised.ocrText ?? recognised.ocrItems?.join('\n') ?? ''
      const attachment = addAttachment(store, person, { id: store.newId(), recordType, name, bytes, text })
      // Goes to the front, which keeps the latest upload first among the lab reports.
      if (recordType === 'physical_exam') person.labReports.unshift(labReportOf(attachment))
      return reply<AttachmentUploadResult>(ctx, recognised)
    })

    api.get('/health-record/attachment/file/:id', ctx => {
      const attachment = findAttachment(ctx)
      ctx.header('Cache-Control', 'private, no-store')
      return replyWithFile(ctx, attachment && files.read(attachment.storedName))
    })

    // Succeeds without an attachment too: another device may have deleted it.
    api.post('/health-record/attachment/delete/:id', ctx => {
      const { person } = ctx.var
      const deleted = findAttachment(ctx)
      if (deleted) {
        files.remove(deleted.storedName)
        person.attachments = person.attachments.filter(({ id }) => id !== deleted.id)
        person.labReports = person.labReports.filter(({ id }) => id !== deleted.id)
      }
      return reply(ctx, null)
    })
  },

  samples,
})

/**
 * Searches the signed-in person's attachments alone, so another person's id gives `undefined`,
 * just like an unknown one.
 */
const findAttachment = (ctx: ApiContext) =>
  ctx.var.person.attachments.find(({ id }) => String(id) === ctx.req.param('id'))

/**
 * Times are texts in whole seconds. Of two uploads in the same second, say with ids 7 and 8, the
 * higher id comes first.
 */
const newestFirst = (one: Attachment, other: Attachment) =>
  descending(one.createdAt, other.createdAt) || other.id - one.id

function readRecordType(value: unknown): RecordType {
  // Asks for own keys, as inherited names such as `constructor` are no record types.
  if (typeof value !== 'string' || !Object.hasOwn(sampleTexts, value)) throw new RequestError(400, '没有这种单据类型')
  return value as RecordType
}

const labReportOf = ({ id, name, createdAt }: Attachment): LabReport => ({
  ...sampleLabReport,
  id,
  fileName: name,
  reportDate: dayOf(createdAt),
  imported: [],
})
