/*
 * Serves a person's body scale: turns a raw frame into body data, keeps the list of bound scales,
 * and stores, pages and deletes weighings. Input goes through the readers further down, which
 * refuse bad values before a handler changes the person. Weighings stay on the person, newest
 * first; `/scale/latest` and the paging depend on that order, so a new one goes to the front and a
 * merge sorts again.
 */
import type { BoundScale, ScaleBodyData, ScaleRow } from '@/services/scale'
import { localDateTimeText } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import { bodyDataOf, weightInFrame, type Body } from './bodyData'
import { deleteCheckin } from './checkins'
import { answer, answerPage, readBody, Refusal, refuseOtherMembers, takeFields, textOf, type Api } from './reply'
import type { BodyData, Person, Store, Weighing } from './store'

export function scaleRoutes(api: Api, store: Store): void {
  api.post('/scale/body-data', async call => answer<ScaleBodyData>(call, bodyDataOf(readFrame(await readBody(call)))))

  api.post('/scale/bind', async call => {
    const { person } = call.var
    const { mac, deviceName } = await readBody(call)
    // Hex letters must be capitals: A4:C1:38:00:0F:2B passes, a4:c1:38:00:0f:2b doesn't.
    // `otherScales` compares addresses as exact text, so a single spelling keeps a scale from
    // being listed twice.
    if (!/^([\dA-F]{2}:){5}[\dA-F]{2}$/.test(textOf(mac))) throw new Refusal(400, '设备地址格式不正确')
    const scale = {
      mac: textOf(mac),
      deviceName: textOf(deviceName).slice(0, 50) || '智能体脂秤',
      bindTime: localDateTimeText(store.now()),
    }
    // Binding a known scale again moves it to the front with its new name and time, as its old
    // entry is filtered out.
    person.scales = [scale, ...otherScales(person, scale.mac)]
    return answer(call, null)
  })

  // The phone may know a scale whose binding never arrived, so unbinding an unknown one is fine.
  api.post('/scale/unbind', async call => {
    const { mac } = await readBody(call)
    call.var.person.scales = otherScales(call.var.person, textOf(mac))
    return answer(call, null)
  })

  api.get('/scale/list', call => answer<BoundScale[]>(call, call.var.person.scales ?? []))

  api.post('/scale/record', async call => {
    const { person } = call.var
    const body = await readBody(call)
    refuseOtherMembers(person, body.memberId)
    // Runs for a typed weight too, so one outside 1 to 500 is refused whatever the source.
    const weighing = readWeighing(store, body)
    // A typed weight is a check-in with a day of its own; the scale has not measured it.
    if (body.source !== 'manual') person.weighings = [weighing, ...(person.weighings ?? [])]
    return answer(call, null)
  })

  api.get('/scale/history', call =>
    answerPage<ScaleRow>(call, call.var.person.weighings ?? [], { least: 10, most: 200 }),
  )

  api.get('/scale/latest', call => answer<ScaleRow | null>(call, call.var.person.weighings?.[0] ?? null))

  api.delete('/scale/record/:id', call => {
    deleteWeighing(call.var.person, call.req.param('id'))
    return answer(call, null)
  })
}

const otherScales = ({ scales = [] }: Person, mac: string) => scales.filter(scale => scale.mac !== mac)

/**
 * NaN fails the comparisons and a text such as '70' fails the type test.
 */
const isWithin = (least: number, value: unknown, most: number): value is number =>
  typeof value === 'number' && value >= least && value <= most

function readFrame({ hexString, age, height, sex }: Fields): Body {
  const weight = weightInFrame(textOf(hexString))
  if (!weight) throw new Refusal(400, '没有读到体重数据，请重新测量')
  if (!isWithin(1, age, 149) || !isWithin(50, height, 250) || (sex !== 0 && sex !== 1)) {
    throw new Refusal(400, '请先完善年龄、身高和性别')
  }
  return { weight, age, height, sex }
}

function readWeighing(store: Store, body: Fields): Weighing {
  const { weight, bodyData } = body
  if (!isWithin(1, weight, 500)) throw new Refusal(400, '体重数据不正确')
  // The id and the time come from the server, whatever the body says about them.
  return {
    ...takeFields(body, ['bmi']),
    id: store.newId(),
    weight,
    mac: textOf(body.mac) || null,
    bodyData: isObject(bodyData) ? (takeFields(bodyData, Object.keys(bodyData)) as BodyData) : null,
    measureTime: localDateTimeText(store.now()),
  }
}

/** The app sends a weighing as a check-in too. Both go, so that neither brings the other back. */
function deleteWeighing(person: Person, id: string): void {
  const { weighings = [], vitals } = person
  const weighing = weighings.find(known => String(known.id) === id)
  if (!weighing) throw new Refusal(404, '这条称重记录不存在，可能已被删除')
  person.weighings = weighings.filter(known => known !== weighing)
  // '2024-05-10 09:05:00' gives the day 2024-05-10. A check-in of that day with '62.50' matches a
  // weighing of 62.5, while 62.52 is too far off.
  const day = weighing.measureTime.slice(0, 10)
  const checkin = vitals.weight?.find(
    row => row.measure_time?.startsWith(day) && Math.abs(Number(row.weight) - weighing.weight) < 0.01,
  )
  if (checkin) deleteCheckin(person, 'weight', String(checkin.id))
}

/** Gives a person the scales and weighings of another account of theirs. */
export function moveWeighings(from: Person, into: Person): void {
  const own = into.scales ?? []
  // For a scale bound in both accounts, the entry of `into` stays.
  const others = (from.scales ?? []).filter(({ mac }) => !own.some(scale => scale.mac === mac))
  into.scales = [...own, ...others]
  // Texts that begin with the year sort by time, so comparing b with a puts the newest first.
  into.weighings = [...(into.weighings ?? []), ...(from.weighings ?? [])].sort((a, b) =>
    b.measureTime.localeCompare(a.measureTime),
  )
}
