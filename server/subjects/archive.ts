/*
 * Builds the full health record of the signed-in person in one reply, from the stored fields, the
 * current values and the recent rows. Lists are expected newest first: `currentOf` takes the first
 * row as the current one, and the slices keep the start of a list, so a list in another order
 * would bring up old values.
 */
import { localDateTimeText } from '@/lib/dates'
import type { ServerArchive } from '@/services/healthArchive'
import { reply } from '../http'
import type { Person } from '../store'
import { defineSubject } from '../subject'
import { pointsOf } from './dailyTasks'
import { contactPhoneOf } from './profile'

/** The app stores at most this many rows of a kind. */
const maxRows = 500

export default defineSubject('archive', {
  routes(api, store) {
    api.get('/health-record/full', ctx => reply<ServerArchive>(ctx, archiveOf(ctx.var.person, store.now())))
  },
})

function archiveOf(person: Person, now: Date): ServerArchive {
  const { name, gender, birthday, height, weight, avatar } = person.profile
  const points = pointsOf(person)
  return {
    profile: {
      nickname: name,
      gender,
      birthday,
      height,
      weight,
      phone: contactPhoneOf(person),
      avatar,
      points,
      vip_level: 0,
    },
    basicInfo: person.basicInfo,
    medicalHistory: person.medicalHistory,
    current: currentOf(person),
    vitals: recentVitals(person),
    scale: { recent: person.weighings.slice(0, maxRows) },
    gene: null,
    dataCompleteness: { percentage: completeness(person) },
    serverTime: localDateTimeText(now),
  }
}

/**
 * The kinds come from `vitals` as stored, so a new kind of check-in appears here by itself. Of 620
 * rows, the first 500 go out.
 */
const recentVitals = ({ vitals }: Person) =>
  Object.fromEntries(
    Object.entries(vitals).map(([kind, rows]) => [kind, { recent: rows.slice(0, maxRows) }]),
  ) as ServerArchive['vitals']

function currentOf({ profile, vitals, weighings }: Person): ServerArchive['current'] {
  const pressure = vitals.bloodPressure?.[0]
  const sugar = vitals.bloodSugar?.[0]
  const lipid = vitals.bloodLipid?.[0]
  // A weight typed into the profile later has no check-in, and so no BMI or time.
  const weighing = vitals.weight?.find((row, index) => index === 0 && Number(row.weight) === Number(profile.weight))
  // The weight comes from the profile, BMI and time from the newest check-in if both weights
  // agree: 62.5 and '62.5' do; 62.5 and '61' don't, which leaves those two fields undefined. Body
  // composition may be older than the weight, as it is taken from the first weighing that has body
  // data.
  return {
    height: profile.height,
    weight: profile.weight,
    bmi: weighing?.bmi,
    weightMeasureTime: weighing?.measure_time,
    bodyComposition: weighings.find(({ bodyData }) => bodyData)?.bodyData,
    bloodPressure: pressure && {
      systolic: pressure.systolic,
      diastolic: pressure.diastolic,
      heartRate: pressure.heart_rate,
      measureTime: pressure.measure_time,
    },
    bloodSugar: sugar && { value: sugar.value, period: sugar.period, measureTime: sugar.measure_time },
    bloodLipid: lipid && {
      totalCholesterol: lipid.total_cholesterol,
      triglyceride: lipid.triglyceride,
      hdlCholesterol: lipid.hdl,
      ldlCholesterol: lipid.ldl,
      measureDate: lipid.measure_date,
    },
  }
}

/** The percentage of the basic values that are filled in. */
function completeness({ profile, vitals }: Person): number {
  const { name, gender, birthday, height, weight } = profile
  const { bloodPressure, bloodSugar, bloodLipid, sleep, exercise } = vitals
  // The ten values count equally, so four that are present give 40. Dividing by the list's own
  // length keeps the top at 100 when a value is added.
  const wanted = [name, gender, birthday, height, weight, bloodPressure, bloodSugar, bloodLipid, sleep, exercise]
  return (wanted.filter(Boolean).length / wanted.length) * 100
}
