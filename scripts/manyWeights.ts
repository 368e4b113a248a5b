/*
 * Replaces the sample person's weights and weighings with generated ones and saves the store. The
 * wave from `Math.sin` makes neighbouring weights differ.
 */
import { localDateTimeText } from '@/lib/dates'
import { createBackEnd } from '../server/app'
import { sampleTime, zhouMin } from '../server/people'
import { addCheckin } from '../server/subjects/checkins'
import { bodyDataOf } from '../server/subjects/scale/bodyData'

/** Writes a data file in which the sample person has 2,000 weights, two a day, 500 of them from her scale. */
export function writeManyWeights(dataFile: string) {
  const { store } = createBackEnd({ dataFile })
  const person = zhouMin(store)
  const mac = person.scales[0]?.mac
  person.vitals.weight = []
  person.weighings = []
  // Index 1999 is the 07:00 weight of day 1000 and index 0 the 21:00 weight of day 1. Without the
  // wave, weights fall from about 67 to 62.
  for (let index = 1999; index >= 0; index--) {
    const time = sampleTime(store, 1 + Math.floor(index / 2), index % 2 ? '07:00' : '21:00')
    const weight = Number((62 + index / 400 + Math.sin(index)).toFixed(1))
    addCheckin(store, person, 'weight', { weight }, time)
    if (index >= 500) continue
    const bodyData = bodyDataOf({ weight, height: 160, age: 54, sex: 0 })
    person.weighings.unshift({ id: store.newId(), weight, mac, bodyData, measureTime: localDateTimeText(time) })
  }
  store.save()
  return person.vitals.weight
}
