/*
 * Serves blood pressure readings for the person and their relatives, which are kept in two places:
 * the person's own are check-ins, the relatives' a list of this subject. `relativeId` decides
 * between them and refuses strangers, and both reading and writing go through it. Rows become
 * readings in `requestedReadings`, newest first, and the routes count, filter and cut that list.
 */
import { pressurePeriods } from '@/health/chronic/diseases'
import { judge } from '@/health/levels'
import { localDateTimeText, toDateText } from '@/lib/dates'
import type { Fields } from '@/lib/json'
import type { HypertensionRecords, HypertensionToday } from '@/services/chronic/hypertension'
import type { BloodPressureRow } from '@/services/healthArchive'
import { pickFields, readBody, readLimit, reply, RequestError, requireOwnOpenid, type ApiContext } from '../../http'
import { sampleTime } from '../../people'
import type { Person, Store } from '../../store'
import { defineSubject } from '../../subject'
import { addCheckin } from '../checkins'
import family from '../family'
import { assessments } from './assessment.content'
import { readingOf, statsOf, summaryOf } from './readings'

declare module '../../store' {
  interface PersonState {
    hypertension: {
      /** What the person has recorded for relatives, newest first. Their own readings are check-ins. */
      pressuresOfRelatives: (BloodPressureRow & { memberId: number })[]
    }
  }
}

/**
 * A map, so that a range such as 'constructor' finds nothing and is refused, where a plain object
 * would find an inherited member.
 */
const daysOfRange = new Map(Object.entries({ '7d': 7, '30d': 30, '90d': 90, '1y': 365 }))

/** The last days of 周敏's father, oldest first. */
const pressuresOfFather = [
  [152, 92],
  [146, 88],
  [138, 86],
  [148, 90],
  [136, 84],
  [144, 88],
]

export default defineSubject('hypertension', {
  initialState: () => ({ pressuresOfRelatives: [] }),
  merge: (from, into) => ({ pressuresOfRelatives: [...into.pressuresOfRelatives, ...from.pressuresOfRelatives] }),

  routes(api, store) {
    api.get('/hypertension/today/:openid', ctx => {
      const readings = requestedReadings(ctx)
      const records = readings.filter(({ measureTime }) => measureTime.startsWith(toDateText(store.now())))
      // The latest reading may be from an earlier day, while the count is of today only. Without
      // readings `latest` is undefined.
      const today: HypertensionToday = { latest: readings[0], count: records.length }
      return reply(ctx, { ...today, records })
    })

    api.get('/hypertension/records/:openid', ctx => {
      const days = daysOfRange.get(ctx.req.query('range') ?? '30d')
      if (!days) throw new RequestError(400, '没有这个时间范围')
      // Today is one of the days: '7d' on May 10 starts on May 4.
      const firstDay = toDateText(sampleTime(store, days - 1))
      // Compared as text, which works because the year comes first. A time on the first day is
      // longer than the bare date and so sorts after it.
      const readings = requestedReadings(ctx).filter(({ measureTime }) => measureTime >= firstDay)
      // Taken before the limit is applied, so the figures cover the whole range and not just the
      // records sent.
      const stats = statsOf(readings)
      const records = readings.slice(0, readLimit(ctx))
      return reply<HypertensionRecords>(ctx, { records, stats, trendSummary: summaryOf(stats) })
    })

    api.post('/hypertension/record', async ctx => {
      const { person } = ctx.var
      const body = await readBody(ctx)
      requireOwnOpenid(person, body.openid)
      const row = readRow(body)
      // A foreign member id throws while the arguments are evaluated, before anything is stored.
      addPressure(store, person, relativeId(person, body.memberId), row)
      return reply(ctx, { assessment: judge(assessments, row) })
    })
  },

  samples: {
    after: [family],
    zhouMin(person, store) {
      // Needs the relatives to exist, hence `after`. Without them the id would be undefined and
      // the readings would be stored as the person's own.
      const father = relativeId(person, person.relatives[0]?.id)
      pressuresOfFather.forEach(([systolic, diastolic], at) => {
        // The first pair lies 6 days back and the last one 1 day, so today starts without a
        // reading. Adding the oldest first leaves the newest in front.
        const time = sampleTime(store, pressuresOfFather.length - at, '07:10')
        addPressure(store, person, father, { systolic, diastolic, heart_rate: 72, period: '晨起' }, time)
      })
    },
  },
})

/** Undefined for the person themselves. */
function relativeId(person: Person, memberId: unknown): number | undefined {
  // The id arrives as text in a query and may be a number in a body. Text that is no number
  // becomes NaN, equals no id and ends in the 403.
  const id = Number(memberId)
  // An empty or missing id means the person, as does their own id.
  if (!memberId || id === person.id) return undefined
  if (person.relatives.some(relative => relative.id === id)) return id
  throw new RequestError(403, '没有权限查看或修改该成员的资料')
}

/** Newest first. */
function requestedReadings(ctx: ApiContext) {
  const { person } = ctx.var
  requireOwnOpenid(person, ctx.req.param('openid'))
  const relative = relativeId(person, ctx.req.query('memberId'))
  const rows = relative
    ? person.pressuresOfRelatives.filter(({ memberId }) => memberId === relative)
    : person.vitals.bloodPressure
  return (rows ?? []).map(readingOf)
}

function readRow({ systolic, diastolic, ...body }: Fields) {
  // Equal values are refused too, as the systolic one has to be the higher.
  const isValid = typeof systolic === 'number' && typeof diastolic === 'number' && diastolic > 0 && systolic > diastolic
  if (!isValid) throw new RequestError(400, '请输入有效血压值')
  const { heartRate, note } = pickFields(body, ['heartRate', 'note'])
  // The app sends a code and the row stores its word: 'morning' becomes '晨起'. An unknown code
  // leaves the period undefined and doesn't refuse the reading.
  const period = pressurePeriods.find(({ code }) => code === body.period)?.word
  return { systolic, diastolic, heart_rate: heartRate, notes: note, period }
}

function addPressure(store: Store, person: Person, memberId: number | undefined, row: Fields, now = store.now()): void {
  if (!memberId) return addCheckin(store, person, 'blood-pressure', row, now)
  const time = localDateTimeText(now)
  // The row is spread first, so its fields can't replace the id, the member or the times set here.
  person.pressuresOfRelatives.unshift({ ...row, id: store.newId(), memberId, measure_time: time, created_at: time })
}
