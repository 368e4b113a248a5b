/*
 * Turns the data frames of a body scale into body composition, and keeps each person's bound
 * scales and weighings. Analysing a frame stores nothing; a weighing is kept only when it is
 * posted to the record route. The list of weighings must stay newest first, because the latest one
 * is read from its front. Deleting a weighing also reaches into the check-ins, and the sample
 * weighings are made from them, so the samples need the check-ins to be there first.
 */
import { localDateTimeText } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import type { WeightRow } from '@/services/healthArchive'
import type { BoundScale, ScaleBodyData, ScaleRow } from '@/services/scale'
import { reply, replyWithPage, readBody, RequestError, requireOwnMember, pickFields, textOf } from '../../http'
import { sampleTime } from '../../people'
import type { Person, Store } from '../../store'
import { defineSubject } from '../../subject'
import checkins, { deleteCheckin } from '../checkins'
import { bodyDataOf, weightInFrame, type Body, type BodyData } from './bodyData'

/**
 * Stored rows need an id and a time: deletion finds a row by the one, and merging sorts by the
 * other.
 */
interface Weighing extends ScaleRow {
  id: number
  measureTime: string
  bodyData: BodyData | null
}

declare module '../../store' {
  interface PersonState {
    scale: {
      scales: BoundScale[]
      /** Newest first. */
      weighings: Weighing[]
    }
  }
}

export default defineSubject('scale', {
  initialState: () => ({ scales: [], weighings: [] }),
  // A scale that both people bound appears once, with the name and bind time from `into`. The
  // times are text from year down to second, so comparing them as text gives their order in time.
  merge: (from, into) => ({
    scales: [...into.scales, ...from.scales.filter(({ mac }) => !into.scales.some(own => own.mac === mac))],
    weighings: [...into.weighings, ...from.weighings].sort((a, b) => b.measureTime.localeCompare(a.measureTime)),
  }),

  routes(api, store) {
    api.post('/scale/body-data', async ctx => reply<ScaleBodyData>(ctx, bodyDataOf(readFrame(await readBody(ctx)))))

    api.post('/scale/bind', async ctx => {
      const { person } = ctx.var
      const { mac, deviceName } = await readBody(ctx)
      // Takes only uppercase digits with colons, such as `AA:BB:CC:DD:EE:FF`. One address thus has
      // one spelling, and `otherScales` can compare exactly.
      if (!/^([\dA-F]{2}:){5}[\dA-F]{2}$/.test(textOf(mac))) throw new RequestError(400, '设备地址格式不正确')
      const scale = {
        mac: textOf(mac),
        deviceName: textOf(deviceName).slice(0, 50) || '智能体脂秤',
        bindTime: localDateTimeText(store.now()),
      }
      // Binding a known scale again moves it to the front with its new name and time, instead of
      // listing it twice.
      person.scales = [scale, ...otherScales(person, scale.mac)]
      return reply(ctx, null)
    })

    // The request that bound a scale may never have arrived, so unbinding an unknown scale is no error.
    api.post('/scale/unbind', async ctx => {
      const { mac } = await readBody(ctx)
      ctx.var.person.scales = otherScales(ctx.var.person, textOf(mac))
      return reply(ctx, null)
    })

    api.get('/scale/list', ctx => reply<BoundScale[]>(ctx, ctx.var.person.scales))

    api.post('/scale/record', async ctx => {
      const { person } = ctx.var
      const body = await readBody(ctx)
      requireOwnMember(person, body.memberId)
      // Read before the source is looked at, so a typed weight out of range gets a 400 too.
      const weighing = readWeighing(store, body)
      // A typed weight is stored only as a check-in, which has its own date.
      if (body.source !== 'manual') person.weighings = [weighing, ...person.weighings]
      return reply(ctx, null)
    })

    api.get('/scale/history', ctx => replyWithPage<ScaleRow>(ctx, ctx.var.person.weighings, { min: 10, max: 200 }))

    api.get('/scale/latest', ctx => reply<ScaleRow | null>(ctx, ctx.var.person.weighings[0] ?? null))

    api.delete('/scale/record/:id', ctx => {
      deleteWeighing(ctx.var.person, ctx.req.param('id'))
      return reply(ctx, null)
    })
  },

  samples: { after: [checkins], zhouMin: addSampleScale },
})

const otherScales = ({ scales }: Person, mac: string) => scales.filter(scale => scale.mac !== mac)

/**
 * A numeric string such as "63" fails the type check, and NaN fails both comparisons.
 */
const isWithin = (min: number, value: unknown, max: number): value is number =>
  typeof value === 'number' && value >= min && value <= max

/**
 * The range checks also protect the calculation, which divides by the square of the height.
 */
function readFrame({ hexString, age, height, sex }: Fields): Body {
  const weight = weightInFrame(textOf(hexString))
  if (!weight) throw new RequestError(400, '没有读到体重数据，请重新测量')
  if (!isWithin(1, age, 149) || !isWithin(50, height, 250) || (sex !== 0 && sex !== 1)) {
    throw new RequestError(400, '请先完善年龄、身高和性别')
  }
  return { weight, age, height, sex }
}

function readWeighing(store: Store, body: Fields): Weighing {
  const { weight, bodyData } = body
  if (!isWithin(1, weight, 500)) throw new RequestError(400, '体重数据不正确')
  // The time comes from the server's clock, not from the request. That is why the caller can put
  // the new row in front and keep the list in order.
  return {
    ...pickFields(body, ['bmi']),
    id: store.newId(),
    weight,
    mac: textOf(body.mac) || null,
    bodyData: isObject(bodyData) ? (pickFields(bodyData, Object.keys(bodyData)) as BodyData) : null,
    measureTime: localDateTimeText(store.now()),
  }
}

/** The app sends a weighing as a check-in too. Both are deleted, or the next sync would restore the weight. */
function deleteWeighing(person: Person, id: string): void {
  const { weighings, vitals } = person
  const weighing = weighings.find(known => String(known.id) === id)
  if (!weighing) throw new RequestError(404, '这条称重记录不存在，可能已被删除')
  person.weighings = weighings.filter(known => known !== weighing)
  const day = weighing.measureTime.slice(0, 10)
  // A check-in holds no reference to its weighing, so it is recognised by the same day and the
  // same weight, give or take less than 0.01 kg.
  const equal = (vitals.weight ?? []).filter(
    row => row.measure_time?.startsWith(day) && Math.abs(Number(row.weight) - weighing.weight) < 0.01,
  )
  const distance = ({ created_at }: WeightRow) =>
    Math.abs(Date.parse(created_at ?? '') - Date.parse(weighing.measureTime))
  // If several check-ins match, the one created closest in time goes: for a weighing at 09:05, one
  // from 09:05 rather than 08:00. Without a match only the weighing is deleted.
  const [checkin] = equal.sort((one, other) => distance(one) - distance(other))
  if (checkin) deleteCheckin(person, 'weight', String(checkin.id))
}

/** Her last weight check-ins came from a scale that also measures the body composition. */
function addSampleScale(person: Person, store: Store): void {
  const mac = 'C8:B2:1E:5A:07:3D'
  person.scales = [{ mac, deviceName: '智能体脂秤', bindTime: localDateTimeText(sampleTime(store, 60, '07:00')) }]
  // Keeps the order of the check-ins and takes over their creation time, so `deleteWeighing` finds
  // a distance of 0 between a sample weighing and its check-in. Height, age and sex are fixed
  // here, not read from the profile.
  person.weighings = (person.vitals.weight ?? []).slice(0, 20).map(row => ({
    id: store.newId(),
    weight: Number(row.weight),
    bmi: row.bmi,
    measureTime: row.created_at ?? '',
    mac,
    bodyData: bodyDataOf({ weight: Number(row.weight), height: 160, age: 54, sex: 0 }),
  }))
}
