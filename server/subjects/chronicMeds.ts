/*
 * Keeps each person's medicines for chronic diseases and serves them by category. The three routes
 * go through `requestedMeds`, which checks the openid and the category before anything is read or
 * changed. Adding is idempotent by client id within a category, and removing only marks the row,
 * so the stored list holds more than the list route returns.
 */
import { chronicCategories, type ChronicCategory } from '@/health/chronic/diseases'
import type { Fields } from '@/lib/json'
import type { ChronicMedRow } from '@/services/chronic/medsApi'
import type { ListData } from '@/services/http'
import { pickFields, readBody, reply, RequestError, requireOwnOpenid, textOf } from '../http'
import { sampleTime } from '../people'
import type { Person, Store } from '../store'
import { defineSubject } from '../subject'

interface Med extends ChronicMedRow {
  id: number
  category: ChronicCategory
  /** A removed medicine is kept, so that a device that repeats its add doesn't bring it back. */
  removed?: true
}

declare module '../store' {
  interface PersonState {
    /** Newest first. */
    chronicMeds: { chronicMeds: Med[] }
  }
}

/** The person's medicines of the requested category, removed ones included. */
function requestedMeds(person: Person, request: Fields) {
  requireOwnOpenid(person, request.openid)
  const category = chronicCategories.find(known => known === request.category)
  if (!category) throw new RequestError(400, '病种不正确')
  // The filter makes a new array of the same objects. Marking a medicine in it changes the
  // person's data, but a new one has to go into `person.chronicMeds` itself.
  return { category, meds: person.chronicMeds.filter(med => med.category === category) }
}

/**
 * Checks the shape only: one or two digits, a colon and two digits, so '8:00' passes as well as
 * '08:00'.
 */
const isTimeOfDay = (time: unknown): time is string => typeof time === 'string' && /^\d{1,2}:\d{2}$/.test(time)

function readMed(body: Fields) {
  const fields = pickFields(body, ['clientId', 'name', 'dosage'])
  const clientId = String(fields.clientId ?? '')
  const name = textOf(fields.name)
  // Times are optional. A missing or null value becomes an empty list, while a lone string such as
  // '08:00' is refused below for not being an array.
  const times = body.times ?? []
  if (!name) throw new RequestError(400, '请输入药品名称')
  if (!clientId || !Array.isArray(times) || !times.every(isTimeOfDay)) throw new RequestError(400, '药品信息格式不正确')
  return { clientId, name, dosage: textOf(fields.dosage), times }
}

type Sample = [category: ChronicCategory, name: string, dosage: string, ...times: string[]]

const withSamples = (samples: Sample[]) => (person: Person, store: Store) => {
  for (const [category, name, dosage, ...times] of samples) {
    const id = store.newId()
    const added = sampleTime(store, 90, '09:00')
    // The samples share one time of day, so the id is added to give each its own client id.
    const clientId = String(added.getTime() + id)
    // Each sample goes to the front, so the last one in the list above is shown first.
    person.chronicMeds.unshift({ id, category, clientId, name, dosage, times, createdAt: added.toISOString() })
  }
}

export default defineSubject('chronicMeds', {
  initialState: () => ({ chronicMeds: [] }),
  // Ids come from one store for both people, so sorting by them, highest first, interleaves the
  // two lists instead of putting one after the other.
  merge: (from, into) => ({ chronicMeds: [...into.chronicMeds, ...from.chronicMeds].sort((a, b) => b.id - a.id) }),

  routes(api, store) {
    api.get('/chronic/meds', ctx => {
      const { meds } = requestedMeds(ctx.var.person, ctx.req.query())
      return reply<ListData<ChronicMedRow>>(ctx, { list: meds.filter(med => !med.removed) })
    })

    api.post('/chronic/meds/add', async ctx => {
      const body = await readBody(ctx)
      const { category, meds } = requestedMeds(ctx.var.person, body)
      const fields = readMed(body)
      // Searches removed medicines too. A device that repeats an add after a removal gets the old
      // id back, and the medicine stays removed.
      const known = meds.find(med => med.clientId === fields.clientId)
      const id = known?.id ?? store.newId()
      if (!known) ctx.var.person.chronicMeds.unshift({ id, category, ...fields, createdAt: store.now().toISOString() })
      return reply(ctx, { id })
    })

    api.post('/chronic/meds/remove', async ctx => {
      const body = await readBody(ctx)
      const { meds } = requestedMeds(ctx.var.person, body)
      const id = String(pickFields(body, ['id']).id)
      // The app may know a medicine by either id. The server id is tried on the whole list first,
      // so it wins if the same text is also another medicine's client id.
      const found = meds.find(med => String(med.id) === id) ?? meds.find(med => med.clientId === id)
      // An unknown id is no error, and a second remove just sets the mark again, so the request
      // can be repeated.
      if (found) found.removed = true
      return reply(ctx, null)
    })
  },

  samples: {
    zhouMin: withSamples([
      ['hypertension', '缬沙坦胶囊', '80mg/粒'],
      ['hypertension', '硝苯地平缓释片', '10mg/片', '08:00', '20:00'],
      ['hyperlipidemia', '阿托伐他汀钙片', '20mg/片', '21:00'],
    ]),
    chenHao: withSamples([
      ['hypertension', '厄贝沙坦氢氯噻嗪片（复方制剂，每盒28片装）', '150mg/12.5mg，每次1片，早餐后温水送服', '07:30'],
      ['diabetes', '西格列汀二甲双胍片（Ⅱ）Sitagliptin/Metformin', '50mg/850mg', '07:00', '12:00', '18:30', '22:00'],
    ]),
  },
})
