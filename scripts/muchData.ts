/*
 * Fills a data file for measurements under load. It opens a back end on that file, replaces the
 * sample person's weights and then multiplies the records she already has, all in memory until the
 * store is saved. An error on the way therefore leaves these changes unsaved.
 */
import { localDateTimeText } from '@/lib/dates'
import { createBackEnd } from '../server/app'
import { sampleTime, zhouMin } from '../server/people'
import type { Person, Store } from '../server/store'
import { sampleTexts } from '../server/subjects/attachments/recognition.content'
import { addCheckin } from '../server/subjects/checkins'
import { bodyDataOf } from '../server/subjects/scale/bodyData'

/** Writes a data file in which the sample person has many weights and medical records. Returns the weights. */
export function writeMuchData(dataFile: string) {
  const { store } = createBackEnd({ dataFile })
  const person = zhouMin(store)
  addWeights(store, person)
  addRecords(store, person)
  store.save()
  return person.vitals.weight
}

/** 2,000 weights, two a day, 500 of them from her scale. */
function addWeights(store: Store, person: Person) {
  const mac = person.scales[0]?.mac
  person.vitals.weight = []
  person.weighings = []
  for (let index = 1999; index >= 0; index--) {
    // Index 1999 gives 1000 and 07:00, 1998 gives 1000 and 21:00, and 0 gives 1 and 21:00: the
    // morning comes before the evening.
    const time = sampleTime(store, 1 + Math.floor(index / 2), index % 2 ? '07:00' : '21:00')
    // Falls slowly with a wobble of up to 1: index 1999 gives 67.8, index 0 gives 62.
    const weight = Number((62 + index / 400 + Math.sin(index)).toFixed(1))
    addCheckin(store, person, 'weight', { weight }, time)
    if (index >= 500) continue
    const bodyData = bodyDataOf({ weight, height: 160, age: 54, sex: 0 })
    // The loop ends with the newest weight, so `unshift` leaves the newest weighing first.
    person.weighings.unshift({ id: store.newId(), weight, mac, bodyData, measureTime: localDateTimeText(time) })
  }
}

/** 100 records and 50 attachments of each kind. Half of the physical exams are read from their attachment. */
function addRecords(store: Store, person: Person) {
  const copies = <Row>(count: number, row: Row) => Array.from({ length: count }, () => ({ ...row, id: store.newId() }))
  const picture = person.attachments.find(({ name }) => name.endsWith('.png'))
  const [report] = person.labReports
  if (!picture || !report) throw new Error('The sample person has no picture or no lab report to copy')
  // Where a kind occurs more than once, its last record is the one copied.
  const oneOfEachKind = new Map(person.medicalRecords.map(record => [record.kind, record]))
  person.medicalRecords = [...oneOfEachKind].flatMap(([kind, record]) =>
    copies(kind === 'physical-exam' ? 50 : 100, record),
  )
  const recordTypes = Object.keys(sampleTexts) as (keyof typeof sampleTexts)[]
  person.attachments = recordTypes.flatMap(recordType => copies(50, { ...picture, recordType }))
  const exams = person.attachments.filter(({ recordType }) => recordType === 'physical_exam')
  // Each report takes the id of its attachment. These 50 and the 50 copied records make 100
  // physical exams.
  person.labReports = exams.map(({ id }) => ({ ...report, id }))
}
