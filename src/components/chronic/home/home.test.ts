/*
 * Runs the disease home pages in a started app: taps and types, then checks the screen, the bodies
 * that were posted and the rows the person has on the server. The three constants pair a page with
 * the path its readings go to, so one test body can serve several diseases. Most cases go from
 * `start` to `fill` or `record`, then wait for a text with `see`. Faults are set by path and stay
 * until they are lifted, so their place before or after a save decides what a case proves.
 */
import { describe, expect, it } from 'vitest'
import { newcomer, zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

type App = Awaited<ReturnType<typeof startApp>>
type Texts = Record<string, string>

/**
 * Fixed, because the chart labels contain the date (03-12) and one case moves on by exactly a day.
 */
const clock = '2026-03-12 08:00'

const pressure = { page: '/pages/hypertension/hypertension-main/hypertension-main', post: '/hypertension/record' }
const sugar = { page: '/pages/diabetes/diabetes-main/diabetes-main', post: '/checkin/blood-sugar/add' }
const lipids = {
  page: '/pages/hyperlipidemia/hyperlipidemia-main/hyperlipidemia-main',
  post: '/checkin/blood-lipid/add',
}

const start = (page: string, person = newcomer) => startApp(page, { person, clock })

async function open(app: App, address: string) {
  const { openLink } = await import('@/utils/router')
  openLink(address)
  await app.pass(0)
}

async function goBack(app: App) {
  const { pressBack } = await import('@/kit/navigator')
  await pressBack()
  await app.pass(0)
}

/**
 * Opening the sheet empties its fields, so each call starts from blank ones. With no texts it only
 * opens the sheet.
 */
async function fill(app: App, texts: Texts) {
  await app.tap('+ 记录')
  for (const [name, text] of Object.entries(texts)) await app.type(name, text)
}

/**
 * Doesn't wait for an outcome: a refusal, a question or a held reply may follow, and the caller
 * waits for the text it expects.
 */
async function record(app: App, texts: Texts) {
  await fill(app, texts)
  await app.tap('保存记录')
}

const seeAll = async (app: App, ...texts: string[]) => {
  for (const text of texts) await app.see(text)
}

describe('recording', () => {
  it('counts two pressures as the day’s task', async () => {
    const app = await start(pressure.page)
    await seeAll(app, '还没有血压记录', '待测量', '开始记录血压', '暂无用药记录，点击添加')
    // The decimals must be cut off, not rounded: 118.7 is shown and sent as 118, where rounding
    // would give 119.
    await record(app, { 收缩压: '118.7', 舒张压: '76' })
    await seeAll(app, '✅ 已记录', '118/76', '再测1次', '血压控制良好')

    await fill(app, { 收缩压: '124', 舒张压: '78', 心率: '68', 备注: '散步后' })
    // Seen before the second save, so this level belongs to the typed 124/78 and not to a stored
    // reading.
    await app.see('正常高值')
    await app.tap('🌙 睡前')
    await app.tap('保存记录')
    await seeAll(app, '心率 68 bpm', '今日已测 2 次', '✅ 已完成', '近7天趋势；03-12 118/76；03-12 124/78')
    const person = { openid: app.person.openid, memberId: '' }
    // Compares the whole list, so a save that was sent twice would fail here. An empty pulse goes
    // as null, and an untouched period as `random`.
    expect(app.sentTo(pressure.post)).toEqual([
      { ...person, systolic: 118, diastolic: 76, heartRate: null, period: 'random', note: '' },
      { ...person, systolic: 124, diastolic: 78, heartRate: 68, period: 'bedtime', note: '散步后' },
    ])
  })

  // In 49/30 and 250/201 the first figure is the larger, so the range has to refuse them and not
  // the check of their order. A cholesterol of 0 counts as not filled in, and a note doesn't make
  // up for it. One unreadable figure (5..2) refuses the whole record, even beside a good one.
  it.each<[typeof sugar, Texts, string]>([
    [pressure, { 收缩压: '49', 舒张压: '30' }, '请输入有效血压值'],
    [pressure, { 收缩压: '250', 舒张压: '201' }, '请输入有效血压值'],
    [pressure, { 收缩压: '80', 舒张压: '120' }, '收缩压应大于舒张压'],
    [pressure, { 收缩压: '120', 舒张压: '80', 心率: '720' }, '请输入有效的脉搏'],
    [sugar, { 血糖值: '0.9' }, '请输入有效血糖值'],
    [sugar, { 血糖值: '40.1' }, '请输入有效血糖值'],
    [lipids, { 总胆固醇: '0', 备注: '体检' }, '请至少填写一项'],
    [lipids, { 总胆固醇: '5..2', 甘油三酯: '1.5' }, '请输入有效数值'],
  ])('refuses what can’t be a reading (%#)', async ({ page, post }, texts, reason) => {
    const app = await start(page)
    await record(app, texts)
    await app.see(reason)
    expect(app.sentTo(post)).toEqual([])
  })

  // Each fix lies just under the limit: a diastolic of 121 asks and 120 doesn't, 16.8 asks and
  // 16.7 doesn't. No second question is answered, so one that still came up would keep the success
  // text away.
  it.each<[typeof sugar, Texts, string, Texts]>([
    [pressure, { 收缩压: '200', 舒张压: '121' }, '您输入的血压 200/121 数值偏高', { 舒张压: '120' }],
    [sugar, { 血糖值: '16.80' }, '血糖值 16.8 mmol/L 偏高', { 血糖值: '16.7' }],
  ])('asks about an unusual value, and lets it be corrected (%#)', async ({ page, post }, texts, question, fix) => {
    const app = await start(page)
    await record(app, texts)
    await app.see(question)
    // Declining leaves the sheet and its texts as they were, so only the wrong field is typed
    // again.
    await app.tap('修改')
    for (const [name, text] of Object.entries(fix)) await app.type(name, text)
    await app.tap('保存记录')
    await app.see('✅ 已记录')
    expect(app.sentTo(post)).toHaveLength(1)
  })

  it('makes one row when a save is repeated after its reply was lost, even across a restart', async () => {
    const app = await start(sugar.page)
    app.holdBack(sugar.post)
    await record(app, { 血糖值: '6.2' })
    // The row must exist before the restart. Otherwise the first save might never have arrived,
    // and a single row would prove nothing.
    await app.until(() => app.person.vitals.bloodSugar?.length, 'The reading did not arrive')

    // Lets new requests through, while the reply to the first save stays lost.
    app.holdBack(sugar.post)()
    await app.restart(sugar.page)
    expect((await app.field('血糖值')).value).toBe('6.2')
    await app.tap('保存记录')
    await app.see('✅ 已记录')
    expect(app.person.vitals.bloodSugar).toHaveLength(1)

    // The same value after an answered save is a new reading with a new key, so it has to count as
    // a second one.
    await record(app, { 血糖值: '6.2' })
    await app.see('今日已测 2 次')
  })

  it('keeps the values after a failure, and offers them again after the sheet was closed', async () => {
    const app = await start(sugar.page)
    app.fail(sugar.post, 'error')
    await fill(app, { 血糖值: '8.4', 备注: '面条' })
    await app.tap('🥣 餐后2h')
    await app.tap('保存记录')
    await app.see('记录失败')
    await app.tap('关闭')

    app.fail(sugar.post)
    // Opening sets the earlier texts aside and shows empty fields. Restoring brings back the
    // period and the note along with the value.
    await app.tap('测量血糖')
    expect((await app.field('血糖值')).value).toBe('')
    await app.tap('恢复刚才填写的内容')
    await app.tap('保存记录')
    await app.see('✅ 已记录')
    const extra = { value: 8.4, period: 'after_meal', note: '面条' }
    expect(app.sentTo(sugar.post).at(-1)).toEqual({ value: 8.4, type: 'after_meal', note: '面条', extra })
  })
})

describe('what needs attention', () => {
  it('assesses a raised pressure after the toast', async () => {
    const app = await start(pressure.page)
    await record(app, { 收缩压: '145', 舒张压: '85' })
    await app.see('✅ 已记录')
    // The assessment comes only after a wait, so the toast can be read first.
    expect(readScreen()).not.toContain('知道了')
    await seeAll(app, '少吃盐', '我们会在明天、后天温和提醒您复测上传')
  })

  // In the first case the sheet is closed and the page left while the save has no reply. In the
  // second the reply is there, but the assessment isn't yet. The warning must appear on the page
  // below in both.
  it.each(['before', 'after'])('shows an emergency to someone who leaves just %s the reply', async when => {
    const app = await start('/pages/chronic/chronic-list/chronic-list')
    await open(app, pressure.page)
    const release = app.holdBack(pressure.post)
    await record(app, { 收缩压: '190', 舒张压: '115' })
    if (when === 'before') await app.tap('关闭')
    else {
      release()
      await app.see('✅ 已记录')
    }
    await goBack(app)
    release()
    await app.pass(1000)
    await seeAll(app, '请优先处理', '请立即拨打120')
    await app.tap('知道了')
    await app.see('选择病种')

    // The reading was saved after its page had gone, so its draft must have been dropped, or it
    // would be offered here for saving again.
    await open(app, pressure.page)
    await fill(app, {})
    await app.see('保存记录')
    expect(readScreen()).not.toContain('恢复刚才填写的内容')
  })

  it('says what to do about a low sugar, on that day only', async () => {
    const app = await start(sugar.page)
    await record(app, { 血糖值: '3.2' })
    await app.see('低血糖，请立即补充糖分')
    // A day later 3.2 is still the latest reading and still marked low, but the advice to act at
    // once must be gone.
    await app.pass(24 * 3_600_000)
    document.dispatchEvent(new Event('visibilitychange'))
    await seeAll(app, '今日已测 0 次', '待测量', '低血糖')
    expect(readScreen()).not.toContain('请立即')
  })

  it('marks a low HDL, and shows only the values that were measured', async () => {
    const app = await start(lipids.page)
    await record(app, { 总胆固醇: '4.50', 甘油三酯: '0', 高密度脂蛋白: '0.8' })
    await app.see('最近一次血脂')
    expect(readScreen()).toContain('4.5 | 总胆固醇 mmol/L | 0.8 | 偏低 | 高密度脂蛋白 mmol/L | 正常')
    const extra = { tc: '4.50', tg: '0', ldl: '', hdl: '0.8', note: '' }
    // Triglycerides typed as 0 are sent as 0 but not shown, and the empty LDL is sent as null.
    // `extra` keeps the texts as they were typed.
    expect(app.sentTo(lipids.post)).toEqual([{ tc: 4.5, tg: 0, ldl: null, hdl: 0.8, note: '', extra }])
  })
})

describe('a failed load', () => {
  it('claims nothing, and the medicine task works from the device', async () => {
    const app = await start('/pages/chronic/chronic-list/chronic-list')
    app.fail('/', 'error')
    await open(app, pressure.page)
    await seeAll(app, '重新加载', '用药记录加载失败')
    // After a failure it isn't known whether there are readings or medicines, so no text may say
    // that there are none.
    expect(readScreen()).not.toMatch(/还没有|待测量|暂无用药|开始记录/)

    const meds = await import('@/services/chronic/meds')
    for (const name of ['氨氯地平', '缬沙坦']) await meds.addChronicMed('hypertension', { name, dosage: '' })
    await app.tap('按时服药')
    await app.tap('待服药，服药后点一下')
    await goBack(app)
    await seeAll(app, '已服 1/2', '共 2 种药品，今日已服 1 种')
  })

  it('keeps what the other request brought', async () => {
    const app = await start('/pages/chronic/chronic-list/chronic-list', zhouMin)
    app.fail('/hypertension/records', 'error')
    await open(app, pressure.page)
    await seeAll(app, '重新加载', '最近一次血压')
    app.fail('/hypertension/records')
    await app.tap('重新加载')
    await app.see('近7天趋势')
  })

  it('doesn’t go on praising after a dangerous reading was saved', async () => {
    const app = await start(sugar.page)
    await record(app, { 血糖值: '5.2' })
    await app.see('血糖控制良好')
    // Only the reload after the save fails. If the page kept its old data, the praise for 5.2
    // would stand beside a saved 2.8.
    app.fail('/checkin/blood-sugar/list', 'error')
    await record(app, { 血糖值: '2.8' })
    await app.see('重新加载')
    expect(readScreen()).not.toMatch(/控制良好|正常/)
  })
})

describe('opened for a relative', () => {
  async function startForFather(page: string) {
    const app = await start('/pages/chronic/chronic-list/chronic-list', zhouMin)
    const memberId = String(app.person.relatives[0]?.id)
    await open(app, `${page}?memberId=${memberId}`)
    return { app, memberId }
  }

  it('shows and records their pressure, beside the user’s own medicines', async () => {
    const { app, memberId } = await startForFather(pressure.page)
    await seeAll(app, '以下是周建国的记录', '144/88', '“按时服药”是您本人的用药', '这里是您本人的用药')
    await record(app, { 收缩压: '128', 舒张压: '79' })
    await app.see('128/79')
    // The link's `memberId` has to reach the saved body, and below also the address of the report.
    expect(app.sentTo(pressure.post)).toMatchObject([{ memberId }])
    await app.tap('就医报告')
    await app.until(() => location.hash.endsWith(`hypertension-report?memberId=${memberId}`), 'No report')
  })

  it('says in the sheet that a sugar will be the user’s own', async () => {
    const { app } = await startForFather(sugar.page)
    await app.tap('+ 记录')
    const sheet = await app.until(() => document.querySelector('[role=dialog]'), 'No sheet')
    // Reads the dialog alone, so the same words elsewhere on the page can't satisfy it.
    expect(readScreen(sheet)).toContain('以下是您本人的记录')
  })
})

describe('the check-in pages', () => {
  const cases: [string, typeof sugar, Texts, string][] = [
    ['blood-pressure', pressure, { 收缩压: '117', 舒张压: '73' }, '117/73'],
    ['blood-sugar', sugar, { 血糖值: '5.8' }, '5.8'],
    ['blood-lipid', lipids, { 总胆固醇: '4.37' }, '4.37'],
  ]

  it.each(cases)('show a new %s at once, and deleting it there removes it here', async (list, home, texts, figure) => {
    const app = await start(`/pages/health-checkin/health-checkin?tab=${list}`)
    // The first sync has to be over, so that the check-in page has fresh data and no reason of its
    // own to load again.
    await app.until(() => app.sent.some(({ path }) => path.startsWith('/health-record/full')), 'No sync')
    await app.pass(1000)
    await open(app, home.page)
    // Keeps the sync that follows the save under way until the page has been left. The figure must
    // still reach the list.
    const release = app.holdBack('/health-record/full')
    await record(app, texts)
    await app.see('✅ 已记录')
    await goBack(app)
    await app.pass(1000)
    release()
    await app.see(figure)

    await open(app, `/pages/health-checkin/${list}/detail`)
    await app.gone('删除')
    await app.see(figure)
    await goBack(app)

    await app.tap('删除')
    await app.see('确认删除')
    // The first tap was on the row's button, this one confirms in the dialog.
    await app.tap('删除')
    await app.see('删除成功')
    await open(app, home.page)
    await app.see('点击下方按钮开始记录')
  })

  it('and the home tab warn of a dangerous sugar that was just recorded', async () => {
    const app = await start('/pages/index/index')
    await app.pass(3000)
    await open(app, sugar.page)
    await record(app, { 血糖值: '2.9' })
    await app.see('✅ 已记录')
    await goBack(app)
    // Waits until the sugar page is out of sight, so the warning is read from the home tab.
    await app.gone('最近一次血糖')
    await app.see('血糖 2.9 mmol/L')
  })
})
