/*
 * Takes the upload page through choosing, uploading, checking, listing, opening and deleting
 * attachments, against the app's test server. `open` gives an empty list, `upload` replaces the
 * browser's file picker, and `openWith` combines them for tests that need one saved file.
 * Recognised text is checked in a sheet and reaches the form only on confirmation. Failures are
 * set per path with `app.fail` and lifted by calling it without a kind.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { zhouMin } from '../../../server/people'
import { sampleTexts } from '../../../server/subjects/attachments/recognition.content'
import { startApp } from '../../../tests/app'
import { findText, readScreen } from '../../../tests/screen'

type App = Awaited<ReturnType<typeof startApp>>

const visitPage = '/pages/health-record/visit-record/upload'
const attachmentPath = '/health-record/attachment'

const photo = (name = 'photo.gif', bytes = 10) => new File(['GIF89a', new Uint8Array(bytes)], name)
/**
 * Name and content disagree on purpose: this file is accepted as a PDF despite its name, while
 * `program` is refused although it is called .jpg.
 */
const pdf = () => new File(['%PDF-1.4'], 'report.html')
const program = () => new File(['MZ'], 'program.jpg')

const sheetText = () => readScreen([...document.querySelectorAll('[role=dialog]')].at(-1))
const uploads = (app: App) => app.sentTo(`${attachmentPath}/upload`).length

/**
 * The attachments are emptied before the page opens, so counts such as "1 份" include only the
 * test's own uploads.
 */
async function open(page = visitPage) {
  const app = await startApp('', { person: zhouMin })
  app.person.attachments = []
  await app.restart(page)
  return app
}

async function upload(app: App, files: File[], source = '从相册选择（可多选）') {
  // A test can't operate the browser's picker. Clicking an input therefore puts the files on it
  // and fires the `change` that a real choice would cause.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event('change'))
  })
  await app.tap('上传单据')
  await app.tap(source)
}

/**
 * Closing the sheet without confirming still leaves the file saved, which gives the list its one
 * row.
 */
async function openWith(file: File) {
  const app = await open()
  await upload(app, [file])
  await app.see('识别结果（请核对）')
  await app.tap('关闭')
  await app.see('已保存附件，可稍后手动填写')
  await app.see('1 份')
  return app
}

const typedTexts = () => [...document.querySelectorAll('textarea')].map(({ value }) => value)

// The spies sit on shared prototypes and on the sample texts, so they would carry over into the
// next test.
afterEach(() => vi.restoreAllMocks())

it('keeps corrections through a tap outside and a restart, and puts them into the form without saving it', async () => {
  const app = await open()
  await upload(app, [photo()], '拍照')
  await app.tap('开始拍照')
  await app.type('识别文字', ' 高血压复诊 ')
  // A tap on the mask only puts the check aside. The typed text has to survive this and the
  // restart below, and is trimmed on its way into the form.
  document.querySelector<HTMLElement>('.m-mask')?.click()
  await app.tap('继续核对')
  await app.restart(visitPage)
  await app.tap('核对无误，填入表单')
  await app.gone('识别结果（请核对）')
  expect(typedTexts()).toContain('高血压复诊')
  expect(app.sentTo('/health-record/visit-record/add')).toEqual([])
})

it('joins the items of all files, without those that were emptied', async () => {
  const app = await open('/pages/health-record/prescription/upload')
  await upload(app, [photo(), photo()])
  await app.see('识别结果（请核对）')
  const count = document.querySelectorAll('[role=dialog] li').length
  // The first item becomes 甲, the last 乙 and those between a blank, which the joined text leaves
  // out. This needs at least two items, or 乙 would overwrite 甲.
  for (let item = 1; item <= count; item++) await app.type(`第 ${item} 项`, { 1: '甲', [count]: '乙' }[item] ?? ' ')
  await app.tap('核对无误，填入表单')
  expect(typedTexts()).toContain('甲\n乙')
})

it('still says which files are missing when the rest of the batch has arrived', async () => {
  const app = await open()
  const release = app.holdBack(`${attachmentPath}/upload`)
  // Three files are picked, but the large one is dropped before uploading, so the progress counts
  // to 2. Of those two, the program fails and the photo is saved.
  await upload(app, [program(), photo('large.gif', 10 * 1024 * 1024), photo()])
  await app.see('上传中 1/2')
  release()
  await app.see('识别结果（请核对）')
  await app.pass(10_000)
  expect(sheetText()).toContain('已跳过超过 10MB 的文件 | 上传失败，请重试 | 2 份中有 1 份未上传，其余已保存')
  await app.tap('关闭')
  expect(readScreen()).toMatch(/1 份.*已跳过超过 10MB 的文件 \| 上传失败，请重试/)
})

it('counts the saved files when no text was recognised', async () => {
  const app = await open()
  // Makes the server recognise nothing, while the photo itself is still stored.
  vi.spyOn(sampleTexts, 'visit_record', 'get').mockReturnValue({})
  await upload(app, [photo(), program()])
  await app.see('已保存 1 份（未识别到文字，可手动填写） 上传失败，请重试')
  await app.see('识别未成功，原图已保存，可对照手动填写')
})

it('uploads nine pictures at most, and says so', async () => {
  const app = await open()
  await upload(
    app,
    Array.from({ length: 10 }, () => photo()),
  )
  await app.see('识别结果（请核对）')
  expect([uploads(app), sheetText()]).toEqual([9, expect.stringContaining('一次最多上传 9 张')])
})

it('reports a broken transfer, and forgets it with the next batch', async () => {
  const app = await open()
  app.fail(`${attachmentPath}/upload`, 'away')
  await upload(app, [pdf()], '选择PDF文件')
  await app.see('上传失败，请重试')
  // With nothing stored there is nothing to check, so no sheet opens.
  expect(document.querySelector('[role=dialog]')).toBeNull()
  app.fail(`${attachmentPath}/upload`)
  await upload(app, [pdf()], '选择PDF文件')
  await app.see('识别结果（请核对）')
  await app.gone('上传失败，请重试')
})

it('says that the list has failed, not that it is empty', async () => {
  const app = await open()
  app.fail(`${attachmentPath}/list`, 'error')
  await app.restart(visitPage)
  await app.see('网络异常，请稍后再试')
  // This hint belongs to an empty list, so showing it here would claim that there are no
  // attachments.
  expect(findText('自动识别文字')).toBeUndefined()
  app.fail(`${attachmentPath}/list`)
  await app.tap('重新加载')
  await app.see('拍照 / 相册（可多选）/ PDF，自动识别文字')
})

it('removes a row only when the server has deleted the file', async () => {
  const app = await openWith(photo())
  app.fail(`${attachmentPath}/delete`, 'error')
  await app.tap('删除 就诊记录')
  await app.tap('删除')
  await app.see('删除失败')
  // The row has to remain, since the file is still on the server.
  await app.see('1 份')
  app.fail(`${attachmentPath}/delete`)
  await app.tap('删除 就诊记录')
  await app.tap('删除')
  await app.see('已删除')
  expect([findText('1 份'), app.person.attachments]).toEqual([undefined, []])
})

it("previews a picture from its thumbnail's download", async () => {
  const app = await openWith(photo())
  await app.tap('查看 就诊记录')
  const image = await app.until(() => document.querySelector<HTMLElement>('[role=dialog] img'), 'No preview')
  expect(image.getAttribute('src')).toMatch(/^blob:/)
  // Thumbnail and preview share one download. A second request would mean that the preview fetched
  // the picture again.
  expect(app.sent.filter(({ path }) => path.startsWith(`${attachmentPath}/file`))).toHaveLength(1)

  // A tap on an enlarged picture shrinks it, and only the next one closes the preview.
  await app.tap('放大')
  await app.see('缩小')
  image.click()
  await app.see('放大')
  image.click()
  await app.gone('放大')
})

it('tells a failed download from a file that is no PDF, and saves a PDF where there is no viewer', async () => {
  const app = await openWith(pdf())
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  app.fail(`${attachmentPath}/file`, 'error')
  await app.tap('PDF')
  await app.see('下载失败')
  // Here the download succeeds but brings a page instead of a PDF, so the message is about
  // opening, not downloading.
  app.fail(`${attachmentPath}/file`, 'html')
  await app.tap('PDF')
  await app.see('打开失败')
  expect(save).not.toHaveBeenCalled()
  app.fail(`${attachmentPath}/file`)
  // Null is what `window.open` returns when no window opens. The PDF is then saved through a link,
  // whose click is only recorded here.
  vi.spyOn(window, 'open').mockReturnValue(null)
  await app.tap('PDF')
  const link = await app.until(() => save.mock.contexts[0], 'Nothing was saved')
  expect(link).toMatchObject({ href: expect.stringMatching(/^blob:/), download: 'report.html.pdf' })
})
