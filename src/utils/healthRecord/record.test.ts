/*
 * Checks how a health record is found, repaired, read and saved, and what the getters for personal
 * data and goals fall back on. Each test writes raw values to storage or sets a context, then
 * reads through the public functions. The set-up must also reset the flag for the first reading,
 * which lives in the module and outlasts a test.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { itemKeys, readItem, removeItem, writeItem } from '@/kit/storage'
import { getCheckinHistory, saveCheckinData } from '@/services/checkins/history'
import {
  _getMemberSuffix,
  _getRecordKey,
  _resetBasicInfoSyncedFlag,
  getBasicInfo,
  getDisplayName,
  getHealthGoals,
  getHealthRecord,
  getHealthRecordByKey,
  getUserAge,
  getUserHeight,
  getUserWeight,
  healthRecord,
  saveHealthGoals,
  saveHealthRecord,
  setHealthRecordContext,
  updateBasicInfo,
} from '.'

beforeEach(() => {
  itemKeys().forEach(removeItem)
  setHealthRecordContext({ getOpenid: () => 'o1' })
  _resetBasicInfoSyncedFlag()
})

describe('whose record it is', () => {
  // The suffix stays empty at index 0 or when the member's openid is the signed-in one. Otherwise
  // `_id` goes before `id`, and an openid serves when both are absent.
  it.each([
    [null, 0, ''],
    [{ id: 7, openid: 'o1' }, 1, ''],
    [{ id: 7 }, 0, ''],
    [{ id: 7 }, 1, '_m_7'],
    [{ _id: 'a', id: 7, openid: 'o2' }, 1, '_m_a'],
    [{ _openid: 'o2' }, 1, '_m_o2'],
  ])('with the member %j at %j', (member, index, suffix) => {
    setHealthRecordContext({
      getOpenid: () => 'o1',
      getCurrentMember: () => member,
      getCurrentMemberIndex: () => index,
    })
    expect(_getMemberSuffix()).toBe(suffix)
  })

  it('is a guest without a context, and when its callback throws', () => {
    setHealthRecordContext({})
    expect(_getRecordKey()).toBe('health_record_guest')
    setHealthRecordContext({
      getOpenid: () => {
        throw new Error('no store')
      },
    })
    expect(_getRecordKey()).toBe('health_record_guest')
  })
})

describe('the first reading of a run', () => {
  // Reads the storage directly, without the repairs and the copying that `getHealthRecord` does.
  const stored = () => readItem('health_record_o1')

  it('takes the latest weighing over, once', () => {
    writeItem('health_record_o1', {
      basicInfo: { weight: 68 },
      checkinData: { weight: { weight: 70.5, height: 172 } },
    })
    // 70.5 / 1.72² = 23.83, kept as the text '23.8'.
    expect(getHealthRecord().basicInfo).toEqual({ weight: 70.5, height: 172, bmi: '23.8' })
    expect(stored()).toEqual(getHealthRecord())

    // The old weighing of 70.5 is still in the record, but later readings don't copy it again.
    updateBasicInfo({ weight: 69 })
    expect(getUserWeight()).toBe(69)
  })

  it('does not write for a new BMI alone', () => {
    // The text '70' and the number 70 count as the same weight, so only the BMI differs: 70 / 1.7²
    // = 24.2. The caller gets it, while the storage keeps '20.0'.
    const record = { basicInfo: { weight: '70', height: 170, bmi: '20.0' }, checkinData: { weight: { weight: 70 } } }
    writeItem('health_record_o1', record)
    expect(getBasicInfo().bmi).toBe('24.2')
    expect(stored()).toEqual(record)
  })
})

it('loses only the broken values of a stored record', () => {
  writeItem('health_record_o1', {
    basicInfo: { name: '周敏' },
    checkinData: { sleep: null },
    checkinHistory: { sleep: 'eight hours', poop: [null, { id: 1, date: '2024-05-01' }] },
    visitRecord: {},
    medicalHistory: '高血压',
    hasDiabetes: true,
  })
  // `toEqual` ignores undefined fields, which is what the malformed sleep entry and medical
  // history become. Malformed lists become empty ones, and `hasDiabetes` has no shape to check, so
  // it passes as it is.
  expect(getHealthRecord()).toEqual({
    basicInfo: { name: '周敏' },
    checkinData: {},
    checkinHistory: { sleep: [], poop: [{ id: 1, date: '2024-05-01' }] },
    visitRecord: [],
    hasDiabetes: true,
  })
  expect(saveCheckinData('sleep', { hours: 7 })).toBe(true)
  expect(getCheckinHistory('sleep')).toHaveLength(1)

  writeItem('health_record_o1', 'nothing')
  // The reading above has used up the first call of the run, so no empty `basicInfo` is added
  // here.
  expect(getHealthRecord()).toEqual({})
  expect(getHealthRecordByKey('')).toEqual({})
})

it('returns false when a record cannot be stored', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  const endless: Record<string, unknown> = {}
  // JSON can't express an object that contains itself, hence the TypeError.
  endless.self = endless
  expect(saveHealthRecord({ medicalHistory: endless })).toBe(false)
  expect(error).toHaveBeenCalledWith('[healthRecord] 保存失败:', expect.any(TypeError))
})

// A readable birthday beats the typed age; 1 January makes the difference of the years right on
// every day. An unreadable one falls back to the age, and 150 is out of range.
it.each([
  [{ birthday: '1970-01-01', age: 20 }, new Date().getFullYear() - 1970],
  [{ birthday: 'long ago', age: 35.5 }, 35.5],
  [{ age: 150 }, null],
  [{}, null],
])('gives the age of %j', (basic, age) => {
  updateBasicInfo(basic)
  expect(getUserAge()).toBe(age)
})

it('has defaults for what the person has not entered', () => {
  updateBasicInfo({ height: '', weight: 'heavy' })
  // The BMI stays null: it isn't worked out from the default height and weight.
  expect([getUserHeight(), getUserWeight(), healthRecord.getUserGender(), healthRecord.getUserBMI()]).toEqual([
    170,
    65,
    '男',
    null,
  ])
})

// The typed name wins once trimmed. A blank one gives way to the user's nickname, and the
// placeholder '微信用户' counts as no name.
it.each([
  [{ name: ' 周敏 ' }, { name: '微信用户' }, '周敏'],
  [{ name: ' ' }, { name: '', nickName: ' 小敏 ' }, '小敏'],
  [{}, { nickname: '微信用户' }, ''],
  [{ name: 5 as unknown as string }, null, '5'],
])('greets %j, signed in as %j', (basic, user, name) => {
  setHealthRecordContext({ getUserInfo: () => user })
  updateBasicInfo(basic)
  expect(getDisplayName()).toBe(name)
})

it('keeps the goals of each person, and its defaults', () => {
  // Changes only the returned copy, so the next reading still gives 8000.
  getHealthGoals().dailySteps = 1
  expect(getHealthGoals()).toMatchObject({ dailySteps: 8000, dailyWater: 2000, weeklyExercise: 5, dailySleep: 8 })
  saveHealthGoals({ ...getHealthGoals(), dailySteps: 6000 })
  expect(getHealthGoals().dailySteps).toBe(6000)
  setHealthRecordContext({ getOpenid: () => 'o2' })
  expect(getHealthGoals().dailySteps).toBe(8000)
})
