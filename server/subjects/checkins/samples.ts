/*
 * Fills the sample people's records with a year of check-ins. For the last fourteen days a habit's
 * rows come from its `recent` list; before that a generated row may be drawn with the habit's
 * probability. One seeded generator serves both these draws and the noise inside the rows, so
 * reordering habits or adding a draw changes the rows generated after it.
 */
import { sampleTime } from '../../people'
import type { Person, Store } from '../../store'
import type { Subject } from '../../subject'
import { addCheckin } from './rows'
import { habitsOfChenHao, habitsOfZhouMin, lipidsOfZhouMin, type Day, type Habit } from './samples.content'

const totalDays = 365
const recentDays = 14

export const samples: Subject['samples'] = {
  zhouMin(person, store) {
    addHabits(person, store, habitsOfZhouMin)
    for (const { daysAgo, ...lipids } of lipidsOfZhouMin) {
      addCheckin(store, person, 'blood-lipid', lipids, sampleTime(store, daysAgo, '08:30'))
    }
  },
  chenHao: (person, store) => addHabits(person, store, habitsOfChenHao),
}

/** Adds a year of check-ins, oldest first. */
function addHabits(person: Person, store: Store, habits: Habit[]): void {
  const random = seededRandom()
  for (let daysAgo = totalDays - 1; daysAgo >= 0; daysAgo--) {
    const day = earlierDay(daysAgo, random)
    for (const { path, clock, recent, earlier } of habits) {
      const isEarlier = daysAgo >= recentDays && earlier && random() < earlier.probability
      // `recent` ends with today: day 0 reads index -1, day 13 reads index -14. Beyond the start
      // of the list this is undefined, and the day gets no row.
      const row = isEarlier ? earlier.row(day) : recent.at(-1 - daysAgo)
      if (row) addCheckin(store, person, path, row, sampleTime(store, daysAgo, clock))
    }
  }
}

/** Numbers between 0 and 1, the same sequence at every start. */
function seededRandom(): () => number {
  // Must not start at 0, because multiplying would then give 0 forever.
  let last = 1
  return () => (last = (last * 16_807) % 2_147_483_647) / 2_147_483_647
}

function earlierDay(daysAgo: number, random: () => number): Day {
  // Runs from 1/351 on the oldest day to exactly 1 at 14 days ago, so a trend reaches its `to`
  // value just where the recent rows take over.
  const progress = (totalDays - daysAgo) / (totalDays - recentDays)
  return {
    trend: (from, to, noise, places = 0) =>
      Number((from + (to - from) * progress + (random() * 2 - 1) * noise).toFixed(places)),
    pick: choices => choices[Math.floor(random() * choices.length)] ?? choices[0],
  }
}
