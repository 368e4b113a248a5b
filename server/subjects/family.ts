/*
 * Builds the family that the app shows from the person's own profile and a stored list of
 * relatives. The person is not in that list: `familyOf` puts them in front when it is read, with
 * today's status taken from their daily tasks. Sign-in and the family route share that function,
 * so both give the same answer.
 */
import { toDateText } from '@/lib/dates'
import type { FamilyData, FamilyMember } from '@/services/family'
import { reply, requireOwnOpenid } from '../http'
import type { Person, Store } from '../store'
import { defineSubject } from '../subject'
import { hasDoneTaskOn } from './dailyTasks'

declare module '../store' {
  interface PersonState {
    family: {
      /** The other members of the family. */
      relatives: FamilyMember[]
    }
  }
}

/** Her parents and her son. */
const relativesOfZhouMin = [
  {
    name: '周建国',
    gender: '男',
    healthScore: 72,
    abnormalCount: 2,
    todayDone: false,
    chronicDiseases: ['高血压', '2型糖尿病'],
  },
  {
    name: '李桂兰',
    gender: '女',
    healthScore: 91,
    abnormalCount: 0,
    todayDone: true,
    chronicDiseases: ['高血脂', '骨质疏松'],
  },
  { name: '陈浩', gender: '男', todayDone: false },
]

/** A large family with long names. */
const relativesOfChenHao = [
  {
    name: '欧阳建国·阿卜杜热合曼',
    gender: '男',
    healthScore: 58,
    abnormalCount: 12,
    todayDone: false,
    chronicDiseases: ['高血压', '其他:慢性阻塞性肺疾病合并睡眠呼吸暂停综合征'],
  },
  { name: '司马相如慧（外婆，和我们一起住）', gender: '女', healthScore: 76, abnormalCount: 3, todayDone: true },
  { name: '周敏', gender: '女', healthScore: 84, abnormalCount: 1, todayDone: true },
  { name: '林晓', gender: '女', healthScore: 88, abnormalCount: 0, todayDone: true },
  { name: '陈一诺', gender: '女', todayDone: false },
]

export default defineSubject('family', {
  initialState: () => ({ relatives: [] }),
  // The relatives keep their ids, which readings recorded for them refer to by `memberId`. Nobody
  // is dropped as a duplicate, so a relative entered in both accounts appears twice.
  merge: (from, into) => ({ relatives: [...into.relatives, ...from.relatives] }),

  routes(api, store) {
    api.get('/family/:openid', ctx => {
      // The openid in the path has to be the signed-in person's own; relatives are not looked up
      // by it.
      requireOwnOpenid(ctx.var.person, ctx.req.param('openid'))
      return reply<FamilyData>(ctx, familyOf(ctx.var.person, store))
    })
  },

  onSignIn(data, person, store) {
    data.defaultFamily = familyOf(person, store)
    // This member carries no `todayDone`; only `familyOf` adds it.
    data.defaultMember = memberOf(person)
  },

  samples: {
    // The order matters: the hypertension samples take the first relative as the father.
    zhouMin: (person, store) => addRelatives(person, store, relativesOfZhouMin),
    chenHao: (person, store) => addRelatives(person, store, relativesOfChenHao),
  },
})

/**
 * Built from the profile at each call, so a changed name or avatar shows up without updating the
 * family.
 */
const memberOf = ({ id, openid, profile }: Person): FamilyMember => ({
  id,
  openid,
  name: profile.name,
  gender: profile.gender,
  avatar: profile.avatar,
  is_owner: 1,
  isMain: true,
  isDefault: true,
})

/** Without relatives the member list is empty: it doesn't contain the person either. */
function familyOf(person: Person, store: Store): FamilyData {
  const { profile, relatives } = person
  // Any task done on the current day is enough. For relatives the stored `todayDone` is used as it
  // is.
  const todayDone = hasDoneTaskOn(person, toDateText(store.now()))
  return {
    name: profile.name ? `${profile.name}的家庭` : '我的家庭',
    members: relatives.length ? [{ ...memberOf(person), todayDone }, ...relatives] : [],
    pendingMembers: [],
  }
}

function addRelatives(person: Person, store: Store, relatives: FamilyMember[]): void {
  // Copies each relative, so the constants above stay unchanged and every store gives its own ids.
  // The result replaces the person's list rather than adding to it.
  person.relatives = relatives.map(relative => ({ ...relative, id: store.newId() }))
}
