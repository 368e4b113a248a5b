/*
 * Runs the record pages in the whole app against a test server, with calls that can be made to
 * fail or be held back. The first group covers the form: what is sent, what comes back, and what
 * happens to typed text when loading or saving goes wrong. The second follows the device's copies
 * through lost replies, refused updates and deletions on another device, and the third covers the
 * list. openList prepares the server and opens the page; the other helpers then act on the screen
 * as a person would, so add or edit has to come before save.
 */
import { describe, expect, it, onTestFinished, vi } from 'vitest'
import type { Fields } from '@/lib/json'
import { signIn } from '../../../../server/accounts'
import { newcomer } from '../../../../server/people'
import { startApp } from '../../../../tests/app'
import { findControl, findText, readScreen } from '../../../../tests/screen'
import type { RecordKind } from './kind'
import { checkRecord, hospitalization, medication, physicalExam, prescription, visitRecord } from './kinds.content'

type App = Awaited<ReturnType<typeof startApp>>

/**
 * Also the day of the clock that openList sets, so it is the date that a new form starts with.
 */
const today = '2026-03-12'
const unsentMark = '仅存本机'
/**
 * Without a call this is the common beginning of a kind's paths. The tests use it to make both the
 * list and the loading of a single record fail.
 */
const pathOf = (kind: RecordKind, call = '') => `/health-record/${kind.serverKind}/${call}`
const visit = { visit_date: '2026-03-01', hospital: '市一医院', diagnosis: '高血压', advice: '少盐' }

/**
 * Gives the stored objects themselves, so a test can also change a record on the server through
 * them. Comparing the whole array with toMatchObject checks its length too, so a duplicate record
 * would fail.
 */
const onServer = (app: App) => app.person.medicalRecords.map(({ fields }) => fields)
const valueOf = async (app: App, label: string) => (await app.field(label)).value
const titles = () => [...document.querySelectorAll('.entry b')].map(({ textContent }) => textContent)

/** Opens a kind's list, for a person who has entered these records on another device. */
async function openList(kind: RecordKind, ...bodies: Fields[]) {
  // The records go straight to the back end before the list page is opened, so the device has no
  // copies of them.
  const app = await startApp('', { person: newcomer, clock: `${today} 08:00` })
  const headers = { Authorization: `Bearer ${signIn(app.backEnd.store, app.person).tokens.accessToken}` }
  for (const body of bodies)
    await app.backEnd.app.request(`/api${pathOf(kind, 'add')}`, { method: 'POST', headers, body: JSON.stringify(body) })
  await app.restart(kind.listPage)
  await app.see(bodies.length ? '个文件' : '暂无')
  return app
}

async function fill(app: App, texts: Record<string, string>) {
  for (const [label, text] of Object.entries(texts)) await app.type(label, text)
}

async function add(app: App, kind: RecordKind, texts: Record<string, string>) {
  await app.tap(`上传${kind.name}`)
  await app.see(`添加${kind.name}`)
  await fill(app, texts)
}

async function edit(app: App, title: string) {
  await app.tap(title)
  await app.see('删除此记录')
  // Waiting for the load to end means that whatever a test types next comes after the server's
  // reply.
  await app.gone('加载中...')
}

/** Saves, and waits until the list is back. */
async function save(app: App, toast = '保存成功') {
  await app.tap('保存')
  await app.see(toast)
  await app.see('管理')
  await app.pass(1000)
}

async function remove(app: App, toast: string) {
  await app.tap('删除此记录')
  await app.see('确定要删除这条记录吗？')
  await app.tap('删除')
  await app.see(toast)
}

/**
 * Leaves a copy that is marked unsent, then lets adds through again, so that a later save can
 * succeed.
 */
async function addUnsentVisit(app: App) {
  app.fail(pathOf(visitRecord, 'add'), 'away')
  await add(app, visitRecord, { 医院: '社区医院', 诊断结果: '感冒' })
  await save(app, '已保存到本地')
  app.fail(pathOf(visitRecord, 'add'))
}

describe('the form', () => {
  // Each row gives the title in the list, the kind, what is typed, the exact body that is sent,
  // and the fields that read differently afterwards. In the prescription, the double line break
  // counts as one separator and the closing "；" leaves an empty piece that is dropped, so three
  // names remain.
  it.each<[string, RecordKind, Record<string, string>, Fields, Record<string, string>]>([
    [
      '<b>感冒</b>',
      visitRecord,
      { 医院: '市一医院', 诊断结果: '<b>感冒</b>', 治疗方案: '休息', 备注: '咳嗽' },
      {
        visit_date: today,
        hospital: '市一医院',
        department: '',
        doctor: '',
        diagnosis: '<b>感冒</b>',
        advice: '休息',
        symptoms: '咳嗽',
      },
      {},
    ],
    [
      '血钾',
      checkRecord,
      { 检查项目: '血钾', 检查结果: '5.9', 参考范围: '3.5-5.5', 备注: '复查' },
      { check_date: today, check_type: '血钾', result: '5.9', hospital: '' },
      {},
    ],
    [
      '市一医院',
      prescription,
      { 医院: '市一医院', 药品列表: '阿莫西林 0.5g\n\n布洛芬，维C；', 用法用量: '饭后' },
      {
        prescribe_date: today,
        hospital: '市一医院',
        doctor: '',
        diagnosis: '',
        medicines: ['阿莫西林 0.5g', '布洛芬', '维C'],
      },
      { 药品列表: '阿莫西林 0.5g、布洛芬、维C' },
    ],
    [
      '缬沙坦',
      medication,
      { 药品名称: '缬沙坦', 服用频率: '每日1次', 备注: '早上' },
      {
        medicine_name: '缬沙坦',
        start_date: today,
        end_date: null,
        dosage: '',
        frequency: '每日1次',
        notes: '早上',
        is_current: 1,
      },
      {},
    ],
    [
      '市一医院',
      hospitalization,
      { 医院: '市一医院', 主治医生: '王医生', 诊断: '肺炎', 治疗经过: '输液', 出院医嘱: '复查' },
      {
        admit_date: today,
        discharge_date: null,
        hospital: '市一医院',
        department: '',
        diagnosis: '肺炎',
        summary: '输液；复查',
      },
      { 治疗经过: '输液；复查', 出院医嘱: '' },
    ],
    [
      '体检中心',
      physicalExam,
      { 体检机构: '体检中心', 体检项目: '血常规、肝功能\nB超', 备注: '空腹' },
      { exam_date: today, hospital: '体检中心', summary: '', items: ['血常规', '肝功能', 'B超'] },
      { 体检项目: '血常规、肝功能、B超' },
    ],
  ])('sends the record "%s", lists it and shows it again', async (title, kind, typed, body, changed) => {
    const app = await openList(kind)
    await add(app, kind, typed)
    expect(findText('删除此记录')).toBeUndefined()
    // save taps the button a second time. The single body expected below shows that two quick taps
    // send one add.
    await app.tap('保存')
    await save(app)
    // The exact comparison also proves that device-only fields, such as the reference range, stay
    // out of the body.
    expect(app.sentTo(pathOf(kind, 'add'))).toEqual([body])
    expect(titles()).toEqual([title])

    await edit(app, title)
    await app.see(`编辑${kind.name}`)
    // The texts in changed override the typed ones, for example where a list comes back joined by
    // "、".
    for (const [label, text] of Object.entries({ ...typed, ...changed })) expect(await valueOf(app, label)).toBe(text)
  })

  it('names the first missing field, and refuses an end before the start until it is cleared', async () => {
    const app = await openList(medication, { medicine_name: '头孢', start_date: '2027-01-05', end_date: '2027-01-09' })
    await edit(app, '头孢')
    await app.type('药品名称', '')
    await app.tap('保存')
    await app.until(() => readScreen().includes('请输入药品名称'), 'No toast')

    const chooseEnd = async (button: string) => {
      await app.tap('结束日期')
      await app.tap(button)
    }
    await app.type('药品名称', '头孢')
    // Opening the picker and confirming at once has to keep the date that is already there.
    await chooseEnd('确定')
    await app.see('2027-01-09')
    await chooseEnd('清除日期')
    // Confirming the emptied picker gives a day before the start in 2027, so the next save is
    // refused.
    await chooseEnd('确定')
    await app.tap('保存')
    await app.see('结束日期不能早于开始日期')
    // Leaves time for a request that might still follow the refusal, before the check that no
    // update was sent.
    await app.pass(2000)
    expect(app.sent.filter(({ path }) => path.includes('/update/'))).toEqual([])

    await chooseEnd('清除日期')
    await save(app)
    // The cleared end date is sent as null, not as an empty text.
    expect(onServer(app)).toMatchObject([{ start_date: '2027-01-05', end_date: null }])
  })

  it('fills only untouched fields from a late reply, and saves only after it', async () => {
    const app = await openList(visitRecord, visit)
    // The reply with the record waits until release is called, so the hospital is typed and the
    // save is tapped while the form is still loading.
    const release = app.holdBack(pathOf(visitRecord))
    await app.tap('高血压')
    await app.type('医院', '市二医院')
    await app.tap('保存')
    await app.see('保存中...')
    expect(onServer(app)).toMatchObject([visit])

    release()
    await app.see('保存成功')
    // The typed hospital wins, and the other fields come from the late reply. Had the save not
    // waited for it, they would have been sent empty.
    expect(onServer(app)).toMatchObject([{ ...visit, hospital: '市二医院' }])
  })

  it('saves nothing over a record that it could not load', async () => {
    const app = await openList(visitRecord, visit)
    app.fail(pathOf(visitRecord), 'away')
    await app.tap('高血压')
    await fill(app, { 医院: '市二医院', 诊断结果: '感冒' })
    await app.tap('保存')
    await app.see('记录未能加载，暂时无法保存')

    app.fail(pathOf(visitRecord))
    // Loading again must not discard the two typed fields; the date and the advice are then filled
    // in from the server.
    await app.tap('重新加载')
    await save(app)
    expect(onServer(app)).toMatchObject([{ ...visit, hospital: '市二医院', diagnosis: '感冒' }])
  })

  it('puts recognised text on a new line after what the field holds', async () => {
    const app = await openList(checkRecord, { check_date: today, check_type: '血钾', result: '5.9' })
    await edit(app, '血钾')
    // The app opens the file chooser by clicking an input. The replacement gives that input a PDF
    // and reports the change, as if a person had picked it. It needs a function with its own this
    // to reach the clicked element.
    const picker = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
      Object.defineProperty(this, 'files', { value: [new File(['%PDF-1.4'], '报告.pdf')] })
      this.dispatchEvent(new Event('change'))
    })
    // The prototype is shared by all inputs, so it is restored even if the test fails halfway.
    onTestFinished(() => picker.mockRestore())
    await app.tap('上传单据')
    await app.tap('选择PDF文件')
    await app.tap('核对无误，填入表单')
    await app.see('已填入识别文字，请核对')
    expect(await valueOf(app, '检查结果')).toMatch(/^5\.9\n\S/)
  })

  it('offers no form for a record that is gone', async () => {
    const app = await startApp(`${visitRecord.editPage}?id=404`, { person: newcomer })
    await app.see('这条记录已不存在')
    expect(findControl('保存')).toBeUndefined()
  })

  it('keeps what was typed for its own record when the app is killed, but not when the page is left', async () => {
    const app = await openList(visitRecord, visit)
    await edit(app, '高血压')
    await app.type('备注', '头晕')
    // Together with the restart this stands for a killed app: what was kept for the session is
    // gone, and a draft has to come from storage that lasts.
    sessionStorage.clear()
    await app.restart(visitRecord.listPage)
    await add(app, visitRecord, {})
    // A new record must not pick up the draft that belongs to the existing one.
    expect(await valueOf(app, '备注')).toBe('')
    await app.tap('返回')
    await edit(app, '高血压')
    expect(await valueOf(app, '备注')).toBe('头晕')

    // Leaving by the back button drops the draft, unlike the restart above.
    await app.tap('返回')
    await edit(app, '高血压')
    expect(await valueOf(app, '备注')).toBe('')
  })

  it('stays open for what is typed during a save, and saves it into the same record', async () => {
    const app = await openList(visitRecord)
    await add(app, visitRecord, { 医院: '社区医院', 诊断结果: '感冒' })
    await app.tap('保存')
    await app.see('保存成功')
    await app.type('备注', '咳嗽')
    // After this time the page would have closed by itself if nothing had been typed since the
    // save.
    await app.pass(2000)
    await save(app)
    expect(onServer(app)).toMatchObject([{ diagnosis: '感冒', symptoms: '咳嗽' }])
  })
})

describe("the device's copies", () => {
  it('keep the fields that the server has no place for, also of a record from another device', async () => {
    const app = await openList(checkRecord, { check_date: today, check_type: '血钾', result: '5.9' })
    await edit(app, '血钾')
    await app.type('参考范围', '3.5-5.5')
    await app.tap('是否异常')
    await save(app)
    // Changes the result on the server, as another device might. The next save has to carry 6.1
    // along and still take the range and the switch from the copy.
    Object.assign(onServer(app)[0] ?? {}, { result: '6.1' })

    await edit(app, '血钾')
    await save(app)
    expect(readScreen(findControl('血钾'))).toContain('指标异常')
    expect(await app.stored(`health_record_${app.person.openid}`)).toMatchObject({
      checkRecord: [{ item: '血钾', result: '6.1', reference: '3.5-5.5', isAbnormal: true }],
    })
  })

  it('list a record that the server did not take, until it is saved again', async () => {
    const app = await openList(visitRecord, visit)
    await addUnsentVisit(app)
    // Unsent records that the server doesn't list come before its rows.
    expect(titles()).toEqual(['感冒', '高血压'])
    expect(readScreen(findControl('感冒'))).toContain(unsentMark)

    await edit(app, '感冒')
    await app.type('备注', '咳嗽')
    // The first add got no answer, so addCopy repeats it unchanged and then sends the remark in an
    // update. The server ends up with one new record that has both.
    await save(app)
    expect(onServer(app)).toMatchObject([visit, { diagnosis: '感冒', symptoms: '咳嗽' }])
    expect(titles()).toEqual(['感冒', '高血压'])
    expect(readScreen()).not.toContain(unsentMark)
  })

  it("lay an edit that the server did not take over the server's version", async () => {
    const app = await openList(visitRecord, visit)
    app.fail(pathOf(visitRecord, 'update'), 'error')
    await edit(app, '高血压')
    await app.type('诊断结果', '低血压')
    await save(app, '已保存到本地')
    // There is one entry, not two: the unsent copy has the id of a listed row and is shown in its
    // place.
    expect(titles()).toEqual(['低血压'])
    await app.see(unsentMark)

    app.fail(pathOf(visitRecord, 'update'))
    await edit(app, '低血压')
    await save(app)
    expect(onServer(app)).toMatchObject([{ ...visit, diagnosis: '低血压' }])
  })

  describe('of an add that arrived, while the app was killed before the reply', () => {
    async function loseReply() {
      const app = await openList(visitRecord)
      app.holdBack(pathOf(visitRecord, 'add'))
      await add(app, visitRecord, { 医院: '社区医院', 诊断结果: '感冒' })
      await app.tap('保存')
      await app.until(() => onServer(app).length, 'The add did not arrive')
      // While the list fails, fetchRows has no rows to join the copy to, so the copy still counts
      // as unsent after the restart.
      app.fail(pathOf(visitRecord, 'list'), 'error')
      await app.restart(visitRecord.listPage)
      await app.see(unsentMark)
      // Releases the add path at once, so that later adds are answered again.
      app.holdBack(pathOf(visitRecord, 'add'))()
      app.fail(pathOf(visitRecord, 'list'))
      return app
    }

    it("are listed once, as the server's record", async () => {
      const app = await loseReply()
      // With rows at hand, fetchRows finds the one whose body equals the unanswered add and gives
      // its id to the copy.
      await app.tap('重新加载')
      await app.gone(unsentMark)
      expect(titles()).toEqual(['感冒'])
    })

    it('make no second record when saved again', async () => {
      const app = await loseReply()
      await edit(app, '感冒')
      await app.type('备注', '咳嗽')
      // The repeated add has the same body and key, so the server answers with the first record's
      // id, and the update that follows brings the remark.
      await save(app)
      expect(onServer(app)).toMatchObject([{ diagnosis: '感冒', symptoms: '咳嗽' }])
      expect(titles()).toEqual(['感冒'])
    })

    it('are deleted on the server too', async () => {
      const app = await loseReply()
      await edit(app, '感冒')
      // removeRecord fetches the rows first, to learn the id under which the lost add was stored.
      // Without it, the record would vanish from the device alone.
      await remove(app, '删除成功')
      await app.see('暂无数据')
      expect(onServer(app)).toEqual([])
    })

    it('do not count as sent when another device has deleted the record', async () => {
      const app = await loseReply()
      app.person.medicalRecords = []
      await edit(app, '感冒')
      // The server still answers the repeated add with the deleted record's id, but the update
      // after it fails, so the save counts as local. The copy now has that id, and the next save
      // finds it gone and adds the record under another key.
      await save(app, '已保存到本地')
      await edit(app, '感冒')
      await save(app)
      expect(onServer(app)).toMatchObject([{ diagnosis: '感冒' }])
    })
  })

  it('send a record as a new one when another device has deleted it', async () => {
    const app = await openList(visitRecord)
    await add(app, visitRecord, { 医院: '社区医院', 诊断结果: '感冒' })
    await save(app)
    await edit(app, '感冒')
    // The record disappears after the edit page has loaded it, so the save is what first meets the
    // loss: the update reports it gone and an add follows.
    app.person.medicalRecords = []
    await save(app)
    expect(onServer(app)).toMatchObject([{ diagnosis: '感冒' }])
  })

  it('lose a record only once the server has deleted it', async () => {
    const app = await openList(visitRecord)
    await add(app, visitRecord, { 医院: '社区医院', 诊断结果: '感冒' })
    await save(app)
    const stored = () => app.stored(`health_record_${app.person.openid}`)
    await edit(app, '感冒')
    app.fail(pathOf(visitRecord, 'delete'), 'error')
    await remove(app, '删除失败，请重试')
    expect(await stored()).toMatchObject({ visitRecord: [{ diagnosis: '感冒' }] })

    app.fail(pathOf(visitRecord, 'delete'))
    await remove(app, '删除成功')
    // A save on the page of a deleted record must not bring it back, neither on the server nor on
    // the device.
    await app.tap('保存')
    await app.see('暂无数据')
    expect(onServer(app)).toEqual([])
    expect(await stored()).toMatchObject({ visitRecord: [] })
  })

  it('are deleted without the server if it never had them', async () => {
    const app = await openList(visitRecord)
    await addUnsentVisit(app)
    const calls = app.sent.length
    await edit(app, '感冒')
    await remove(app, '删除成功')
    await app.see('暂无数据')
    // List calls are left out of the check, because removeRecord may fetch the rows to look for an
    // add without an answer.
    expect(app.sent.slice(calls).filter(({ path }) => /visit-record\/(?!list)/.test(path))).toEqual([])
  })

  it('stand in for a list that fails, and otherwise show only if they are unsent', async () => {
    const app = await openList(visitRecord)
    // These copies have no unsent mark, so readCopies derives it from the server id: the first
    // counts as unsent and the second as sent. The numeric id 7 is read as text.
    await app.store(`health_record_${app.person.openid}`, {
      visitRecord: [
        { id: '1700000000001', serverId: null, diagnosis: '感冒' },
        { id: '1700000000000', serverId: 7, diagnosis: '胃炎' },
      ],
    })
    app.fail(pathOf(visitRecord), 'error')
    await app.restart(visitRecord.listPage)
    await app.see('网络异常，请稍后再试')
    expect(titles()).toEqual(['感冒', '胃炎'])
    await edit(app, '胃炎')
    expect(await valueOf(app, '诊断结果')).toBe('胃炎')
    // The server was asked for the record once, and the copy filled the form when that failed.
    expect(app.sentTo(pathOf(visitRecord, '7'))).toHaveLength(1)

    app.fail(pathOf(visitRecord))
    await app.tap('返回')
    await app.see('共1条')
    // The server lists nothing now, so 胃炎, a sent copy without a row, is left out, while the
    // unsent 感冒 stays.
    expect(titles()).toEqual(['感冒'])
  })
})

describe('the list', () => {
  it("narrows to a time window by a stay's start, and reverses its order", async () => {
    const stay = (hospital: string, admit_date: string) => ({ hospital, admit_date, diagnosis: '肺炎' })
    // The window of 30 days includes today: 18 days from 11 to 28 February and 12 in March. The
    // stay that began on 10 February falls outside, although it ends today like the others.
    const stays = [stay('今天', today), stay('29天前', '2026-02-11'), stay('30天前', '2026-02-10')]
    const app = await openList(hospitalization, ...stays.map(body => ({ ...body, discharge_date: today })))
    expect(app.sentTo(pathOf(hospitalization, 'list?page=1&pageSize=100'))).toHaveLength(1)
    await app.see(`2026-02-11 ~ ${today}`)
    await app.tap('住院时间')
    await app.see('已按住院时间排序')
    expect(titles()).toEqual(['30天前', '29天前', '今天'])

    await app.tap('全部')
    await app.tap('近30天')
    await app.see('已筛选：近30天')
    await app.see('共2条')
    // Choosing the window also puts the newest stay first again.
    expect(titles()).toEqual(['今天', '29天前'])
  })

  it('says neither "暂无数据" nor a count when it has failed', async () => {
    const app = await openList(prescription)
    app.fail(pathOf(prescription), 'shape')
    await app.restart(prescription.listPage)
    await app.see('网络异常，请稍后再试')
    // The person has no copies either, so the failed list is empty, and an empty list must not be
    // presented as having no records.
    expect(readScreen()).not.toMatch(/暂无数据|共0条/)
  })
})
