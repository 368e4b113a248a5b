/*
 * Tests the search page in the started app: which suggestions it offers, how a question reaches
 * the assistant, and how the stored history changes. The tests read the rows on the page or the
 * search_history item.
 */
import { expect, it } from 'vitest'
import { zhouMin } from '../../../server/people'
import { startApp } from '../../../tests/app'

const open = () => startApp('/pages/search/search', { person: zhouMin })
const field = '搜索健康问题、饮食建议...'
/**
 * Limited to the search page by its data-page attribute, so rows of other pages don't count.
 */
const rows = () =>
  [...document.querySelectorAll('[data-page="pages/search/search"] .m-row b')].map(row => row.textContent)

it('offers words that contain what is typed, and else the popular questions', async () => {
  const app = await open()
  await app.type(field, '血')
  expect(rows()).toEqual(['高血压', '血糖', '血脂', '血压'])
  // The spaces around the word are ignored, and a field of spaces alone counts as empty.
  await app.type(field, ' 健康 ')
  expect(rows()).toEqual(['儿童健康'])
  await app.type(field, '  ')
  expect(rows()).toHaveLength(8)
})

it('hands the question to the assistant and remembers it once, newest first, ten at most', async () => {
  const app = await open()
  // Twelve questions for ten places, so 1 and 2 drop out.
  for (const word of ['1', '2', '3', '4', '5', '6', '7', '8', '9', '10', '11', '3 & 4%']) {
    await app.type(field, word)
    document.querySelector('form')?.requestSubmit()
    await app.see('禾苗AI健康管家')
    await app.tap('返回')
    await app.tap('清除')
  }
  expect(await app.stored('search_history')).toEqual(['3 & 4%', '11', '10', '9', '8', '7', '6', '5', '4', '3'])
  await app.tap('删除3 & 4%')
  await app.tap('9')
  await app.see('禾苗AI健康管家')
  expect(location.hash).toBe('#/pages/more/hemiao/hemiao?q=9')
  // Deleting one leaves nine, and asking 9 again moves it to the front instead of adding it twice.
  expect(await app.stored('search_history')).toEqual(['9', '11', '10', '8', '7', '6', '5', '4', '3'])
})

it('empties the history only after a confirmation', async () => {
  const app = await open()
  await app.tap('三餐怎么吃更健康？')
  await app.tap('返回')
  await app.tap('清空')
  await app.tap('取消')
  expect(await app.stored('search_history')).toHaveLength(1)
})
