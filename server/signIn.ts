/*
 * Guards the API with access tokens and serves the calls that hand them out: renewing a token,
 * signing in by phone and binding a number. `requireToken` puts the token's holder into the
 * request for later handlers but skips the paths under /api/auth, so binding looks its person up
 * itself. A text code is used up before the phone's account is looked up, created or merged.
 */
import type { SignInData, TokenData } from '@/services/account'
import type { Fields } from '@/lib/json'
import { takesSms } from '@/utils/phone'
import { createPerson, mergePeople, personByPhone, signIn } from './accounts'
import { answer, readBody, Refusal, textOf, type Api, type Call, type Middleware } from './reply'
import type { SmsCodes } from './smsCodes'
import type { Person, Store } from './store'
import { holderOf, issueToken } from './tokens'

/** Signing in needs no token; binding a number looks at it by itself. */
export const isSignInCall = (call: Call): boolean => /^\/api\/auth(\/|$)/.test(call.req.path)

export const requireToken =
  (store: Store): Middleware =>
  async (call, next) => {
    if (!isSignInCall(call)) call.set('person', signedInPerson(store, call))
    await next()
  }

function signedInPerson(store: Store, call: Call): Person {
  const token = call.req.header('Authorization')?.replace(/^Bearer /, '')
  const person = token && holderOf(store, token, 'access')
  // Without a token the person is asked to sign in; a token that has no holder is reported as an
  // expired sign-in.
  if (!person) throw new Refusal(401, token ? '登录已过期，请重新登录' : '请先登录')
  return person
}

function readPhone(body: Fields): string {
  const phone = textOf(body.phone)
  if (!takesSms(phone)) throw new Refusal(400, '请输入正确的11位手机号')
  return phone
}

export function signInRoutes(api: Api, store: Store, codes: SmsCodes): void {
  api.post('/auth', async call => {
    const body = await readBody(call)
    const person = holderOf(store, textOf(body.refreshToken), 'refresh')
    // The refresh token must belong to the openid that is sent with it. The reply brings a new
    // access token but no new refresh token.
    if (!person || person.openid !== body.openid) throw new Refusal(401, '登录已过期，请重新登录')
    return answer<TokenData>(call, { token: issueToken(store, person, 'access') })
  })

  api.post('/auth/sms-code', async call => {
    const body = await readBody(call)
    codes.send(readPhone(body), body.purpose === 'bind' ? 'bind' : 'login')
    return answer(call, null)
  })

  api.post('/auth/app-sms-login', async call => {
    const body = await readBody(call)
    const phone = readPhone(body)
    codes.use(phone, 'login', textOf(body.code))
    return answer<SignInData>(call, signIn(store, personByPhone(store, phone) ?? createPerson(store, phone)))
  })

  api.post('/auth/bind-phone', async call => {
    const person = signedInPerson(store, call)
    const body = await readBody(call)
    const phone = readPhone(body)
    codes.use(phone, 'bind', textOf(body.code))
    const owner = personByPhone(store, phone)
    // If the number belongs to another account, the current one is merged into it and the reply
    // signs the app in as that owner. A free number, or the person's own, is simply set.
    if (owner && owner !== person) {
      mergePeople(store, person, owner)
      return answer<SignInData>(call, signIn(store, owner, true))
    }
    person.phone = phone
    return answer<SignInData>(call, signIn(store, person))
  })

  api.post('/auth/wx-bind-phone', () => {
    throw new Refusal(400, '暂不支持一键绑定，请使用短信验证码')
  })
}
