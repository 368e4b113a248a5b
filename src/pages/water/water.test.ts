/*
 * Plays whole days on the water page against a simulated back end, with a fixed clock and real
 * device storage. Taps change the day stored under openid and date, and an upload then sends the
 * day's total, not the single drinks. The tests compare three places: the page, the stored day and
 * the server's total. Many of them restart the app to show that the stored day alone is enough to
 * go on.
 */
import { expect, it, vi } from 'vitest'
import { newcomer, zhouMin } from '../../../server/people'
import { addCheckin } from '../../../server/subjects/checkins'
import { startApp } from '../../../tests/app'

const page = '/pages/water/water'
const clock = '2026-03-12 08:05'
const today = '2026-03-12'

type App = Awaited<ReturnType<typeof startApp>>

/**
 * The key holds openid and date, so another person or another day has its own value.
 */
const dayOf = async (app: App, date = today) => app.stored(`water_${await app.stored('openid')}_${date}`)

const barWidth = () => document.querySelector<HTMLElement>('.m-progress > i')?.style.width

it('keeps every drink after a restart, and uploads once the server is reachable', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.see('今天还没喝水哦，记得多喝水～')
  await app.see('目标 9 杯 / 2200 ml')
  // Uploads fail from here until the call without a second argument, so the drinks exist on the
  // device alone.
  app.fail('/checkin', 'away')
  await app.tap('+1杯')
  await app.see('已记录1杯水')
  await app.pass(1000)
  await app.tap('+1杯')
  await app.see('500 ml')
  await app.type('自定义水量', '300')
  const add = (await app.see('添加')) as HTMLElement
  add.click()
  // Neither this second click in the same tick nor the later tap may add a drink: 250 + 250 + 300
  // gives the 800 ml expected below.
  add.click()
  await app.see('已记录300ml')
  await app.tap('添加')
  await app.see('已记录300ml')
  expect((await app.field('自定义水量')).value).toBe('')
  const width = barWidth()
  app.fail('/checkin')
  // Empties the request log, so that the upload found below must come from the restarted app.
  app.sent.splice(0)

  await app.restart(page)
  await app.see('800 ml')
  await app.see('3.2')
  // 800 of 2200 ml is 36.4 %, shown as 36 % before and after the restart.
  expect([width, barWidth()]).toEqual(['36%', '36%'])
  // Newest first. 300 ml are 300 / 250 = 1.2 cups, which makes 3.2 cups with the two others.
  expect(await dayOf(app)).toMatchObject({
    totalMl: 800,
    records: [{ cups: 1.2, ml: 300, time: '08:05' }, { cups: 1 }, { cups: 1 }],
  })
  await app.until(() => app.sentTo('/checkin/water/add').length, 'The total was not sent')
  expect(app.sentTo('/checkin/water/add')).toEqual([{ total_ml: 800, record_date: today }])
})

it('adds to what another device and the assistant have recorded', async () => {
  const app = await startApp(page, { person: zhouMin, clock })
  await app.see('3杯 (750ml)')
  await app.tap('+2杯')
  await app.see('1250 ml')

  const day = (await dayOf(app)) as { records: object[]; totalMl: number }
  // Has neither ml nor cups, so both are worked out from the amount: 300 ml, 1.2 cups.
  const noted = { id: 1, amount: 300, time: '08:10:42', timestamp: 1, source: 'hemiao' }
  await app.store(`water_${await app.stored('openid')}_${today}`, {
    ...day,
    records: [noted, ...day.records],
    // 100 ml more came from the other device.
    totalMl: day.totalMl + 400,
    totalCups: 7,
  })
  await app.restart(page)
  await app.see('1.2杯 (300ml)')
  await app.see('08:10')
  // The stored total is now 1250 + 400 = 1650 ml. Less the 300 and 500 ml that have their own
  // records, 850 ml remain for the synced drink, which is 3.4 cups.
  await app.see('3.4杯 (850ml)')
  await app.tap('+1杯')
  await app.see('1900 ml')
  await app.until(() => app.sentTo('/checkin/water/add').length === 2, 'The total was not sent')
  expect(app.sentTo('/checkin/water/add')).toMatchObject([{ total_ml: 1250 }, { total_ml: 1900 }])
})

it('only adds to the total that another device has uploaded meanwhile', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  const { person, backEnd } = app
  const serversTotal = () => person.vitals.water?.[0]?.total_ml
  const uploadFromOtherDevice = (total: number) =>
    addCheckin(backEnd.store, person, 'water', { total_ml: total, record_date: today })

  uploadFromOtherDevice(750)
  await app.tap('+1杯')
  await app.until(() => serversTotal() === 1000, 'The cup did not come on top')
  // On the other device, a cup is added and a wrong entry deleted.
  uploadFromOtherDevice(500)
  await app.pass(1000)
  await app.tap('+2杯')
  // The server stands at 500 ml, and two cups make 1000. Sending the device's own total would give
  // 1500 and bring the deleted entry back.
  await app.until(() => serversTotal() === 1000, 'What was taken back has returned')
  await app.restart(page)
  await app.see('1000 ml')
})

it('adds amounts that were saved elsewhere in the app to the day’s total', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  const { saveCheckinData } = await import('@/services/checkins/history')
  const reaches = (ml: number) => app.until(() => app.person.vitals.water?.[0]?.total_ml === ml, `Not ${ml} ml`)
  // The value is an amount to add, not a new total: 300, then 300 + 200, then a cup on top for
  // 750.
  saveCheckinData('water', { value: 300 })
  await reaches(300)
  saveCheckinData('water', { value: 200 })
  await reaches(500)
  await app.tap('+1杯')
  await app.see('750 ml')
  await reaches(750)
})

// Three replies without a usable total: a refusal, data that is no list, and a total that is no
// number.
it.each([
  { code: 403, message: '没有权限' },
  { code: 0, data: 'ok' },
  { code: 0, data: { list: [{ id: 1, record_date: today, total_ml: 'many' }] } },
])('does not overwrite the server’s total when reading it gives %j', async reply => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.pass(1000)
  const { person, backEnd } = app
  addCheckin(backEnd.store, person, 'water', { total_ml: 500, record_date: today }, new Date(`${today} 07:00`))
  vi.spyOn(backEnd.app, 'fetch').mockImplementation(() => Response.json(reply))
  await app.type('自定义水量', '200')
  await app.tap('添加')
  await app.see('已记录200ml')
  await app.until(() => app.sent.some(({ path }) => path.startsWith('/checkin/water/list')), 'The total was not read')
  await app.pass(1000)
  // Were an unreadable total taken for 0, an upload of 200 would replace the server's 500.
  expect(app.sentTo('/checkin/water/add')).toEqual([])

  vi.restoreAllMocks()
  await app.restart(page)
  // The 200 ml waited on the device and are added once the total can be read: 500 + 200.
  await app.until(() => person.vitals.water?.[0]?.total_ml === 700, 'The upload was not retried')
})

it('deletes one drink after a question, also the last one', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.tap('+3杯')
  await app.see('3杯 (750ml)')
  await app.tap('删除')
  await app.tap('取消')
  await app.see('3杯 (750ml)')
  await app.tap('删除')
  await app.see('确定删除这条记录吗？')
  await app.tap('删除')
  await app.see('已删除')
  await app.see('今天还没喝水哦，记得多喝水～')
  // The day stays stored with an empty list and zero totals, which the upload of 0 below matches.
  expect(await dayOf(app)).toEqual({ date: today, records: [], totalMl: 0, totalCups: 0 })
  // One report for adding 750 ml and one for the deletion, which lowers the task's amount to 0.
  await app.until(() => app.sentTo('/checkin/complete').length === 2, 'The task was not sent')
  expect(app.sentTo('/checkin/water/add').at(-1)).toEqual({ total_ml: 0, record_date: today })
  const openid = await app.stored('openid')
  expect(app.sentTo('/checkin/complete')).toEqual(
    [750, 0].map(amount => ({ openid, memberId: openid, task: { id: 'water', amount, points: 3 } })),
  )
})

it('counts a cup after midnight for the new day', async () => {
  const app = await startApp(page, { person: newcomer, clock: `${today} 23:59` })
  await app.tap('+2杯')
  await app.see('500 ml')
  // Two minutes lead from 23:59 to 00:01 while the page stays open.
  await app.pass(120_000)
  await app.tap('+1杯')
  await app.see('2026-03-13')
  await app.see('250 ml')
  expect([await dayOf(app), await dayOf(app, '2026-03-13')]).toMatchObject([{ totalMl: 500 }, { totalMl: 250 }])
})

it('records nothing when the storage is full, and keeps what was typed', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.type('自定义水量', '300')
  // Makes each write to IndexedDB fail the way a full disk does.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  await app.tap('添加')
  await app.see('存储空间不足，保存失败')
  vi.restoreAllMocks()
  await app.see('今天还没喝水哦，记得多喝水～')
  expect((await app.field('自定义水量')).value).toBe('300')
  // The task is reported after a successful save only, so a lost drink earns no points.
  expect(app.sentTo('/checkin/complete')).toEqual([])
})

it('takes whole millilitres up to 2000', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  // The digits must come first, so -5 fails, while 150.9 is cut at the point. Full-width digits
  // are normalized before they are read.
  for (const [text, message] of [
    ['', '请输入正确的水量'],
    ['0', '请输入正确的水量'],
    ['-5', '请输入正确的水量'],
    ['一杯', '请输入正确的水量'],
    ['1,500', '请输入正确的水量'],
    ['2001', '一次不能喝太多哦'],
    ['150.9', '已记录150ml'],
    ['１２', '已记录12ml'],
    ['2000', '已记录2000ml'],
  ] as const) {
    await app.type('自定义水量', text)
    await app.tap('添加')
    await app.see(message)
    await app.pass(2000)
  }
  // 150 + 12 + 2000; the refused inputs have added nothing.
  await app.see('2162 ml')
  await app.see('8杯 (2000ml)')
  // 12 / 250 is 0.048 cups, which one decimal rounds to 0.
  await app.see('0杯 (12ml)')
})
