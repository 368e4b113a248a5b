/*
 * Signs people in by SMS code, renews access tokens and binds phone numbers. The middleware finds
 * the person behind the access token and stores it in the context for the routes outside /auth.
 * The routes here find their person themselves: by refresh token, by phone number or, for binding,
 * by access token.
 */
import type { Fields } from '@/lib/json'
import type { SignInData, TokenData } from '@/services/account'
import { takesSms } from '@/utils/phone'
import { createPerson, mergePeople, personByPhone, signIn } from '../accounts'
import { reply, readBody, RequestError, textOf, type Api, type ApiContext, type Middleware } from '../http'
import type { Person, Store } from '../store'
import type { SmsCodes } from './smsCodes'
import { personByToken, issueToken } from './tokens'

/** These requests need no token, except for binding a number, which checks it itself. */
export const isAuthRequest = (ctx: ApiContext): boolean => /^\/api\/auth(\/|$)/.test(ctx.req.path)

export const requireToken =
  (store: Store): Middleware =>
  async (ctx, next) => {
    // Handlers under /auth must not read the person from the context, as it isn't set for them.
    if (!isAuthRequest(ctx)) ctx.set('person', signedInPerson(store, ctx))
    await next()
  }

function signedInPerson(store: Store, ctx: ApiContext): Person {
  const token = ctx.req.header('Authorization')?.replace(/^Bearer /, '')
  const person = token && personByToken(store, token, 'access')
  // A token that is unknown or expired gets another message than a missing one; both give 401.
  if (!person) throw new RequestError(401, token ? '登录已过期，请重新登录' : '请先登录')
  return person
}

function readPhone(body: Fields): string {
  const phone = textOf(body.phone)
  if (!takesSms(phone)) throw new RequestError(400, '请输入正确的11位手机号')
  return phone
}

export function authRoutes(api: Api, store: Store, codes: SmsCodes): void {
  api.post('/auth', async ctx => {
    const body = await readBody(ctx)
    const person = personByToken(store, textOf(body.refreshToken), 'refresh')
    // The refresh token must belong to the openid in the body. It isn't replaced, so it serves
    // until its own end.
    if (!person || person.openid !== body.openid) throw new RequestError(401, '登录已过期，请重新登录')
    return reply<TokenData>(ctx, { token: issueToken(store, person, 'access') })
  })

  api.post('/auth/sms-code', async ctx => {
    const body = await readBody(ctx)
    // Whatever isn't "bind" counts as a login, including a missing purpose.
    codes.send(readPhone(body), body.purpose === 'bind' ? 'bind' : 'login')
    return reply(ctx, null)
  })

  api.post('/auth/app-sms-login', async ctx => {
    const body = await readBody(ctx)
    const phone = readPhone(body)
    // Throws on a wrong code, so it has to come before an account is looked up or created for the
    // number.
    codes.verify(phone, 'login', textOf(body.code))
    return reply<SignInData>(ctx, signIn(store, personByPhone(store, phone) ?? createPerson(store, phone)))
  })

  api.post('/auth/bind-phone', async ctx => {
    const person = signedInPerson(store, ctx)
    const body = await readBody(ctx)
    const phone = readPhone(body)
    codes.verify(phone, 'bind', textOf(body.code))
    const owner = personByPhone(store, phone)
    // When the number is already this person's own, there is nothing to join and the code below
    // just sets it again.
    if (owner && owner !== person) {
      mergePeople(store, person, owner)
      // The owner of the number remains after the merge, so the new tokens are issued for the
      // owner, not for the caller.
      return reply<SignInData>(ctx, signIn(store, owner, true))
    }
    person.phone = phone
    return reply<SignInData>(ctx, signIn(store, person))
  })

  api.post('/auth/wx-bind-phone', () => {
    throw new RequestError(400, '暂不支持一键绑定，请使用短信验证码')
  })
}
