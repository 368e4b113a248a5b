/*
 * Checks how a health archive from the server is merged into what the device already holds. Most
 * tests put readings into the lists, the day stores and the health record, pass an archive to
 * hydrateFromArchive, and read the same places back. The last group goes through syncHealthArchive
 * with a stubbed fetch, to test caching, shared requests and a change of person. All tests share a
 * fixed clock and a signed-in person with the openid min, and every stored item is removed after
 * each test, because the order and matching of readings depend on both.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { itemKeys, readItem, removeItem, writeItem } from '@/kit/storage'
import { readDay, readList, writeDay, writeList } from '@/services/checkins/device'
import { saveCheckinData } from '@/services/checkins/history'
import { sendPendingUploads } from '@/services/checkins/uploads'
import type { ServerArchive } from '@/services/healthArchive'
import { getCachedHealthArchive, hydrateFromArchive, syncHealthArchive } from '@/services/healthArchiveSync'
import { useUserStore } from '@/stores/user'
import { getHealthRecord, saveHealthRecord, setHealthRecordContext, updateBasicInfo } from '@/utils/healthRecord'
import { storage } from '@/utils/storage'

/**
 * hydrateFromArchive and syncHealthArchive catch their errors and only log them, so a failed merge
 * would otherwise go unnoticed. This spy lets a test assert that nothing was swallowed.
 */
const warned = vi.spyOn(console, 'warn')

beforeEach(() => {
  // Only Date is faked. Timers stay real, so the setTimeout in the fetch stub still fires without
  // being advanced by hand. The time has no offset and is therefore local, like the dates in the
  // fixtures.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-05-03T09:00:00') })
  warned.mockReset()
  setActivePinia(createPinia())
  // The openid is looked up in the store at each call and not captured here, so it follows a test
  // that signs in somebody else. One test below replaces this context, which is why it is set
  // again every time.
  setHealthRecordContext({ getOpenid: () => useUserStore().openid })
  useUserStore().setToken('token', 'min')
})

afterEach(() => {
  for (const key of itemKeys()) removeItem(key)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const at = (time: string) => vi.setSystemTime(new Date(time))
const everything = () => Object.fromEntries(itemKeys().map(key => [key, readItem(key)]))

/**
 * The values disagree on purpose: the profile says 64 kg and the last weighing 63.5, and height is
 * text in one place and a number in the other. Rows run from newest to oldest. Several tests rely
 * on the last weighing being of 2 May, the day before the clock's date.
 */
const zhouMin: ServerArchive = {
  profile: { nickname: '周敏', gender: 2, birthday: '1969-08-12', height: '160.00', weight: 64, phone: '13900001111' },
  basicInfo: { blood_type: 'A', smoking: '', exercise_habit: '经常' },
  medicalHistory: { allergy_history: '{"has":true,"detail":"青霉素"}', diseases: ['高血压'] },
  current: {
    height: 160,
    weight: 63.5,
    bmi: 24.8,
    weightMeasureTime: '2024-05-02 00:00:00',
    bloodPressure: { systolic: 128, diastolic: 82, heartRate: 70, measureTime: '2024-05-02 00:00:00' },
  },
  vitals: {
    bloodPressure: {
      recent: [
        { id: 12, systolic: 128, diastolic: 82, heart_rate: 70, measure_time: '2024-05-02 00:00:00' },
        { id: 11, systolic: 135, diastolic: 85, heart_rate: 75, measure_time: '2024-05-01 00:00:00', notes: '头晕' },
      ],
    },
    weight: { recent: [{ id: 21, weight: 63.5, bmi: 24.8, measure_time: '2024-05-02 00:00:00' }] },
    sleep: { recent: [{ id: 31, duration: 6.5, quality: 'good', sleep_date: '2024-05-02' }] },
    exercise: {
      recent: [
        { id: 42, steps: 3000, exercise_date: '2024-05-03' },
        { id: 41, exercise_type: '快走', duration: 30, calories: 180, exercise_date: '2024-05-02' },
      ],
    },
    water: { recent: [{ id: 51, total_ml: 1200, record_date: '2024-05-03' }] },
  },
  serverTime: '2024-05-03 09:00:00',
}

describe('on a second device', () => {
  it('the person finds their record again', () => {
    hydrateFromArchive(zhouMin)

    // The weighed 63.5 wins over the 64 of the profile. The sport history must have exactly one
    // entry, since toMatchObject compares array lengths: the row with nothing but steps belongs in
    // the werun day store checked below.
    expect(getHealthRecord()).toMatchObject({
      basicInfo: { name: '周敏', gender: '女', height: 160, weight: 63.5, bloodType: 'A', allergies: '青霉素' },
      birthday: '1969-08-12',
      weight: 63.5,
      checkinData: {
        bloodPressure: { systolic: 128, diastolic: 82, pulse: 70, date: '2024-05-02' },
        weight: { weight: 63.5, height: 160, bmi: 24.8, date: '2024-05-02' },
        sleep: { hours: 6.5, quality: 'good', date: '2024-05-02' },
      },
      checkinHistory: { sport: [{ sportName: '快走', duration: 30, calorie: 180, date: '2024-05-02' }] },
      _serverArchive: { diseases: ['高血压'], gene: { hasReport: false, highRiskCount: 0, highRisks: [] } },
    })
    expect(readList('blood-pressure')).toMatchObject([
      { id: 12, _serverId: 12, systolic: 128, date: '2024-05-02' },
      { id: 11, _serverId: 11, systolic: 135, date: '2024-05-01', remark: '头晕' },
    ])
    expect(readDay('werun', '2024-05-03')).toMatchObject({ steps: 3000, source: 'server' })
    // The server sends only a total, so there are no single drinks to list. At 250 ml a cup, 1200
    // ml is 4.8 cups, which is stored as 5.
    expect(readDay('water', '2024-05-03')).toMatchObject({ totalMl: 1200, totalCups: 5, records: [] })
    expect(useUserStore().userInfo).toMatchObject({
      name: '周敏',
      nickname: '周敏',
      gender: '女',
      phone: '13900001111',
    })
  })
})

/** Records a reading as the pages do: in the list and in the health record. */
function measure(time: string, systolic: number, diastolic: number, remark = '') {
  // The clock stays at this time after the call, so a later merge in the same test runs at that
  // moment. The id comes from the clock too, so two readings need different times to have
  // different ids.
  at(time)
  const date = time.slice(0, 10)
  const entry = { id: Date.now(), systolic, diastolic, pulse: 72, date, remark, createTime: time.replace('T', ' ') }
  writeList('blood-pressure', [entry, ...readList('blood-pressure')])
  saveCheckinData('bloodPressure', { systolic, diastolic, pulse: 72, date, remark })
}

/**
 * Rows must be given newest first, because the first one also becomes the current value. With no
 * rows, the current value is undefined and the list empty.
 */
const pressures = (...rows: [id: number, systolic: number, diastolic: number, time: string][]): ServerArchive => {
  const recent = rows.map(([id, systolic, diastolic, measure_time]) => ({ id, systolic, diastolic, measure_time }))
  const [newest] = recent
  const bloodPressure = newest && { ...newest, measureTime: newest.measure_time }
  return { current: { bloodPressure }, vitals: { bloodPressure: { recent } } }
}

/** Both places where a reading is kept, which must agree. */
function readings() {
  const brief = (entries: object[] = []) => entries.map(entry => ({ ...entry })).map(pick)
  const list = brief(readList('blood-pressure'))
  expect(brief(getHealthRecord().checkinHistory?.bloodPressure)).toEqual(list)
  return list
}
/**
 * A reading that no server row has been matched to shows null in third place, so the expected rows
 * state plainly which readings are still waiting.
 */
const pick = ({ systolic, remark, _serverId }: { systolic?: number; remark?: string; _serverId?: unknown }) =>
  [systolic, remark, _serverId ?? null] as const

describe('readings that device and server both have', () => {
  it('keeps an offline reading and its time until the upload arrives, and then counts it once', () => {
    measure('2024-05-03T07:30:00', 131, 84, '起床后')
    measure('2024-05-03T08:10:00', 142, 90, '头晕')

    // The server row has midnight as its time, which stands for the day alone. It still matches
    // the 07:30 reading by its values and date and gives it the id 7. The 142 reading has no row
    // yet and must stay, also as the latest value, although the archive calls 131 the current one.
    hydrateFromArchive(pressures([7, 131, 84, '2024-05-03 00:00:00']))
    expect(readings()).toEqual([
      [142, '头晕', null],
      [131, '起床后', 7],
    ])
    expect(getHealthRecord().checkinData?.bloodPressure).toMatchObject({ systolic: 142, remark: '头晕' })

    hydrateFromArchive(pressures([8, 142, 90, '2024-05-03 00:00:00'], [7, 131, 84, '2024-05-03 00:00:00']))
    expect(readings()).toEqual([
      [142, '头晕', 8],
      [131, '起床后', 7],
    ])
    // The matched row has neither the real time nor a pulse, so both must survive from the
    // device's own entry.
    expect(readList('blood-pressure')[0]).toMatchObject({ createTime: '2024-05-03 08:10:00', pulse: 72 })
  })

  it('keeps two equal readings of a day apart', () => {
    measure('2024-05-03T07:30:00', 130, 80, '早')
    measure('2024-05-03T20:30:00', 130, 80, '晚')
    // One row may claim only one entry. Of the two equal readings the earlier one takes row 7, and
    // the evening one goes on waiting. When row 9 arrives, 7 is already taken, so 9 goes to the
    // evening reading and the list stays at two.
    hydrateFromArchive(pressures([7, 130, 80, '2024-05-03 00:00:00']))
    expect(readings()).toEqual([
      [130, '晚', null],
      [130, '早', 7],
    ])
    hydrateFromArchive(pressures([9, 130, 80, '2024-05-03 00:00:00'], [7, 130, 80, '2024-05-03 00:00:00']))
    expect(readings()).toEqual([
      [130, '晚', 9],
      [130, '早', 7],
    ])
  })

  it('counts a stool once that the entry page has named by its type', () => {
    // The device calls the fields typeId and colorId, the server shape and color. The match has to
    // rest on these numbers, 4 and 2, and the name that only the device knows is kept.
    writeList('poop', [{ id: 1, date: '2024-05-02', typeId: 4, colorId: 2, typeName: '4型' }])
    const row = { id: 61, shape: 4, color: 2, record_time: '2024-05-02 00:00:00' }
    hydrateFromArchive({ vitals: { poop: { recent: [row] } } })
    expect(readList('poop')).toMatchObject([{ typeName: '4型', _serverId: 61 }])
  })

  it('counts a heart rate once that was sent with its time in UTC', () => {
    // This text ends in Z and may differ from local time by hours. In a zone eight hours ahead of
    // UTC, 09:00 is written as 01:00, so it can't be read as a local time.
    const time = new Date().toISOString()
    saveCheckinData('heartRate', { value: 72, date: '2024-05-03', time })
    const row = { id: 62, heart_rate: 72, measure_date: '2024-05-03', measure_time: time }
    hydrateFromArchive({ vitals: { heartRate: { recent: [row] } } })
    expect(getHealthRecord().checkinHistory?.heartRate).toMatchObject([{ value: 72, _serverId: 62 }])
  })

  // The limit is inclusive: 07:30 and 07:35 are one reading, 07:30 and 07:36 are two. Midnight
  // matches any time of its own day, but not of the day after.
  it.each([
    ['within five minutes', '2024-05-03 07:35:00', 1],
    ['later than that', '2024-05-03 07:36:00', 2],
    ['on another day', '2024-05-02 00:00:00', 2],
  ])('takes a row of the same values %s for the same or another reading', (_when, time, count) => {
    measure('2024-05-03T07:30:00', 130, 80)
    hydrateFromArchive(pressures([7, 130, 80, time]))
    expect(readings()).toHaveLength(count)
  })

  it('lets a later reading of another device become the latest', () => {
    measure('2024-05-03T07:30:00', 130, 80)
    // Row 8 is unknown to the device and row 7 is its own reading. The midnight of row 8 looks
    // earlier than 07:30, yet it must become the latest, since it says nothing about the hour and
    // the server lists it first.
    hydrateFromArchive(pressures([8, 121, 78, '2024-05-03 00:00:00'], [7, 130, 80, '2024-05-03 00:00:00']))
    expect(getHealthRecord().checkinData?.bloodPressure).toMatchObject({ systolic: 121 })
  })

  it('keeps the weight of a newer weighing wherever it is copied', () => {
    saveHealthRecord({ basicInfo: { height: 160 } })
    // This weighing is a day newer than the server's. The weight and BMI copies must all stay at
    // 62.8 and 24.5, while the birthday is still taken over and the older 63.5 joins the history
    // behind it.
    saveCheckinData('weight', { weight: 62.8, height: 160, bmi: '24.5', date: '2024-05-03' })
    hydrateFromArchive(zhouMin)
    const { basicInfo, weight, bmi, checkinData, checkinHistory } = getHealthRecord()
    expect(basicInfo).toMatchObject({ weight: 62.8, bmi: '24.5', birthday: '1969-08-12' })
    expect({ weight, bmi }).toEqual({ weight: 62.8, bmi: '24.5' })
    expect(checkinData?.weight).toMatchObject({ weight: 62.8 })
    expect(checkinHistory?.weight?.map(entry => entry.weight)).toEqual([62.8, 63.5])
  })

  it('keeps the weight that the person has typed since the last weighing, until the next one', () => {
    hydrateFromArchive(zhouMin)
    at('2024-05-03T09:10:00')
    // Typed ten minutes after the merge, so typedAt is later than the known weighing. As long as
    // the archive repeats that weighing, 63.5 on 2 May, its current weight is left out and 58
    // stays.
    updateBasicInfo({ weight: '58.00', typedAt: Date.now() })
    const weightAfter = (weightMeasureTime: string, weight: number) => {
      const profile = { ...zhouMin.profile, weight: 58 }
      hydrateFromArchive({ ...zhouMin, profile, current: { ...zhouMin.current, weight, weightMeasureTime } })
      const { basicInfo, checkinData } = getHealthRecord()
      return [basicInfo?.weight, checkinData?.weight?.weight]
    }
    // Two rounds show that the first merge leaves behind nothing that makes the second one fall
    // back to 63.5. The weighing of 3 May then differs in day and value, so 59 replaces the typed
    // weight as well.
    for (let sync = 0; sync < 2; sync++) expect(weightAfter('2024-05-02 00:00:00', 63.5)).toEqual([58, 63.5])
    expect(weightAfter('2024-05-03 00:00:00', 59)).toEqual([59, 59])
  })

  it('follows a weight that is in the profile and was never measured', () => {
    // There is no measuring time here, so the second value can't be recognised as newer by its
    // date. It must still replace the first, or the device would stay at 64.
    for (const weight of [64, 62]) hydrateFromArchive({ profile: { height: 160 }, current: { weight } })
    expect(getHealthRecord()).toMatchObject({ basicInfo: { weight: 62 }, checkinData: { weight: { weight: 62 } } })
  })

  it('keeps one night a day: the one of the server', () => {
    // The entry is written straight to the list and not through saveCheckinData. A night has no
    // second reading, so the server's 6.5 hours replace the 8 and are not added beside them.
    writeList('sleep', [{ id: 1, date: '2024-05-02', hours: 8 }])
    hydrateFromArchive(zhouMin)
    expect(readList('sleep')).toMatchObject([{ _serverId: 31, hours: 6.5 }])
  })
})

describe('meals', () => {
  const foods = (name: string, totalCalorie: number) => [{ name, totalCalorie, weight: 100, emoji: '🍚' }]
  // The foods arrive as JSON text, or as null for a meal without a name, which is how a photo with
  // 0 calories is represented.
  const meal = (id: number, meal_type: string, calories: number, name = '') => ({
    id,
    meal_type,
    calories,
    foods: name ? JSON.stringify(foods(name, calories)) : null,
    meal_count: 1,
    record_date: '2024-05-03',
  })
  // Without a comparator, sort() orders numbers as text. That is right for the three-digit totals
  // used here, but would put 1200 before 180.
  const countedInHistory = () => (getHealthRecord().checkinHistory?.diet ?? []).map(day => day.totalCalorie).sort()
  const photo = { id: 5, meal: 'breakfast' as const, photo: 'file:7', remark: '食堂', date: '2024-05-03' }

  it('are counted once in the list and in the history, and a photo keeps its remark', () => {
    const eaten = { date: '2024-05-03', mealCount: 1 }
    saveCheckinData('diet', { ...eaten, mealType: 'breakfast', calorie: 180, totalCalorie: 180 })
    saveCheckinData('diet', { ...eaten, mealType: 'breakfast', meal: 'breakfast', hasPhoto: true, totalCalorie: 0 })
    saveCheckinData('diet', { ...eaten, mealType: 'lunch', calorie: 600, totalCalorie: 600 })
    const day = { id: 4, date: '2024-05-03', meals: { breakfast: foods('米饭', 180), lunch: foods('饺子', 600) } }
    writeList('diet', [photo, { ...day, totalCalorie: 780 }])

    // The lunch is still pending.
    const archive = { vitals: { diet: { recent: [meal(3, 'breakfast', 0), meal(2, 'breakfast', 180, '米饭')] } } }
    // Merging twice reveals a total that is added up again on each pass. The server knows just the
    // breakfast of 180, so the day must stay at 180 + 600 = 780, neither dropping the pending
    // lunch nor counting breakfast twice.
    hydrateFromArchive(archive)
    hydrateFromArchive(archive)

    const list = readList('diet')
    expect(list).toHaveLength(2)
    expect(list).toContainEqual(photo)
    expect(list.find(entry => entry.meals)).toMatchObject({ totalCalorie: 780, mealCount: 2, meals: day.meals })
    expect(countedInHistory()).toEqual([180, 600])
  })

  it('add up over two devices, and a corrected meal replaces the first', () => {
    const eaten = { date: '2024-05-03', mealCount: 1, mealType: 'lunch' }
    writeList('diet', [{ id: 4, date: '2024-05-03', meals: { lunch: foods('饺子', 600) }, totalCalorie: 600 }])
    saveCheckinData('diet', { ...eaten, totalCalorie: 600 })
    const breakfast = meal(2, 'breakfast', 180, '米饭')
    hydrateFromArchive({ vitals: { diet: { recent: [breakfast] } } })
    expect(readList('diet')).toMatchObject([{ totalCalorie: 780, mealCount: 2 }])
    // Row 3 is the lunch that the device already counted, so the total stays at 780.
    hydrateFromArchive({ vitals: { diet: { recent: [meal(3, 'lunch', 600, '饺子'), breakfast] } } })

    const corrected = readList('diet').map(day => ({
      ...day,
      meals: { ...day.meals, lunch: foods('饺子', 400) },
      totalCalorie: 580,
    }))
    writeList('diet', corrected)
    saveCheckinData('diet', { ...eaten, totalCalorie: 400 })
    // The corrected lunch comes back as row 5, and row 3 is gone from the archive. The day must be
    // 180 + 400 = 580; keeping the first lunch as well would give 1180.
    hydrateFromArchive({ vitals: { diet: { recent: [meal(5, 'lunch', 400, '饺子'), breakfast] } } })
    expect(readList('diet')).toMatchObject([{ totalCalorie: 580 }])
    expect(countedInHistory()).toEqual([580])
  })

  it('without a type are counted once', () => {
    const entry = { date: '2024-05-03', totalCalorie: 500 }
    writeList('diet', [entry])
    saveCheckinData('diet', entry)
    // With neither a meal type nor foods to compare, the date and the total of 500 are all that
    // identifies the entry.
    hydrateFromArchive({ vitals: { diet: { recent: [{ id: 6, total_calorie: 500, record_date: '2024-05-03' }] } } })
    expect(readList('diet')).toHaveLength(1)
    expect(countedInHistory()).toEqual([500])
  })
})

describe('a second sync of the same archive', () => {
  it('changes nothing', () => {
    measure('2024-05-02T07:30:00', 128, 82, '起床后')
    measure('2024-05-03T07:30:00', 131, 84)
    saveCheckinData('sport', { sportName: '快走', duration: 30, calorie: 180, date: '2024-05-02' })
    saveCheckinData('water', { value: 250, totalMl: 250, date: '2024-05-03' })
    hydrateFromArchive(zhouMin)
    const first = everything()
    // Guards the comparison below against passing on an empty record, and shows that the device's
    // walk and the server's row 41 became one entry.
    expect(first).toHaveProperty('health_record_min.checkinHistory.sport.length', 1)
    // An hour passes between the two merges, so anything stamped with the time of the merge would
    // show up as a difference.
    at('2024-05-03T10:00:00')
    hydrateFromArchive(zhouMin)
    expect(everything()).toEqual(first)
  })
})

describe('the day stores', () => {
  // A total of the device wins when it is larger and has records behind it: 1500 stays against
  // 1200, and 250 gives way. The third case has 1500 but no records, and takes the server's 1200
  // all the same. Steps carry their source along with the larger number.
  it.each([
    [
      'water',
      { totalMl: 1500, totalCups: 6, records: [{ id: 1, ml: 1500, cups: 6 }] },
      { totalMl: 1500, totalCups: 6 },
    ],
    ['water', { totalMl: 250, totalCups: 1, records: [{ id: 1, ml: 250, cups: 1 }] }, { totalMl: 1200, totalCups: 5 }],
    ['water', { totalMl: 1500, totalCups: 6, records: [] }, { totalMl: 1200, totalCups: 5 }],
    ['werun', { steps: 5000, source: 'wechat' }, { steps: 5000, source: 'wechat' }],
    ['werun', { steps: 2000, source: 'wechat' }, { steps: 3000, source: 'server' }],
  ] as const)('keep the larger total of the day: %s %j', (kind, stored, expected) => {
    writeItem(`${kind}_min_2024-05-03`, stored)
    hydrateFromArchive(zhouMin)
    // The stored fields are spread first, so records the person entered must survive even where
    // the total comes from the server.
    expect(readDay(kind, '2024-05-03')).toMatchObject({ ...stored, ...expected })
  })
})

describe('a broken archive', () => {
  it('damages nothing stored, and only its malformed rows are skipped', () => {
    // Each archive that gets as far as the merge replaces _serverArchive with its own summary, so
    // that field is blanked. Everything else has to stay identical.
    const stored = () => ({ ...everything(), health_record_min: { ...getHealthRecord(), _serverArchive: null } })
    hydrateFromArchive(zhouMin)
    const before = stored()
    const broken: unknown[] = [
      null,
      '<html>',
      [],
      { profile: 'x', current: 'x', vitals: 'x', scale: 7, gene: [], basicInfo: null, medicalHistory: 'x' },
      { profile: null, current: null, vitals: { bloodPressure: { recent: '12' }, sleep: null, diet: { recent: {} } } },
      { profile: { nickname: {}, height: 'x', avatar: [] }, current: { bloodPressure: 1, bodyComposition: 'x' } },
    ]
    // The archives are merged one after another without a reset, so damage done by any of them is
    // still visible in the single comparison afterwards.
    for (const archive of broken) hydrateFromArchive(archive as ServerArchive)
    expect(stored()).toEqual(before)

    const recent = [
      null,
      'x',
      {},
      { id: 1, measure_time: 'soon' },
      { id: 13, systolic: 120, measure_time: '2024-05-03' },
    ]
    hydrateFromArchive({ vitals: { bloodPressure: { recent } } } as ServerArchive)
    // Rows 12 and 11 stay although this archive doesn't mention them: merging never deletes.
    // Removal happens in the fetching step, which hydrateFromArchive doesn't run.
    expect(readList('blood-pressure').map(entry => entry.id)).toEqual([13, 12, 11])
    expect(warned).not.toHaveBeenCalled()
  })
})

describe('asking the server', () => {
  let archives: Record<string, unknown>
  // The token is read when the request starts, but the reply is looked up after the wait. The wait
  // gives a test room to switch the person or save a correction while the request is under way.
  const fetched = vi.fn(async (_url: string, { headers }: RequestInit) => {
    const token = new Headers(headers).get('Authorization') ?? ''
    await new Promise(resolve => setTimeout(resolve))
    return Response.json(archives[token])
  })

  beforeEach(() => {
    fetched.mockClear()
    vi.stubGlobal('fetch', fetched)
    archives = {
      'Bearer token': { code: 0, data: zhouMin },
      'Bearer other': { code: 0, data: { profile: { nickname: '陈浩' } } },
    }
  })

  it('happens once in half a minute, and once for all who ask at the same time', async () => {
    // No archive is cached yet, so the first call starts a request and the other two join it.
    // Later tests begin with a forced call because the cache variable of the module outlives a
    // test, unlike the stored items.
    const all = await Promise.all([syncHealthArchive(), syncHealthArchive(true), syncHealthArchive()])
    expect(all).toEqual([zhouMin, zhouMin, zhouMin])
    at('2024-05-03T09:00:10')
    await syncHealthArchive()
    expect(fetched).toHaveBeenCalledTimes(1)
    await syncHealthArchive(true)
    // The forced call at 09:00:10 restarted the half minute. Now 31 seconds have passed, so even
    // an unforced call asks again, which makes three requests.
    at('2024-05-03T09:00:41')
    await syncHealthArchive()
    expect(fetched).toHaveBeenCalledTimes(3)
  })

  it('belongs to the person it began with', async () => {
    const first = syncHealthArchive(true)
    // The person changes while the first request is waiting. Its reply must be dropped before
    // anything is written, and the second call must not join it, which the openid in the sharing
    // key ensures.
    useUserStore().setToken('other', 'hao')
    const second = syncHealthArchive()
    expect(await first).toBeNull()
    expect(await second).toMatchObject({ profile: { nickname: '陈浩' } })
    expect(readItem('health_record_min')).toBeUndefined()
    expect(readItem('health_record_hao')).toMatchObject({ name: '陈浩' })

    useUserStore().setToken('token', 'min')
    // The cached archive, in memory and in storage, now belongs to hao, so there is nothing to
    // return to min.
    expect(getCachedHealthArchive()).toBeNull()
  })

  it.each(['before the archive was asked for', 'while it was being fetched'])(
    'does not bring back what was corrected %s',
    async when => {
      const sleep = (hours: number) => saveCheckinData('sleep', { hours, date: '2024-05-02' })
      const drink = (ml: number) => {
        const totals = { totalMl: ml, totalCups: ml / 250 }
        writeDay('water', { date: '2024-05-03', records: [{ id: 1, ml, cups: ml / 250 }], ...totals })
        saveCheckinData('water', { value: ml, ...totals })
      }
      const correct = () => {
        // Five seconds after the clock's start. In the second case this is later than the moment
        // the archive was requested, which marks the reply as older than the correction. In the
        // first case both times are equal, so the upload that is still pending has to protect it.
        at('2024-05-03T09:00:05')
        sleep(8)
        drink(250)
      }
      // The branch is taken from the wording of the case title, so a title that no longer starts
      // with "while" would silently run the other case.
      const isSentAtOnce = when.startsWith('while')
      setHealthRecordContext({
        getOpenid: () => 'min',
        syncCheckin: async () => (isSentAtOnce ? { code: 0 } : null),
      })
      if (!isSentAtOnce) correct()
      const syncing = syncHealthArchive(true)
      if (isSentAtOnce) correct()
      await sendPendingUploads()
      await syncing
      expect(getHealthRecord().checkinData).toMatchObject({ sleep: { hours: 8 }, water: { value: 250 } })
      // The server's 1200 is larger, but a correction downwards to 250 must win over the rule of
      // the larger total.
      expect(readDay('water', '2024-05-03')).toMatchObject({ totalMl: 250 })
    },
  )

  it('writes nothing when another window has signed in somebody else', async () => {
    // Only storage changes, as it does when another window signs in; the store of this one still
    // holds min. The sync compares both before it writes.
    storage.set('openid', 'hao')
    storage.set('token', 'other')
    expect(await syncHealthArchive(true)).toBeNull()
    // The record keys and the key of the cached archive both begin with health, so this covers the
    // two together.
    expect(itemKeys().filter(key => key.startsWith('health'))).toEqual([])
  })

  it.each([
    ['a refusal', { code: 500, message: '' }],
    ['no archive', { code: 0, data: null }],
    ['a page', '<html>'],
  ])('returns the last known archive after %s', async (_what, reply) => {
    await syncHealthArchive(true)
    const before = everything()
    // The earlier sync has filled the cache for the same token. Each of these replies holds no
    // archive, so the cached one is returned and nothing stored may change.
    archives['Bearer token'] = reply
    expect(await syncHealthArchive(true)).toEqual(zhouMin)
    expect(everything()).toEqual(before)
  })

  it('does not happen for a guest', async () => {
    // A token is present, so it is the openid alone that marks a guest and keeps the request from
    // being sent.
    useUserStore().setToken('token', 'local_1')
    expect(await syncHealthArchive(true)).toBeNull()
    expect(fetched).not.toHaveBeenCalled()
  })
})
