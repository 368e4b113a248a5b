/*
 * Records the daily tasks a person completes and derives their points from them. A completed task
 * is validated, stamped with the server's day and stored in place of an earlier one with the same
 * id and day. No total is stored: `pointsOf` adds up the list when it is asked, so repeating a
 * task can't add its points twice.
 */
import { toDateText } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import type { DailyTask } from '@/services/checkins/api'
import { reply, readBody, RequestError, requireOwnMember, requireOwnOpenid, pickFields, textOf } from '../http'
import type { Person } from '../store'
import { defineSubject } from '../subject'

interface DoneTask extends DailyTask {
  date: string
}

declare module '../store' {
  interface PersonState {
    dailyTasks: { doneTasks: DoneTask[] }
  }
}

/**
 * Points come from the request, so their range is limited here.
 */
const maxPointsPerTask = 100

export default defineSubject('dailyTasks', {
  initialState: () => ({ doneTasks: [] }),
  merge(from, into) {
    // When both accounts did the same task on the same day, the one of `into` stays and its points
    // count once.
    const added = from.doneTasks.filter(task => !into.doneTasks.some(own => isSameTask(own, task)))
    return { doneTasks: [...into.doneTasks, ...added] }
  },

  routes(api, store) {
    api.post('/checkin/complete', async ctx => {
      const { person } = ctx.var
      const { openid, memberId, task } = await readBody(ctx)
      requireOwnOpenid(person, openid)
      // Without a family the app sends the openid as the member id.
      if (memberId !== openid) requireOwnMember(person, memberId)
      // The date comes after the spread, so a date sent within the task is overwritten by the
      // server's.
      saveTask(person, { ...readTask(task), date: toDateText(store.now()) })
      return reply(ctx, null)
    })
  },

  onSignIn(data, person) {
    data.user.points = pointsOf(person)
  },
})

function readTask(task: unknown): DailyTask {
  // Anything but an object becomes an empty one, which then fails the check for an id and ends in
  // the same 400.
  const { id, points, ...amounts }: Fields = isObject(task) ? task : {}
  const isValid = textOf(id) && typeof points === 'number' && points >= 0 && points <= maxPointsPerTask
  if (!isValid) throw new RequestError(400, '任务内容格式不正确')
  // The remaining fields differ by task, such as `steps` or `amount`, so they are picked by
  // whatever keys were sent.
  return { ...pickFields(amounts, Object.keys(amounts)), id: textOf(id), points }
}

/** A task counts once a day. */
const isSameTask = (a: DoneTask, b: DoneTask) => a.id === b.id && a.date === b.date

function saveTask(person: Person, task: DoneTask): void {
  // The new task goes to the front even when it replaces one: 3000 steps followed by 8000 leave a
  // single row with 8000.
  person.doneTasks = [task, ...person.doneTasks.filter(other => !isSameTask(task, other))]
}

export const pointsOf = ({ doneTasks }: Person) => doneTasks.reduce((sum, { points }) => sum + points, 0)

export const hasDoneTaskOn = ({ doneTasks }: Person, day: string) => doneTasks.some(({ date }) => date === day)
