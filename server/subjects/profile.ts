/*
 * Reads and updates the requesting person's own profile. Both update routes go through one
 * function, which copies a fixed list of fields onto the stored profile. Reading adds the contact
 * number, the points and a second name for some fields.
 */
import type { Fields } from '@/lib/json'
import type { UserProfile } from '@/services/account'
import { reply, readBody, requireOwnOpenid, pickFields } from '../http'
import type { Person, Profile } from '../store'
import { defineSubject } from '../subject'
import { pointsOf } from './dailyTasks'

const profileFields = [
  'name',
  'gender',
  'birthday',
  'height',
  'weight',
  'age',
  'waist',
  'avatar',
  'phone',
] as const satisfies (keyof Profile)[]

/** The profile's number is only for contact. The number that signs in changes only with an SMS code. */
export const contactPhoneOf = ({ profile, phone }: Person) => profile.phone || phone

/**
 * Assigns into the existing profile object instead of replacing it, so fields that are not picked
 * keep their values.
 */
const updateProfile = (person: Person, body: Fields) => Object.assign(person.profile, pickFields(body, profileFields))

export default defineSubject('profile', {
  routes(api) {
    api.get('/user/:openid', ctx => {
      const { person } = ctx.var
      requireOwnOpenid(person, ctx.req.param('openid'))
      const { name = '', avatar = '' } = person.profile
      // The spread has to come first: the entries after it override stored values. An empty stored
      // `phone`, for example, gives way to the number that signs in.
      const profile = {
        ...person.profile,
        name,
        nickName: name,
        avatar,
        avatarUrl: avatar,
        phone: contactPhoneOf(person),
        points: pointsOf(person),
      }
      return reply<UserProfile>(ctx, profile)
    })

    api.put('/user/:openid', async ctx => {
      requireOwnOpenid(ctx.var.person, ctx.req.param('openid'))
      updateProfile(ctx.var.person, await readBody(ctx))
      return reply(ctx, null)
    })

    api.post('/user/update-profile', async ctx => {
      const body = await readBody(ctx)
      // Some forms send no openid.
      if (body.openid) requireOwnOpenid(ctx.var.person, body.openid)
      updateProfile(ctx.var.person, body)
      return reply(ctx, null)
    })
  },
})
