import type { DailyTask } from '@/services/checkins'
import { toDateText } from '@/lib/dates'
import { isObject, type Fields } from '@/lib/json'
import { answer, readBody, Refusal, refuseOtherMembers, refuseOthers, takeFields, textOf, type Api } from './reply'
import type { DoneTask, Person, Store } from './store'

/** No task of a day gives more. */
const mostPoints = 100

export function dailyTaskRoutes(api: Api, store: Store): void {
  api.post('/checkin/complete', async call => {
    const { person } = call.var
    const { openid, memberId, task } = await readBody(call)
    refuseOthers(person, openid)
    // Without a family the app names the member by the openid.
    if (memberId !== openid) refuseOtherMembers(person, memberId)
    keepTask(person, { ...readTask(task), date: toDateText(store.now()) })
    return answer(call, null)
  })
}

function readTask(task: unknown): DailyTask {
  const { id, points, ...amounts }: Fields = isObject(task) ? task : {}
  const isValid = textOf(id) && typeof points === 'number' && points >= 0 && points <= mostPoints
  if (!isValid) throw new Refusal(400, '任务内容格式不正确')
  return { ...takeFields(amounts, Object.keys(amounts)), id: textOf(id), points }
}

/** A task counts once a day, with its latest amount. */
function keepTask(person: Person, task: DoneTask): void {
  const others = (person.doneTasks ?? []).filter(({ id, date }) => id !== task.id || date !== task.date)
  person.doneTasks = [task, ...others]
}

export const pointsOf = ({ doneTasks = [] }: Person) => doneTasks.reduce((sum, { points }) => sum + points, 0)

/** Gives a person the tasks of another account of theirs; what both did on a day counts once. */
export function moveTasks(from: Person, into: Person): void {
  const known = into.doneTasks ?? []
  const isKnown = (task: DoneTask) => known.some(({ id, date }) => id === task.id && date === task.date)
  into.doneTasks = [...known, ...(from.doneTasks ?? []).filter(task => !isKnown(task))]
}
