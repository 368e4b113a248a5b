/*
 * Checks that the medicine list comes out the same on the screen, in the device's storage and on
 * the server, whatever fails on the way. Most cases begin with `start`, which leaves 甲 known to
 * both sides, then break requests or storage and change the list by tapping. They end in
 * `expectEverywhere`, which lifts the faults set by path, restarts the app and opens a second
 * device. Lists are compared with their order, newest first, and with the tick of each medicine.
 */
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import { createPerson, mergePeople, signIn } from '../../../../server/accounts'
import { chenHao, newcomer, zhouMin } from '../../../../server/people'
import { startApp, type Fault } from '../../../../tests/app'
import { findControl, readScreen } from '../../../../tests/screen'

type App = Awaited<ReturnType<typeof startApp>>

const page = '/pages/hypertension/hypertension-meds/hypertension-meds'
const all = '/chronic/meds'
/**
 * The question mark keeps this from covering adds and removals, which `all` covers too.
 */
const lists = '/chronic/meds?'
const adds = '/chronic/meds/add'
const removals = '/chronic/meds/remove'

const service = () => import('@/services/chronic/meds')
/**
 * The key contains the openid, so each account has a list of its own on the device. `part` picks
 * what is stored beside the list, such as `queue_` or `migrated_`.
 */
const keyOf = (app: App, part = '') => `chronic_meds_${part}hypertension_${app.person.openid}`

/** Today's list, as "✅name" or "⏳name". */
const shown = () =>
  [...document.querySelectorAll('[role=checkbox]')].map(row => readScreen(row).split(' | ', 2).join(''))

/** Lets everything under way end, with all its retries. */
async function settle(app: App) {
  for (let step = 0; step < 30; step++) await app.pass(1000)
}

/**
 * Doesn't wait for success, so it also serves the cases where saving is refused or the app is
 * killed.
 */
async function save(app: App, name: string) {
  await app.tap('+ 添加')
  await app.type('药品名称', name)
  await app.tap('保存')
}

async function add(app: App, name: string) {
  await save(app, name)
  await app.gone('添加药品')
  await app.see('添加成功')
}

async function remove(app: App, name: string) {
  await app.tap(`删除${name}`)
  await app.see('确定要删除这个药品吗？')
  await app.tap('删除')
  await app.see('已删除')
}

/**
 * Finds the row by a part of its text, so no name in a test may contain another. A second tick on
 * the same medicine takes the first one back.
 */
async function tick(app: App, name: string) {
  await app.until(() => shown().join().includes(name), `"${name}" is not in today's list`)
  const rows = [...document.querySelectorAll<HTMLElement>('[role=checkbox]')]
  rows.find(row => row.textContent.includes(name))?.click()
  await app.pass(0)
}

/** The server acts on these requests, but its replies never arrive. Returns a function that ends this for new ones. */
function loseReplies(app: App, path: string) {
  app.holdBack(path)
  // Makes a second hold and releases it at once: later requests are answered, while those caught
  // by the first stay without a reply.
  return () => app.holdBack(path)()
}

/** The back end answers every POST with this code. */
function answerWith(app: App, code: number) {
  // Taken before the spy is set. Read inside the mock, it would be the mock itself, and every GET
  // would call it without end.
  const { fetch } = app.backEnd.app
  return vi
    .spyOn(app.backEnd.app, 'fetch')
    .mockImplementation(request => (request.method === 'POST' ? Response.json({ code }) : fetch(request)))
}

function fillDevice() {
  // Only writes fail. What is already on the device can still be read.
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  // Restores storage even when an expectation fails before the test does so itself.
  onTestFinished(() => put.mockRestore())
  return put
}

/**
 * Shares the back end and the person, but not the first device's storage. From here on `shown`
 * reads the second app's list.
 */
async function onSecondDevice(app: App) {
  const second = await startApp(page, { backEnd: app.backEnd, person: () => app.person })
  await settle(second)
  return second
}

/** Starts with the medicine 甲 on the server and on the device. */
async function start(clock?: string) {
  const app = await startApp(page, { person: newcomer, clock })
  await app.see('今天还没有服药安排')
  await add(app, '甲')
  await settle(app)
  return app
}

/** A device that an earlier version has left with 乙 and 甲, neither of which the server knows. */
async function startWithOldList() {
  // Starts without a page, so the old list is in place before the medicine page first reads it.
  // One id is a number and the other a string, and 乙 has neither dosage nor times.
  const app = await startApp('', { person: newcomer })
  await app.store(keyOf(app), [
    { id: 1700000000002, name: '乙' },
    { id: '1700000000001', name: '甲', dosage: '5mg', times: ['08:00'] },
  ])
  return app
}

/** The list is right now, after the app was killed and the server works again, and on another device. */
async function expectEverywhere(app: App, meds: string[]) {
  await settle(app)
  // Checked while the faults are still in force: the person must see the right list before the
  // server does.
  expect(shown(), 'now').toEqual(meds)
  for (const path of [all, lists, adds, removals]) app.fail(path)
  await app.restart(page)
  // Read before the requests have had time to finish, so this is the list as the device kept it.
  expect(shown(), 'at the next start').toEqual(meds)
  await settle(app)
  expect(shown(), 'after the next load').toEqual(meds)
  expect(await app.stored(keyOf(app, 'queue_'))).toEqual([])
  await onSecondDevice(app)
  // Ticks stay on the device where they were made, so the second one shows every medicine as not
  // taken.
  expect(shown(), 'on a second device').toEqual(meds.map(med => med.replace('✅', '⏳')))
}

describe('no medicine is lost and none returns', () => {
  it.each<Fault>(['away', 'error', 'html', 'nothing', 'shape'])('when the back end fails with "%s"', async fault => {
    const app = await start()
    app.fail(all, fault)
    // 丙 is added and removed without the server hearing of it, while 甲 is removed although the
    // server has it. Only 乙 may remain, with its tick.
    await add(app, '乙')
    await add(app, '丙')
    await tick(app, '乙')
    await remove(app, '丙')
    await remove(app, '甲')
    await app.restart(page)
    await expectEverywhere(app, ['✅乙'])
  })

  // Each entry has what happens after `start` and the list that must result. 甲 is there from the
  // beginning, so it is expected unless the scenario removes it.
  const scenarios: Record<string, [happen: (app: App) => Promise<unknown>, meds: string[]]> = {
    'the list loads, but adds fail': [
      async app => {
        app.fail(adds, 'error')
        await add(app, '乙')
        await remove(app, '甲')
        await settle(app)
        expect(app.sentTo(removals), 'the removal waits behind the add').toEqual([])
      },
      ['⏳乙'],
    ],
    'the list loads, but removals fail': [
      async app => {
        app.fail(removals, 'error')
        await remove(app, '甲')
      },
      [],
    ],
    'the app is killed in the middle of an add': [
      async app => {
        const recover = loseReplies(app, adds)
        await save(app, '乙')
        // The first of the two is the add of 甲 in `start`. Once the second is out, the server may
        // have 乙 while the device has no answer, and sending it again must not make a second 乙.
        await app.until(() => app.sentTo(adds).length === 2, 'The add was not sent')
        recover()
        await app.restart(page)
      },
      ['⏳乙', '⏳甲'],
    ],
    'a medicine is removed after the reply to its add was lost': [
      async app => {
        const recover = loseReplies(app, adds)
        await add(app, '乙')
        await remove(app, '乙')
        recover()
      },
      ['⏳甲'],
    ],
    'another device removes a medicine whose add is still queued here': [
      async app => {
        const recover = loseReplies(app, adds)
        await add(app, '乙')
        // The server has had 乙 and lost it again when this device repeats its add. The repeat must
        // not bring it back.
        await remove(await onSecondDevice(app), '乙')
        recover()
        await app.restart(page)
      },
      ['⏳甲'],
    ],
    'an older list arrives after an add and a removal': [
      async app => {
        // The held list was asked for before the changes and contains only 甲. Taken as it is, it
        // would drop 乙 and bring 甲 back.
        const release = app.holdBack(lists)
        await app.restart(page)
        await app.pass(1000)
        // No later list may put things right.
        app.fail(lists, 'away')
        await add(app, '乙')
        await remove(app, '甲')
        release()
      },
      ['⏳乙'],
    ],
    'two medicines are added in the same millisecond': [
      async app => {
        // Calls the service directly, because two adds through the sheet can't fall in the same
        // millisecond. They must not be taken for one medicine.
        const { addChronicMed } = await service()
        await Promise.all(['乙', '丙'].map(name => addChronicMed('hypertension', { name, dosage: '1片' })))
        await app.restart(page)
      },
      ['⏳丙', '⏳乙', '⏳甲'],
    ],
    'another person signs in while an add waits for its turn': [
      async app => {
        const owner = app.person
        const release = app.holdBack(lists)
        await app.restart(page)
        await add(app, '乙')
        const { storeSignIn } = await import('@/platform/auth')
        const other = chenHao(app.backEnd.store)
        storeSignIn(signIn(app.backEnd.store, other), other.phone)
        release()
        await settle(app)
        // The one add is that of 甲. 乙 must not be sent while someone else is signed in, but has to
        // wait for its owner.
        expect(app.sentTo(adds)).toHaveLength(1)
        await app.signIn(owner)
        await app.restart(page)
      },
      ['⏳乙', '⏳甲'],
    ],
    'the server refuses an add': [
      async app => {
        const refusing = answerWith(app, 400)
        await save(app, '乙')
        await app.see('保存失败')
        // A refusal while the sheet is open leaves the name in it. The message about adding again
        // is only for operations refused later.
        expect((await app.field('药品名称')).value).toBe('乙')
        expect(readScreen()).not.toContain('请重新添加')
        refusing.mockRestore()
      },
      ['⏳甲'],
    ],
    'the server refuses queued operations later, and the person is told': [
      async app => {
        app.fail(all, 'away')
        await add(app, '乙')
        await remove(app, '甲')
        app.fail(all)
        // The requests get through again now, but each queued change is refused. 乙 is dropped and
        // 甲 comes back, and the second message shows once the first is dismissed.
        const refusing = answerWith(app, 400)
        await app.restart(page)
        await app.see('「乙」没有保存成功，请重新添加')
        await app.tap('知道了')
        await app.see('「甲」没有删除成功，请重试')
        refusing.mockRestore()
      },
      ['⏳甲'],
    ],
    'the device is full': [
      async app => {
        const full = fillDevice()
        await tick(app, '甲')
        await app.see('存储空间不足，保存失败')
        // The first message has to go, or the next check would find it and not the one about the
        // failed add.
        await app.gone('存储空间不足')
        await save(app, '乙')
        await app.see('存储空间不足，保存失败')
        full.mockRestore()
      },
      ['⏳甲'],
    ],
  }

  it.each(Object.entries(scenarios))('when %s', async (_name, [happen, meds]) => {
    const app = await start()
    await happen(app)
    await expectEverywhere(app, meds)
  })

  it('when the uploads of an old list fail, and it is changed before it is migrated', async () => {
    const app = await startWithOldList()
    app.fail(adds, 'error')
    const { addChronicMed, removeChronicMed } = await service()
    // Both changes are made before any page has opened the old list. 乙 is removed by a string
    // although its id was stored as a number.
    await Promise.all([
      addChronicMed('hypertension', { name: '丙', dosage: '1片' }),
      removeChronicMed('hypertension', '1700000000002'),
    ])
    await app.restart(page)
    await app.see('⏰ 08:00')
    // The migration counts as done although the uploads failed: they wait in the queue, so the old
    // list isn't taken over a second time.
    expect(await app.stored(keyOf(app, 'migrated_'))).toBe(1)
    await expectEverywhere(app, ['⏳丙', '⏳甲'])
  })

  it('when the device is too full to migrate an old list', async () => {
    const app = await startWithOldList()
    const full = fillDevice()
    await app.restart(page)
    await app.see('重新加载')
    full.mockRestore()
    // Nothing may be sent for a list that couldn't be stored, not even a request to load.
    expect(app.sent.filter(({ path }) => path.startsWith(all))).toEqual([])
    await expectEverywhere(app, ['⏳乙', '⏳甲'])
  })

  it('when the account is merged into another', async () => {
    const app = await start()
    app.fail(all, 'away')
    await add(app, '乙')
    await tick(app, '乙')
    const { store } = app.backEnd
    // 乙 is still queued and ticked under the old account when the two are merged. Both the add and
    // the tick have to move to the remaining one.
    const remaining = createPerson(store, '13912345678')
    mergePeople(store, app.person, remaining)
    const { applyPhoneBindResult } = await import('@/platform/auth')
    applyPhoneBindResult({ code: 0, data: signIn(store, remaining, true) })
    await settle(app)
    await app.signIn(remaining)
    app.fail(all)
    await app.restart(page)
    await expectEverywhere(app, ['✅乙', '⏳甲'])
  })
})

it('makes one load of all that wait behind a slow one', async () => {
  const app = await start()
  const { loadChronicMeds } = await service()
  const sentBefore = app.sent.length
  const release = app.holdBack(lists)
  for (let show = 0; show < 10; show++) {
    void loadChronicMeds('hypertension')
    await app.pass(500)
  }
  release()
  await settle(app)
  // One is the request that was held, the other serves all the calls made during those five
  // seconds.
  expect(app.sent.slice(sentBefore).filter(({ path }) => path.startsWith(lists))).toHaveLength(2)
})

describe('a tick', () => {
  it('sends what is queued once the network is back', async () => {
    const app = await start()
    app.fail(all, 'away')
    await add(app, '乙')
    await settle(app)
    await app.see('重新加载')
    app.fail(all)
    // Nobody taps the reload button: the tick alone has to start the queue again.
    await tick(app, '乙')
    await app.gone('重新加载')
    expect(app.person.chronicMeds.map(({ name }) => name)).toEqual(['乙', '甲'])
    expect(shown()).toEqual(['✅乙', '⏳甲'])
  })

  it('made under the client id is cleared under the server id', async () => {
    const app = await start()
    app.fail(all, 'away')
    await add(app, '乙')
    await tick(app, '乙')
    await app.see('已记录服药')
    app.fail(all)
    await settle(app)
    await app.restart(page)
    await settle(app)
    // 乙 was ticked under the id the device gave it and has the server's by now. If the old entry
    // were missed, this would tick it again and not clear it.
    await tick(app, '乙')
    await app.see('已取消')
    await expectEverywhere(app, ['⏳乙', '⏳甲'])
  })

  it('ends at midnight on a page that stays open', async () => {
    const app = await start('2026-03-05 23:58')
    await tick(app, '甲')
    const { id, clientId = '' } = app.person.chronicMeds[0] ?? expect.fail('The server has no medicine')
    // Stored under both ids, so the tick is found whichever of them the list uses.
    expect(await app.stored(`meds_taken_${app.person.openid}_Thu Mar 05 2026`)).toEqual({
      [id]: true,
      [clientId]: true,
    })
    // Two minutes from 23:58 is midnight, with no restart or reload in between.
    await app.pass(120_000)
    expect(shown()).toEqual(['⏳甲'])
  })
})

describe('the page', () => {
  it('needs a name, and takes one tablet as the dosage', async () => {
    const app = await startApp('/pages/diabetes/diabetes-meds/diabetes-meds', { person: zhouMin })
    await app.tap('暂无药品，点击添加')
    await app.type('如：二甲双胍', '  ')
    await app.tap('保存')
    await app.see('请输入药品名称')
    // The spaces around the name are removed, but `<b>` stays and must appear as plain text.
    await app.type('药品名称', ' <b>阿卡波糖 ')
    const button = findControl('保存')
    // Two clicks with no wait between them, before the page can react, must make one add.
    button?.click()
    button?.click()
    await app.see('添加成功')
    expect(app.sentTo(adds)).toMatchObject([{ category: 'diabetes', name: '<b>阿卡波糖', dosage: '1片', times: [] }])
    expect(shown()).toEqual(['⏳<b>阿卡波糖'])
    await app.tap('+ 添加')
    expect((await app.field('药品名称')).value).toBe('')
  })

  it('and the summary claim nothing on a device that has never had the list', async () => {
    const app = await startApp('', { person: zhouMin })
    app.fail(all, 'error')
    await app.restart(page)
    await app.see('网络异常，请稍后再试')
    await add(app, '乙')
    await remove(app, '乙')
    await settle(app)
    // The device's list is empty after the removal, but the server's has never been seen, so it
    // can't be called empty.
    expect(readScreen()).not.toMatch(/还没有|暂无/)
    const { getTodayMedsSummary, readTodayMedsSummary } = await service()
    expect(await getTodayMedsSummary('hypertension')).toBeUndefined()

    app.fail(all)
    await app.tap('重新加载')
    await app.see('⏰ 08:00 / 20:00')
    await tick(app, '缬沙坦胶囊')
    expect(readTodayMedsSummary('hypertension')).toEqual({ hasMeds: true, total: 2, taken: 1, allTaken: false })
    await tick(app, '硝苯地平缓释片')
    expect(readTodayMedsSummary('hypertension')).toMatchObject({ taken: 2, allTaken: true })
    expect(await getTodayMedsSummary('hyperlipidemia')).toMatchObject({ total: 1, taken: 0 })
    // This list has been loaded and is empty, so the answer is zeros and not undefined. `allTaken`
    // is false when there is nothing to take.
    expect(await getTodayMedsSummary('diabetes')).toEqual({ hasMeds: false, total: 0, taken: 0, allTaken: false })
  })
})
