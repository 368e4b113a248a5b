/*
 * Takes a visit record through its whole life: it is created from a photo and a PDF, given a
 * department on the same device, opened and deleted on a second device, and finally looked for in
 * vain on the first. Recognised text has to be confirmed before it enters the form, and the form
 * has to be saved before the list shows the record.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import type { BrowserApp } from '../../scripts/browserApp'
import { openSignedIn, pause, tapAfterPause } from './browser'

const number = '13900000013'
const list = '/pages/health-record/visit-record/visit-record'
const form = '/pages/health-record/visit-record/upload'
const [photo, pdf] = [
  'server/subjects/attachments/papers/visit.png',
  'server/subjects/attachments/papers/blood-count.pdf',
]

const topPage = ({ page }: BrowserApp) => page.locator('[data-page]:not([inert])')

async function upload(app: BrowserApp, source: string, file: string) {
  await tapAfterPause(app, '上传单据')
  // Listens before the tap, since the file chooser opens in response to it.
  const chooser = app.page.waitForEvent('filechooser')
  await tapAfterPause(app, source)
  await (await chooser).setFiles(file)
  await app.see('识别结果（请核对）')
}

async function saveAndReturn(app: BrowserApp) {
  await pause(app)
  await app.page.getByRole('button', { name: '保存', exact: true }).tap()
  await app.see('保存成功')
  await app.on(list)
}

it('a photographed visit becomes a record that is found on another device, and is gone once it is deleted', async () => {
  const app = await openSignedIn(number, list)
  await tapAfterPause(app, '上传就诊记录')
  await app.type('请输入医院名称', '市第二医院')
  await upload(app, '从相册选择（可多选）', photo)
  await tapAfterPause(app, '核对无误，填入表单')
  await upload(app, '选择PDF文件', pdf)
  // Replaces the recognised text with a known one, so that the diagnosis can be checked later.
  await app.page.getByRole('textbox', { name: '识别文字' }).fill('血常规未见异常')
  await tapAfterPause(app, '核对无误，填入表单')
  await saveAndReturn(app)

  await tapAfterPause(app, '市第二医院')
  await app.on(form)
  await app.type('请输入科室', '呼吸科')
  await saveAndReturn(app)

  // Without a viewer, as on most phones, the PDF is saved as a download.
  const second = await openSignedIn(number, list)
  await second.page.evaluate(() => Object.defineProperty(navigator, 'pdfViewerEnabled', { value: false }))
  await second.see('2 份')
  const picture = topPage(second).locator('.thumbnail img')
  // The natural width stays 0 until the image has loaded, so this proves that the file itself has
  // arrived.
  await expect.poll(() => picture.evaluate(({ naturalWidth }: HTMLImageElement) => naturalWidth)).toBeGreaterThan(0)
  const download = second.page.waitForEvent('download')
  await pause(second)
  await topPage(second).getByText('PDF', { exact: true }).tap()
  // The download must equal the uploaded PDF byte for byte.
  expect(readFileSync(await (await download).path()).equals(readFileSync(pdf))).toBe(true)

  await tapAfterPause(second, '市第二医院')
  await expect.poll(() => second.page.getByPlaceholder('请输入科室').inputValue()).toBe('呼吸科')
  // The second document's text was added below the first one's, not put in its place. The `s` flag
  // lets the dot match line breaks.
  expect(await second.page.getByPlaceholder('请输入诊断结果').inputValue()).toMatch(/^【示例文字】.*\n血常规未见异常$/s)
  await tapAfterPause(second, '删除此记录')
  await pause(second)
  await second.answer('删除')
  await second.on(list)
  await second.see('暂无数据')

  // The deletion took place on the other device, so this one starts again before it is asked.
  await app.start(list)
  await app.see('暂无数据')
})
