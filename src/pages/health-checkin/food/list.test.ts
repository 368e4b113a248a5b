/*
 * Runs the food page in the whole app, from choosing foods to the recorded meal. The tests start
 * the app at the diet tab or at the page itself, act through the words on screen, and then look at
 * the requests sent, the device's storage or the page. Restarts in between show what was kept. The
 * fixed clock matters, because entries belong to a day by their date.
 */
import { expect, it } from 'vitest'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'

const clock = '2026-03-12 08:00'
const hub = '/pages/health-checkin/health-checkin?tab=diet'
const page = '/pages/health-checkin/food/list'
type App = Awaited<ReturnType<typeof startApp>>

/**
 * The food's name serves twice: it is tapped in the search results and then names the field for
 * the grams.
 */
async function choose(app: App, food: string, grams: string) {
  await app.type('请输入食物名称', food)
  await app.tap(food)
  await app.type(food, grams)
  await app.tap('添加')
}

it('records a breakfast of rice and an egg, and keeps it after a restart', async () => {
  const app = await startApp(hub, { person: newcomer, clock })
  await app.tap('🌅 早餐')
  await app.tap('米饭')
  await app.tap('150g')
  await app.see('约 180 千卡')
  await app.tap('添加')
  await app.tap('肉蛋类')
  await app.tap('鸡蛋')
  await app.type('鸡蛋', '60')
  await app.tap('添加')
  await app.see('共270千卡')
  await app.tap('打卡')
  // The second tap must not record the meal again: one request is expected below.
  await app.tap('打卡')
  await app.see('打卡成功')
  expect(app.sentTo('/checkin/diet/add')).toEqual([
    {
      meal_type: 'breakfast',
      foods: [
        { name: '米饭', totalCalorie: 180, weight: 150, emoji: '🍚' },
        { name: '鸡蛋', totalCalorie: 90, weight: 60, emoji: '🥚' },
      ],
      calories: 270,
      total_calorie: 270,
      meal_count: 1,
      record_date: '2026-03-12',
    },
  ])
  await app.restart(hub)
  await app.see('今日饮食记录')
  await app.see('270')
})

/**
 * Together 81 + 51 = 132, the total of the synced day. The expected totals below build on these
 * two.
 */
const porridge = { name: '粥类', totalCalorie: 81, weight: 100, emoji: '🥣' }
const apple = { name: '苹果', totalCalorie: 51 }
/** A day recorded on another device. */
const syncedDay = {
  id: 'diet_2026-03-12',
  type: 'diet',
  date: '2026-03-12',
  createTime: '2026-03-12 07:00:00',
  meals: { breakfast: [porridge], lunch: [apple] },
  totalCalorie: 132,
}
/**
 * A meal photo is an entry of its own with the same date. It has no meals, so it must not be taken
 * for the day's entry.
 */
const photo = { id: 7, type: 'diet', date: '2026-03-12', meal: 'lunch', photo: 'file:1' }

// Breakfast keeps its 81. Replacing lunch with an egg gives 81 + 90 = 171; keeping the apple as
// well gives 81 + 51 + 90 = 222.
it.each([
  ['replaces a meal that was recorded before', false, ['鸡蛋'], 171],
  ['goes on with it when asked to', true, ['苹果', '鸡蛋'], 222],
])('%s, and keeps the other meals of the day', async (_what, goesOn, names, total) => {
  const app = await startApp(hub, { person: newcomer, clock })
  const key = `health_checkin_${await app.stored('_sec_openid')}_diet`
  await app.store(key, [photo, syncedDay])
  await app.tap('☀️ 午餐')
  await app.see('再次打卡会替换')
  if (goesOn) await app.tap('保留原有食物')
  await choose(app, '西瓜', '300')
  await choose(app, '鸡蛋', '60')
  await app.tap('🍽️ 午餐')
  // 西瓜 is chosen only to be removed, so it must be missing from both the names and the total.
  await app.tap('移除西瓜')
  await app.tap('关闭')
  await app.tap('打卡')
  await app.see('打卡成功')
  const [first, day] = (await app.stored(key)) as (typeof syncedDay)[]
  expect(first).toEqual(photo)
  expect(day).toMatchObject({ id: syncedDay.id, totalCalorie: total, meals: { breakfast: [porridge] } })
  expect(day?.meals.lunch.map(({ name }) => name)).toEqual(names)
  await app.pass(1500)
  await app.see(`${total}`)
})

it('keeps the chosen foods after a restart, for that meal only and until it is recorded', async () => {
  const app = await startApp(`${page}?meal=lunch`, { person: newcomer, clock })
  await choose(app, '鸡蛋', '60')
  await app.restart(`${page}?meal=dinner`)
  await app.see('晚餐')
  await app.gone('共90千卡')
  await app.restart(`${page}?meal=lunch`)
  await app.see('共90千卡')
  await app.tap('打卡')
  await app.see('打卡成功')
  // The choice is gone once it is recorded. The 90 kilocalories now come back from the recorded
  // meal, and only on request.
  await app.restart(`${page}?meal=lunch`)
  await app.tap('保留原有食物')
  await app.see('共90千卡')
  await app.tap('打卡')
  await app.see('打卡成功')
  await app.restart(`${page}?meal=lunch`)
  await app.see('再次打卡会替换')
})

// Results follow the order of the table, so the fruit 西瓜 precedes the vegetables. A blank keyword
// counts as no search and leaves the first category open.
it.each([
  ['瓜', '搜索结果', ['西瓜', '冬瓜', '南瓜']],
  ['  ', '谷薯类', ['米饭', '馒头', '粥类', '包子', '面包', '油条', '土豆', '红薯']],
  ['<b>', '未找到相关食物，换个关键词试试', []],
])('searches %j', async (keyword, seen, names) => {
  const app = await startApp(page, { person: newcomer, clock })
  await app.type('请输入食物名称', keyword)
  await app.see(seen)
  const foods = [...document.querySelectorAll('section section b')]
  expect(foods.map(food => food.textContent)).toEqual(names)
})

it('refuses a meal without food and a food without weight', async () => {
  const app = await startApp(page, { person: newcomer, clock })
  // Without a meal in the address the page is for dinner, even at 08:00.
  await app.see('晚餐')
  await app.tap('打卡')
  await app.see('请先选择食物')
  await app.tap('米饭')
  await app.type('米饭', '克')
  await app.tap('添加')
  await app.see('请输入正确的重量')
  await app.tap('取消')
  await app.gone('选择份量')
  expect(app.sentTo('/checkin/diet/add')).toEqual([])
})
