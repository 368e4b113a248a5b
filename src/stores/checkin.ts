/*
 * Shares the day's check-in values, the kinds that are done and the goals between pages.
 * `setToday` records a value and marks its kind as done, while `patchToday` only changes values.
 */
import { defineStore } from 'pinia'

interface Goals {
  /** Steps. */
  walk: number
  /** Millilitres. */
  water: number
  /** Hours. */
  sleepMin: number
  sleepMax: number
  cupMl: number
}

interface CheckinState {
  today: Record<string, unknown>
  doneKeys: string[]
  goals: Goals
}

/** The day's check-ins that pages share while the app runs; they are not stored. */
export const useCheckinStore = defineStore('checkin', {
  state: (): CheckinState => ({
    today: {},
    doneKeys: [],
    goals: { walk: 6000, water: 1700, sleepMin: 7, sleepMax: 9, cupMl: 250 },
  }),

  getters: {
    isDone: state => (kind: string) => state.doneKeys.includes(kind),
  },

  actions: {
    setToday(kind: string, value: unknown) {
      // A second check-in of a kind replaces the value, but its key is listed once.
      this.today[kind] = value
      if (!this.doneKeys.includes(kind)) this.doneKeys.push(kind)
    },

    patchToday(fields: Record<string, unknown>) {
      // The merge is shallow: a patched kind loses its whole earlier value.
      Object.assign(this.today, fields)
    },

    resetToday() {
      // The goals stay, as they don't belong to one day.
      this.today = {}
      this.doneKeys = []
    },

    setGoals(fields: Partial<Goals>) {
      Object.assign(this.goals, fields)
    },
  },
})
