/*
 * Tests attachments from the outside, through the routes of a back end that `startBackEnd`
 * creates. `signedIn` ties one account's token to a few helpers, so a test reads as what that
 * account uploads, lists, downloads and deletes. The physical-exam and lab-suggestion routes are
 * read as well, because an uploaded exam must show up there and disappear with its attachment.
 * Tests about files on disk or a restart pass a `dataFile` from `newDataFolder`, and the others
 * start without one.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { describe, expect, it, onTestFinished } from 'vitest'
import type { Fields } from '@/lib/json'
import type { AttachmentRow, AttachmentUploadResult } from '@/services/attachments'
import type { LabGroup } from '@/services/labReports'
import { mergePeople } from '../../accounts'
import { addSamplePeople } from '../../people'
import { startBackEnd } from '../../testClient'

type BackEnd = ReturnType<typeof startBackEnd>

/**
 * With `latin1` each `\xff` becomes one byte. As UTF-8 it would become two, and the content would
 * no longer start like a JPEG.
 */
const photo = Buffer.from('\xff\xd8\xff\xe0 a photo', 'latin1')
const pdf = Buffer.from('%PDF-1.4 a document')
/**
 * `Buffer.concat` fills up to the given length with zeros, so the result still starts like a photo
 * and has exactly `bytes` bytes. A refusal can then only be about the size.
 */
const photoOfSize = (bytes: number) => Buffer.concat([photo], bytes)
const tenMegabytes = 10 * 1024 * 1024

async function signedIn({ app, send, signIn }: BackEnd, phone = '13912345678') {
  const { token } = await signIn(phone)
  const call = <T>(path: string, body?: unknown) => send<T>(`/health-record/${path}`, { body, token })
  return {
    call,
    // The name and the type sent are those of a JPEG by default, even for a PDF or an empty file.
    // Tests that expect `pdf` or code 415 thereby show that the server goes by the bytes.
    upload(recordType: string, bytes: Buffer, name = 'photo.jpg') {
      const form = new FormData()
      form.append('recordType', recordType)
      form.append('file', new Blob([new Uint8Array(bytes)], { type: 'image/jpeg' }), name)
      return call<AttachmentUploadResult>('attachment/upload', form)
    },
    // An answer without data counts as an empty list, so tests can compare arrays directly.
    list: async (type: string) => (await call<AttachmentRow[]>(`attachment/list?recordType=${type}`)).data ?? [],
    // Goes straight to `app.request` because the tests need the raw response, with its status,
    // headers and bytes.
    download: (row?: AttachmentRow) =>
      app.request(`${row?.file_url}`, { headers: { Authorization: `Bearer ${token}` } }),
    remove: (row?: AttachmentRow) => call(`attachment/delete/${row?.id}`, {}),
    exams: async () => (await call<{ list: Fields[] }>('physical-exam/list?page=1&pageSize=100')).data?.list ?? [],
    suggestions: async () => (await call<LabGroup[]>('attachment/lab-suggest')).data,
  }
}

/**
 * The folder is removed when the running test ends, whether it passes or fails. Call `files` after
 * an upload, since `readdirSync` throws while the folder `attachments` does not exist.
 */
function newDataFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'attachments-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  return { dataFile: join(folder, 'data.json'), files: () => readdirSync(join(folder, 'attachments')) }
}

describe('an attachment', () => {
  it('is listed under its record type with the type of its content and a text that says it is a sample', async () => {
    const me = await signedIn(startBackEnd())
    const { data } = await me.upload('visit_record', photo)
    await me.upload('visit_record', pdf)
    expect(data?.ocrText).toContain('示例')
    expect((await me.upload('prescription', photo)).data?.ocrItems).toContainEqual(expect.stringContaining('示例'))
    // Newest first: the PDF was uploaded second and is the first row.
    expect(await me.list('visit_record')).toMatchObject([
      { file_type: 'pdf', file_size: pdf.length, created_at: '2024-05-10 09:05:00' },
      { file_type: 'image', ocr_text: data?.ocrText },
    ])
    expect(await me.exams()).toEqual([])
  })

  it('can be read and deleted only by its owner, also after two accounts are merged', async () => {
    const backEnd = startBackEnd()
    const [me, other] = [await signedIn(backEnd), await signedIn(backEnd, '13912345679')]
    await me.upload('visit_record', photo)
    const [row] = await me.list('visit_record')
    // Without a token the answer is 401. With another person's token it is 404, the same as for an
    // id that does not exist.
    expect((await backEnd.app.request(`${row?.file_url}`)).status).toBe(401)
    expect((await other.download(row)).status).toBe(404)
    // This call succeeds but must delete nothing, which the owner's download in the next step
    // proves.
    await other.remove(row)
    // `toEqual` compares the whole set of headers, so a header added to file responses has to be
    // added here too.
    expect(Object.fromEntries((await me.download(row)).headers)).toEqual({
      'content-type': 'image/jpeg',
      'x-content-type-options': 'nosniff',
      'cache-control': 'private, no-store',
    })

    // The merge moves the row with its id and its stored name, so the old URL must now work for
    // the second account.
    const [from, into] = backEnd.store.records.people
    if (from && into) mergePeople(backEnd.store, from, into)
    expect(Buffer.from(await (await other.download(row)).arrayBuffer())).toEqual(photo)
  })

  it('is a file under a name of the server, which outlasts a restart and goes with the attachment', async () => {
    const { dataFile, files } = newDataFolder()
    await (await signedIn(startBackEnd({ dataFile }))).upload('check_record', pdf, '../../<b>血常规.html')
    // The extension comes from the content: the upload was called `.html`, yet the stored file
    // ends in `.pdf`. No part of the uploaded name reaches the disk.
    expect(files()).toEqual([expect.stringMatching(/^\w{32}\.pdf$/)])

    // A second back end on the same data file plays the part of a restart. Signing in with the
    // same phone number has to lead to the same person.
    const me = await signedIn(startBackEnd({ dataFile }))
    const [row] = await me.list('check_record')
    expect(row?.file_name).toBe('../../<b>血常规.html')
    expect(await (await me.download(row)).text()).toBe(pdf.toString())
    await me.remove(row)
    expect([files(), await me.list('check_record')]).toEqual([[], []])
  })

  it('may have 10 MB', async () => {
    const me = await signedIn(startBackEnd())
    expect(await me.upload('medication', photoOfSize(tenMegabytes))).toMatchObject({ code: 0 })
  })

  // The columns are the title, the expected code, the record type and the bytes. The program
  // contains the mark of a PDF, but not at its start. `constructor` is a name that plain objects
  // inherit, so it would pass a check with `in` and is refused only because own keys are asked
  // for.
  it.each([
    ['an empty file', 415, 'physical_exam', Buffer.alloc(0)],
    ['a renamed program', 415, 'physical_exam', Buffer.from('MZ\x90\x00 %PDF-')],
    ['more than 10 MB', 413, 'physical_exam', photoOfSize(tenMegabytes + 1)],
    ['an unknown record type', 400, 'constructor', photo],
  ])('leaves nothing behind when it is refused for %s', async (_what, code, recordType, bytes) => {
    const backEnd = startBackEnd()
    const me = await signedIn(backEnd)
    expect(await me.upload(recordType, bytes)).toMatchObject({ code })
    // Looks in the three places where an upload leaves something: the attachments, the lab reports
    // and the stored files.
    expect([await me.list('physical_exam'), await me.exams(), backEnd.store.filesInMemory.size]).toEqual([[], [], 0])
  })
})

describe('an uploaded physical exam', () => {
  it('is a report that waits for review until all its values are imported', async () => {
    const me = await signedIn(startBackEnd())
    await me.upload('physical_exam', pdf)
    const [exam] = await me.exams()
    const attachments = await me.list('physical_exam')
    expect(exam).toMatchObject({ source: 'attachment', exam_date: '2024-05-10', attachments, fileCount: 1 })
    expect(exam?.hospital).toContain('示例')

    // The row carries its items as JSON text, so they have to be parsed first.
    const { allItems }: { allItems: Fields[] } = JSON.parse(String(exam?.items))
    const importable = allItems.filter(item => item.importable)
    const [group] = (await me.suggestions()) ?? []
    // Metrics marked `missing` are left out. The others must be the importable items in the same
    // order, with an item's `flag` called `status`.
    expect(group?.metrics.filter(({ missing }) => !missing)).toMatchObject(
      importable.map(({ key, value, flag }) => ({ key, value, status: flag })),
    )
    // Imports one value per request and checks the status before each, so the report must stay in
    // review right up to the last value.
    for (const { key, value } of importable) {
      expect(await me.exams()).toMatchObject([{ status: 'pending_review' }])
      const values = { [String(key)]: value }
      await me.call('attachment/lab-import', { attachmentId: group?.attachmentId, date: '2024-05-10', values })
    }
    expect(await me.exams()).toMatchObject([{ status: 'imported' }])
  })

  it('takes its report and its suggestion with it when it is deleted', async () => {
    const me = await signedIn(startBackEnd())
    await me.upload('physical_exam', photo)
    await me.upload('physical_exam', photo)
    // The list starts with the newest, so the second upload is deleted and the first one kept.
    const [deleted, kept] = await me.list('physical_exam')
    await me.remove(deleted)
    expect(await me.exams()).toMatchObject([{ attachments: [kept] }])
    expect(await me.suggestions()).toMatchObject([{ attachmentId: kept?.id }])
  })
})

it('gives each sample lab report a file of its day, which outlasts a restart', async () => {
  const { dataFile } = newDataFolder()
  // The first back end only writes the sample people to the data file. The second one reads them
  // back, so rows and files must both have been saved.
  addSamplePeople(startBackEnd({ dataFile }).store)
  const me = await signedIn(startBackEnd({ dataFile }), '13800000001')
  const rows = await me.list('physical_exam')
  // The filter drops exams without a `source`. The rest must match the attachments one to one and
  // in the same order.
  expect((await me.exams()).filter(({ source }) => source)).toMatchObject(
    rows.map(row => ({ exam_date: String(row.created_at).slice(0, 10), attachments: [row] })),
  )
  expect((await me.download(rows[0])).headers.get('Content-Type')).toBe('image/png')
})
