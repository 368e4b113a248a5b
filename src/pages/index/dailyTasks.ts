import { todayText } from '@/lib/dates'
import { numberOf } from '@/lib/numbers'
import { readCheckins, readDay } from '@/services/checkins'
import type { CurrentMember } from './currentMember'

interface Task {
  amount: number
  target: number
  /** 0 to 100. */
  percent: number
  done: boolean
  points: number
}

export interface DailyTasks {
  water: Task
  /** `sportSteps` of them were credited for sport. */
  walk: Task & { sportSteps: number }
  sleep: Task
  todayDoneCount: number
  todayPoints: number
}

const task = (amount: number, target: number, points: number): Task => ({
  amount,
  target,
  percent: Math.min(100, Math.round((amount / target) * 100)),
  done: amount >= target,
  points,
})

/** The progress of today's three tasks, from the data on the device. */
export function refreshDailyTasks({ gender, weight }: CurrentMember): DailyTasks {
  const today = todayText()
  const water = task(readDay('water', today)?.totalMl ?? 0, gender === '男' ? 1700 : 1500, 5)
  const sportSteps = stepsOfSport(today, weight || 70)
  const walk = { ...task((readDay('werun', today)?.steps ?? 0) + sportSteps, 8000, 8), sportSteps }
  const sleep = task(hoursOfSleep(today), 7, 5)
  const done = [water, walk, sleep].filter(one => one.done)
  return {
    water,
    walk,
    sleep,
    todayDoneCount: done.length,
    todayPoints: done.reduce((sum, { points }) => sum + points, 0),
  }
}

/** The heavier a person, the fewer steps burn a kilocalorie. */
function stepsOfSport(day: string, weight: number): number {
  const entries = readCheckins('sport').filter(({ date }) => date === day)
  const calories = entries.reduce((sum, { calorie }) => sum + numberOf(calorie), 0)
  return Math.round(calories * Math.round((70 / weight) * 30))
}

/** The day's first entry counts: the night, not the nap after it. */
function hoursOfSleep(day: string): number {
  const first = readCheckins('sleep').findLast(({ date }) => date === day)
  return numberOf(first?.hours) || numberOf(first?.value)
}
