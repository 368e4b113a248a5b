/*
 * Reads and saves a person's basic facts, such as blood type and habits, as one flat object. The
 * list of field names limits what a request can change, and a save touches just the fields that
 * were sent.
 */
import type { ArchiveBasicInfo } from '@/services/healthArchive'
import { pickFields, readBody, reply, requireOwnMember } from '../http'
import { defineSubject } from '../subject'

declare module '../store' {
  interface PersonState {
    basicInfo: { basicInfo: ArchiveBasicInfo }
  }
}

/**
 * A field missing here is ignored on saving. `satisfies` makes the compiler reject names that
 * `ArchiveBasicInfo` does not have.
 */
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

export default defineSubject('basicInfo', {
  initialState: () => ({ basicInfo: {} }),
  // Where both accounts have a field, `into` wins, even if its value is a cleared `null`.
  merge: (from, into) => ({ basicInfo: { ...from.basicInfo, ...into.basicInfo } }),

  routes(api) {
    api.get('/health-record/basic-info', ctx => {
      requireOwnMember(ctx.var.person, ctx.req.query('memberId'))
      return reply<ArchiveBasicInfo>(ctx, ctx.var.person.basicInfo)
    })

    api.post('/health-record/basic-info/save', async ctx => {
      const body = await readBody(ctx)
      const { basicInfo } = ctx.var.person
      // Changes the person's own object, so nothing has to be assigned back.
      Object.assign(basicInfo, pickFields(body, basicInfoFields))
      // A value that the user has cleared is sent as null.
      for (const field of basicInfoFields) if (body[field] === null) basicInfo[field] = null
      return reply(ctx, null)
    })
  },

  samples: {
    zhouMin(person) {
      person.basicInfo = {
        blood_type: 'A型',
        smoking: '从不',
        drinking: '偶尔',
        marital_status: '已婚',
        occupation: '教师',
        education: '本科',
        diet_habit: '偏咸',
        exercise_habit: '每周3-5次',
        sleep_hours: '7-8小时',
      }
    },
  },
})
