/*
 * Stores the health goals under a key for each openid and fills gaps from the defaults on reading.
 */
import type { HealthGoals } from '@/health/record'
import { readItem, writeItem } from '@/kit/storage'
import { isObject } from '@/lib/json'
import { _getOpenid } from './context'

const defaultGoals: HealthGoals = {
  targetWeight: '',
  targetDate: '',
  dailySteps: 8000,
  dailyWater: 2000,
  weeklyExercise: 5,
  dailySleep: 8,
}

const goalsKey = () => `health_goals_${_getOpenid()}`

export function getHealthGoals(): HealthGoals {
  const stored = readItem(goalsKey())
  // A new object each time, so callers may change it without touching the defaults. Stored fields
  // win; a non-object adds nothing.
  return { ...defaultGoals, ...(isObject(stored) && stored) }
}

export function saveHealthGoals(goals: HealthGoals): boolean {
  try {
    writeItem(goalsKey(), goals)
    return true
  } catch (error) {
    console.error('[healthRecord] 保存健康目标失败:', error)
    return false
  }
}
