import type { Context, Hono, MiddlewareHandler } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { isDayText, toDateText } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import type { ListData, ReplyEnvelope } from '@/services/http'
import type { Person } from './store'

interface Env {
  Variables: { person: Person }
}

export type Api = Hono<Env>
export type ApiContext = Context<Env>
export type Middleware = MiddlewareHandler<Env>

/** Ends a request with a status and a message for the user. Use 401 only for tokens: the app renews and retries. */
export class RequestError extends Error {
  constructor(
    readonly code: ContentfulStatusCode,
    message: string,
  ) {
    super(message)
  }
}

export function reply<T>(ctx: ApiContext, data: T): Response {
  const envelope: ReplyEnvelope<T> = { code: 0, data, message: '' }
  return ctx.json(envelope)
}

/** JSON nested thousands of levels deep can be parsed but not stringified, which would break every later save. */
const isTooDeep = (value: unknown, levelsLeft = 50): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (levelsLeft === 0 || Object.values(value).some(inner => isTooDeep(inner, levelsLeft - 1)))

export async function readBody(ctx: ApiContext): Promise<Fields> {
  const body: unknown = await ctx.req.json().catch(() => undefined)
  if (!isObject(body) || isTooDeep(body)) throw new RequestError(400, '请求内容格式不正确')
  return body
}

export const textOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '')

/** Returns those of the named fields that were sent. Each must be a number or a string. */
export function pickFields<Name extends string>(
  body: Fields,
  names: readonly Name[],
  maxTextLength = 1000,
): { [N in Name]?: string | number } {
  const picked: { [N in Name]?: string | number } = {}
  for (const name of names) {
    const value = body[name]
    if (value === undefined || value === null) continue
    const isValid = typeof value === 'number' || (typeof value === 'string' && value.length <= maxTextLength)
    if (!isValid) throw new RequestError(400, `提交的内容格式不正确：${name}`)
    picked[name] = value
  }
  return picked
}

/** Returns the day of a text such as 2024-05-01 or 2024-05-01 09:05:00. The day must exist. */
export function readDay(value: unknown): string {
  const day = textOf(value).slice(0, 10)
  const isDay = isDayText(day) && toDateText(new Date(`${day}T12:00:00`)) === day
  if (!isDay) throw new RequestError(400, '日期格式不正确')
  return day
}

interface PageSizes {
  min?: number
  max: number
}

/** The rows for the query's `page` and `pageSize`. */
export function pageOf<Row>(ctx: ApiContext, rows: Row[], { min = 1, max }: PageSizes): Row[] {
  const page = Number(ctx.req.query('page'))
  const size = Number(ctx.req.query('pageSize'))
  const isValid = Number.isInteger(page) && page >= 1 && Number.isInteger(size) && size >= min && size <= max
  if (!isValid) throw new RequestError(400, `请查询第1页起的内容，每页${min}到${max}条`)
  return rows.slice((page - 1) * size, page * size)
}

export const replyWithPage = <Row>(ctx: ApiContext, rows: Row[], sizes: PageSizes): Response =>
  reply<ListData<Row>>(ctx, { list: pageOf(ctx, rows, sizes) })

/** The query's `limit`: how many of the newest rows are wanted. */
export function readLimit(ctx: ApiContext): number {
  const limit = Number(ctx.req.query('limit'))
  if (!Number.isInteger(limit) || limit < 1 || limit > 500) throw new RequestError(400, '每次可查询1到500条')
  return limit
}

export function requireOwnOpenid(person: Person, openid: unknown): void {
  if (openid !== person.openid) throw new RequestError(403, '没有权限查看或修改他人的资料')
}

export function requireOwnMember(person: Person, memberId: unknown): void {
  if (memberId && Number(memberId) !== person.id) throw new RequestError(403, '没有权限查看或修改该成员的资料')
}
