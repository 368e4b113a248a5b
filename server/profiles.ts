/*
 * Reads and saves a person's profile and the basic info of their health record. Each route checks
 * that the request is about the signed-in person, then changes or returns the objects held in that
 * person. Bodies pass through a list of allowed field names first.
 */
import type { UserProfile } from '@/services/account'
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import type { Fields } from '@/lib/json'
import { pointsOf } from './dailyTasks'
import { answer, readBody, refuseOtherMembers, refuseOthers, takeFields, type Api } from './reply'
import type { Person, Profile } from './store'

/**
 * Only these names are taken from a body, so an `openid` sent along isn't saved. `satisfies`
 * rejects a name that `Profile` lacks.
 */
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

const basicInfoFields = [
  'blood_type',
  'smoking',
  'drinking',
  'marital_status',
  'occupation',
  'education',
  'exercise_habit',
  'diet_habit',
  'sleep_hours',
  'birthday_type',
] as const satisfies (keyof ArchiveBasicInfo)[]

/** Where to call a person. It is no sign-in: that number changes only with an SMS code. */
export const phoneOf = ({ profile, phone }: Person) => profile.phone || phone

/**
 * Changes the profile in place. Fields that `takeFields` leaves out keep their values.
 */
const updateProfile = (person: Person, body: Fields) => Object.assign(person.profile, takeFields(body, profileFields))

export function profileRoutes(api: Api): void {
  api.get('/user/:openid', call => {
    const { person } = call.var
    refuseOthers(person, call.req.param('openid'))
    const { name = '', avatar = '' } = person.profile
    // The spread comes first, so that the empty defaults and the fallback phone number replace
    // what is missing.
    const profile = {
      ...person.profile,
      name,
      nickName: name,
      avatar,
      avatarUrl: avatar,
      phone: phoneOf(person),
      points: pointsOf(person),
    }
    return answer<UserProfile>(call, profile)
  })

  api.put('/user/:openid', async call => {
    refuseOthers(call.var.person, call.req.param('openid'))
    updateProfile(call.var.person, await readBody(call))
    return answer(call, null)
  })

  api.post('/user/update-profile', async call => {
    const body = await readBody(call)
    // Some forms send their fields alone.
    if (body.openid) refuseOthers(call.var.person, body.openid)
    updateProfile(call.var.person, body)
    return answer(call, null)
  })

  api.get('/health-record/basic-info', call => {
    refuseOtherMembers(call.var.person, call.req.query('memberId'))
    return answer<ArchiveBasicInfo>(call, call.var.person.basicInfo)
  })

  api.post('/health-record/basic-info/save', async call => {
    const body = await readBody(call)
    const { basicInfo } = call.var.person
    // If `takeFields` throws, nothing is changed, as the nulls are set only afterwards.
    Object.assign(basicInfo, takeFields(body, basicInfoFields))
    // Something that was taken back comes as null.
    for (const field of basicInfoFields) if (body[field] === null) basicInfo[field] = null
    return answer(call, null)
  })
}
