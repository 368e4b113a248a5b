/*
 * Checks how a server row is turned into the name, size and time of the list, with table cases at
 * the edges of each rule.
 */
import { expect, it } from 'vitest'
import type { AttachmentRow } from '@/services/attachments'
import { showAttachment } from './attachmentRows'

const shown = (row: Omit<AttachmentRow, 'id'>, type = 'check_record') => showAttachment({ id: 1, ...row }, type)

// In the first case line one has no heading word and line two has 26 characters, over the limit of
// 24, so the trimmed third line wins. The emoji counts as one character of 20.
it.each([
  [{ ocr_text: `姓名 周敏\r\n${'医院'.repeat(13)}\n 检验报告单 \n超声`, file_name: 'a.pdf' }, '检查检验 · 检验报告单'],
  [{ ocr_text: '姓名 周敏', file_name: '血常规.v2.pdf' }, '检查检验 · 血常规.v2'],
  [{ file_name: `${'一'.repeat(19)}🩺二.jpg` }, `检查检验 · ${'一'.repeat(19)}🩺`],
  [{ file_name: 'TMP_3fa9C1.jpg' }, '检查检验'],
  [{ file_name: 'tmp_报告.jpg' }, '检查检验 · tmp_报告'],
  [{ file_name: '.pdf' }, '检查检验'],
])('names %j "%s"', (row, name) => {
  expect(shown(row).displayName).toBe(name)
})

// A lookup in a plain object would find the inherited `constructor` instead of nothing.
it('has a general name for an unknown record type', () => {
  expect(shown({}, 'constructor').displayName).toBe('健康单据')
})

it.each([
  [undefined, ''],
  [0, ''],
  [500, '0KB'],
  [1_048_575, '1024KB'],
  [1_048_576, '1.0MB'],
])('writes %s bytes as "%s"', (file_size, text) => {
  expect(shown({ file_size }).sizeText).toBe(text)
})

// 17:05 UTC is 01:05 on the next day, eight hours ahead.
it.each([
  [Date.UTC(2026, 2, 4, 17, 5), '03-05 01:05'],
  ['this is no date', ''],
])('writes the time %s as "%s"', (created_at, text) => {
  expect(shown({ created_at }).displayTime).toBe(text)
})
