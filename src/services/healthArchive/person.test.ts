/*
 * Checks how allergy histories of differing shape are read as text, and how typed allergies
 * survive a new text from the server.
 */
import { expect, it } from 'vitest'
import { allergyText, takeBasicInfo } from './person'

it.each([
  ['青霉素', '青霉素'],
  ['["花粉",""]', '花粉'],
  [['花粉', null, ' 尘螨 '], '花粉、尘螨'],
  ['{"has":false,"detail":"青霉素"}', ''],
  [{ has: true, content: '海鲜' }, '海鲜'],
  ['"青霉素"', '青霉素'],
  ['null', ''],
  ['123', '123'],
  [null, ''],
])('the allergy history %j reads "%s"', (history, text) => {
  expect(allergyText(history)).toBe(text)
})

// In the last case 花粉 came from the server's earlier text and goes with it, 海鲜 is in the new one,
// and only 磺胺 is added behind. In the fourth nothing changed on the server, so the typed text
// keeps even its comma.
it.each([
  { typed: '', before: '', now: '青霉素', kept: '青霉素' },
  { typed: '磺胺', before: '', now: '海鲜', kept: '海鲜、磺胺' },
  { typed: '磺胺', before: '', now: null, kept: '磺胺' },
  { typed: '花粉，磺胺', before: '花粉', now: '花粉', kept: '花粉，磺胺' },
  { typed: '花粉，磺胺, 海鲜', before: '花粉', now: '海鲜', kept: '海鲜、磺胺' },
])('keeps the typed allergies "$typed" when the server’s go from "$before" to $now', ({ typed, before, now, kept }) => {
  const record = { basicInfo: { allergies: typed }, _serverArchive: { allergies: before } }
  takeBasicInfo(record, {}, { medicalHistory: { allergy_history: now } })
  expect(record.basicInfo.allergies).toBe(kept)
})
