import type { HealthProfile } from '../profile/types'
import { gatherAdvice } from './rules'
import { waterAdvice } from './water.content'

export interface WaterSuggestions {
  /** Millilitres. */
  dailyGoal: number
  currentMl: number
  /** 0 to 100. */
  progress: number
  tips: string[]
  /** Empty when there is none. */
  warning: string
  specialTips: string[]
}

const usualWeight = 65

function goalOf({ weight, ageGroup, exerciseLevel, gender }: HealthProfile): number {
  const perKilogram = ageGroup === 'elderly' ? 25 : 30
  const forExercise = exerciseLevel === 'low' ? -200 : 0
  const forGender = gender === '男' ? 200 : 0
  const goal = (weight || usualWeight) * perKilogram + forExercise + forGender
  return Math.round(goal / 100) * 100
}

/** How much of a goal is reached, 0 to 100. */
export const percentOf = (ml: number, goal: number) => (goal > 0 ? Math.min(100, Math.round((ml / goal) * 100)) : 0)

export function buildWaterSuggestions(profile: HealthProfile, currentMl: number): WaterSuggestions {
  const goal = goalOf(profile)
  // The extra 200 ml for constipation are optional, so progress is measured without them.
  const progress = percentOf(currentMl, goal)
  return {
    dailyGoal: goal + (profile.hasConstipation ? 200 : 0),
    currentMl,
    progress,
    warning: progress < 30 ? '💡 今天喝水还不够，记得多喝水哦' : '',
    ...gatherAdvice({ ...profile, progress }, ['specialTips', 'tips'], waterAdvice),
  }
}
