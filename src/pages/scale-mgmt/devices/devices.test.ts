/*
 * Checks the page of bound scales and weighings against the two places that hold them, the
 * server's person and the device's storage. The helpers set up a known state. The tests then
 * change one side or make its requests fail, open the page by a restart, and compare the screen
 * with both sides.
 */
import { describe, expect, it } from 'vitest'
import { newcomer, zhouMin } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { readScreen } from '../../../../tests/screen'

const page = '/pages/scale-mgmt/devices/devices'
const mac = 'C8:B2:1E:5A:07:3D'
/**
 * 23:30 UTC on 1 March is 07:30 on 2 March at UTC+8, the time that the fallback test expects on
 * the screen.
 */
const binding = { mac, deviceName: '浴室的秤', bindTime: '2026-03-01T23:30:00.000Z' }

/** Her scale is bound on the server and on this device. */
async function startWithScale() {
  // Starts on another page, so that the binding is stored before the devices page first reads it.
  const app = await startApp('/pages/index/index', { person: zhouMin, clock: '2026-03-05 21:00' })
  const scalesKey = `scale_devices_${app.person.openid}`
  await app.store(scalesKey, [binding])
  return { app, scalesKey }
}

describe('the bound scales', () => {
  it('follow the server, and one that only this device knows can be bound again', async () => {
    const app = await startApp('/pages/index/index', { person: newcomer })
    // The server knows of no scale for this person, and its empty list must win over the one
    // stored here.
    await app.store(`scale_devices_${app.person.openid}`, [binding])
    await app.restart(page)
    await app.see('还没有绑定体脂秤')
    expect(readScreen()).not.toContain('最近称重')

    await app.tap('绑定体脂秤')
    await app.tap('连接')
    await app.until(() => app.person.scales.length, 'The server did not learn of the scale')
  })

  it('that were bound on another device are weighed on without a search', async () => {
    // Nothing is put on the device in this test, so the binding has to come from the server.
    const app = await startApp(page, { person: zhouMin })
    await app.see('绑定于')
    await app.tap('立即称重')
    await app.see('正在连接智能体脂秤...')
  })

  it('each lead to their own scale', async () => {
    const { app } = await startWithScale()
    // The server now lists another scale than the device holds. The name in the connecting text
    // shows that the listed one is used, not the stored one.
    app.person.scales = [{ ...binding, mac: 'C8:B2:1E:90:44:A1', deviceName: '客厅的秤' }]
    await app.restart(page)
    await app.see('客厅的秤')
    await app.tap('称重')
    await app.see('正在连接客厅的秤...')
  })

  it('fall back on this device, and a failure is never "none"', async () => {
    const { app, scalesKey } = await startWithScale()
    // While the server fails, the stored binding is shown together with the offer to load again.
    app.fail('/scale', 'error')
    await app.restart(page)
    await app.see('绑定于 2026-03-02 07:30')
    await app.see('重新加载')
    expect(readScreen()).not.toContain('还没有')

    // With nothing stored either, the page can't know whether a scale is bound, so it must not
    // claim that there is none.
    await app.store(scalesKey, [])
    await app.restart(page)
    await app.see('重新加载')
    expect(readScreen()).not.toContain('还没有')
    // Without a fault as second argument, the call lifts the failure set before.
    app.fail('/scale')
    await app.tap('重新加载')
    await app.see('内脏脂')
  })

  it('are unbound only when the server has taken it', async () => {
    const { app, scalesKey } = await startWithScale()
    await app.restart(page)
    app.fail('/scale/unbind', 'error')
    await app.tap('解绑')
    await app.tap('确定')
    await app.see('解绑失败')
    // A refused unbinding must leave the stored list as it was. Only after the server agrees are
    // both sides empty.
    expect(await app.stored(scalesKey)).toEqual([binding])

    app.fail('/scale/unbind')
    await app.tap('解绑')
    await app.tap('确定')
    await app.see('还没有绑定体脂秤')
    expect(await app.stored(scalesKey)).toEqual([])
    expect(app.person.scales).toEqual([])
  })
})

describe('a weighing', () => {
  async function startWithWeighing(bodyData: object = {}) {
    const { app } = await startWithScale()
    // One weighing is kept, so that texts such as the delete button occur in a single row.
    // expect.fail throws, so the weighing is defined from here on.
    const weighing = app.person.weighings[0] ?? expect.fail('She has no weighing')
    Object.assign(weighing.bodyData ?? {}, bodyData)
    app.person.weighings = [weighing]
    await app.restart(page)
    await app.see('BMI 24.4')
    return { app, weighing }
  }

  it('shows a visceral fat of 0 but no fat rate of 0, and opens its report', async () => {
    const { app, weighing } = await startWithWeighing({ fatRate: 0, muscleRate: 36.4, visceralFat: 0, bodyScore: 76 })
    const time = weighing.measureTime.slice(0, 16)
    // The fat rate of 0 has no entry here, while the visceral fat of 0 has. The rate 36.4 is
    // padded to two decimals.
    expect(readScreen()).toContain(`62.5 | kg | BMI 24.4 | › | 肌肉 | 36.40% | 内脏脂 | 0 | 得分 | 76 | ${time} | 删除`)
    await app.tap('内脏脂')
    await app.see('身体成分报告')
    expect(location.hash).toContain(`weight=62.5&bmi=24.4&date=${time.slice(0, 10)}`)
  })

  it('is deleted with its check-in, and kept when the server fails', async () => {
    const { app } = await startWithWeighing()
    // A function, because the list has to be read anew after each attempt to delete.
    const checkins = () => app.person.vitals.weight ?? []
    // The first check-in goes with the weighing. The older ones must survive its deletion
    // unchanged.
    const [, ...older] = checkins()
    app.fail('/scale/record', 'error')
    await app.tap('删除')
    await app.tap('确定')
    await app.see('删除失败')
    await app.see('BMI 24.4')
    expect(checkins()).toHaveLength(older.length + 1)

    app.fail('/scale/record')
    await app.tap('删除')
    await app.tap('确定')
    await app.see('还没有称重记录，点击"立即称重"开始')
    expect(checkins()).toEqual(older)
  })
})
