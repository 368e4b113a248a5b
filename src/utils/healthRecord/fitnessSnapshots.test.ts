/*
 * Checks the fitness age snapshots through the module's public index, with real storage code and a
 * spied `apiClient.post`. The set-up freezes the clock, empties the storage and enters one person,
 * so that dates, ages and uploads are exact. The tests then move the clock to reach the weekly
 * limit, or break serialisation to reach the failure path.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { itemKeys, removeItem } from '@/kit/storage'
import { apiClient } from '@/services/http'
import {
  checkAndUpdateFitnessAge,
  getFitnessAgeHistory,
  getHealthRecord,
  getLastFitnessAgeUpdate,
  saveHealthRecord,
  setHealthRecordContext,
  triggerFitnessAgeUpdate,
  updateBasicInfo,
  type FitnessAgeEntry,
} from '.'

const post = vi.spyOn(apiClient, 'post').mockResolvedValue(null)

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-05-01T08:00') })
  itemKeys().forEach(removeItem)
  setHealthRecordContext({ getOpenid: () => 'o1' })
  updateBasicInfo({ age: 40, height: 170, weight: 86.7 })
  // Clearing drops the calls counted so far but keeps the resolved null, so a test counts only its
  // own uploads.
  post.mockClear()
})

afterEach(() => void vi.useRealTimers())

const dates = () => getFitnessAgeHistory().map(({ date }) => date)

it('takes one a week by itself, and one a day when asked', () => {
  expect([getFitnessAgeHistory(), getLastFitnessAgeUpdate()]).toEqual([[], 0])
  expect(checkAndUpdateFitnessAge()).toBe(true)
  const [first] = getFitnessAgeHistory()
  // The BMI is 86.7 / 1.7² = 30.0; posture adds 2.5 years, and 40 + 2.5 = 42.5.
  expect(first).toMatchObject({ date: '2024-05-01', fitnessAge: 42.5, deviation: 2.5, actualAge: 40 })
  expect(first?.dims.posture).toBe(2.5)
  expect(getLastFitnessAgeUpdate()).toBe(Date.now())
  expect(post).toHaveBeenCalledExactlyOnceWith(
    '/assessment/save',
    { openid: 'o1', type: 'health_age', data: first },
    { silent: true },
  )

  // One minute short of seven days is refused; exactly seven days is enough.
  vi.setSystemTime(new Date('2024-05-08T07:59'))
  expect(checkAndUpdateFitnessAge()).toBe(false)
  vi.setSystemTime(new Date('2024-05-08T08:00'))
  expect(checkAndUpdateFitnessAge()).toBe(true)

  // The week isn't over, but a triggered snapshot ignores that and replaces the one of the same
  // day.
  updateBasicInfo({ age: 41 })
  expect(triggerFitnessAgeUpdate()).toBe(true)
  expect(dates()).toEqual(['2024-05-08', '2024-05-01'])
  expect(getFitnessAgeHistory()[0]?.actualAge).toBe(41)
})

it('keeps the newest 24', () => {
  const old = Array.from({ length: 24 }, (_, week) => ({ date: `week ${week}` }) as FitnessAgeEntry)
  saveHealthRecord({ ...getHealthRecord(), fitnessAgeHistory: old })
  checkAndUpdateFitnessAge()
  expect(dates()).toHaveLength(24)
  // The new snapshot goes in front of week 0 to week 23, so week 23 drops out.
  expect([dates()[0], dates().at(-1)]).toEqual(['2024-05-01', 'week 22'])
})

it('needs an age, except after the quiz', () => {
  updateBasicInfo({ age: undefined })
  expect(checkAndUpdateFitnessAge()).toBe(false)
  expect(getFitnessAgeHistory()).toEqual([])
  expect(triggerFitnessAgeUpdate()).toBe(true)
  expect(getFitnessAgeHistory()[0]).toMatchObject({ fitnessAge: null, actualAge: null })
})

it('returns false when a snapshot cannot be stored, and sends none', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  // Storing needs JSON.stringify, so both functions fail at the write. It is restored before the
  // assertions run.
  const full = vi.spyOn(JSON, 'stringify').mockImplementation(() => {
    throw new RangeError('too long')
  })
  const results = [checkAndUpdateFitnessAge(), triggerFitnessAgeUpdate()]
  full.mockRestore()
  expect(results).toEqual([false, false])
  expect(error.mock.calls.map(([text]) => text)).toEqual([
    '[healthRecord] 更新健康年龄失败:',
    '[healthRecord] 触发健康年龄更新失败:',
  ])
  expect(getFitnessAgeHistory()).toEqual([])
  expect(post).not.toHaveBeenCalled()
})
