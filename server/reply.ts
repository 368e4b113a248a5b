import type { Context, Hono, MiddlewareHandler } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import type { ListData } from '@/services/checkins'
import type { ReplyEnvelope } from '@/services/http'
import { isDayText, toDateText } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import type { Person } from './store'

interface Env {
  Variables: { person: Person }
}

export type Api = Hono<Env>
export type Call = Context<Env>
export type Middleware = MiddlewareHandler<Env>

/** Ends a request with a code and a text for the person. 401 is for the token alone: the app renews it and asks again. */
export class Refusal extends Error {
  constructor(
    readonly code: ContentfulStatusCode,
    message: string,
  ) {
    super(message)
  }
}

export function answer<T>(call: Call, data: T): Response {
  const reply: ReplyEnvelope<T> = { code: 0, data, message: '' }
  return call.json(reply)
}

/** Values nested thousands of levels deep can be read, but not written again: nobody's data would be saved any more. */
const isTooDeep = (value: unknown, levelsLeft = 50): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (levelsLeft === 0 || Object.values(value).some(inner => isTooDeep(inner, levelsLeft - 1)))

export async function readBody(call: Call): Promise<Fields> {
  const body: unknown = await call.req.json().catch(() => undefined)
  if (!isObject(body) || isTooDeep(body)) throw new Refusal(400, '请求内容格式不正确')
  return body
}

export const textOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '')

const longestText = 1000

/** Those of the named fields that were sent; each must be a number or a text. */
export function takeFields<Name extends string>(
  body: Fields,
  names: readonly Name[],
): { [N in Name]?: string | number } {
  const taken: { [N in Name]?: string | number } = {}
  for (const name of names) {
    const value = body[name]
    if (value === undefined || value === null) continue
    const fits = typeof value === 'number' || (typeof value === 'string' && value.length <= longestText)
    if (!fits) throw new Refusal(400, `提交的内容格式不正确：${name}`)
    taken[name] = value
  }
  return taken
}

/** The day in a text such as 2024-05-01 or 2024-05-01 09:05:00; it must be one that the calendar has. */
export function readDay(value: unknown): string {
  const day = textOf(value).slice(0, 10)
  const isDay = isDayText(day) && toDateText(new Date(`${day}T12:00:00`)) === day
  if (!isDay) throw new Refusal(400, '日期格式不正确')
  return day
}

/** The page of a list that `page` and `pageSize` ask for. */
export function answerPage<Row>(
  call: Call,
  rows: Row[],
  { least = 1, most }: { least?: number; most: number },
): Response {
  const page = Number(call.req.query('page'))
  const size = Number(call.req.query('pageSize'))
  const isValid = Number.isInteger(page) && page >= 1 && Number.isInteger(size) && size >= least && size <= most
  if (!isValid) throw new Refusal(400, `请查询第1页起的内容，每页${least}到${most}条`)
  return answer<ListData<Row>>(call, { list: rows.slice((page - 1) * size, page * size) })
}

/** People may only name themselves. */
export function refuseOthers(person: Person, openid: unknown): void {
  if (openid !== person.openid) throw new Refusal(403, '没有权限查看或修改他人的资料')
}

export function refuseOtherMembers(person: Person, memberId: unknown): void {
  if (memberId && Number(memberId) !== person.id) throw new Refusal(403, '没有权限查看或修改该成员的资料')
}
