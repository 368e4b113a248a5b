/*
 * Rates entries in the different forms in which they are stored and checks score, status and
 * summary. It also covers the cut to five suggestions, an entry that can't be rated, and the
 * choice between several entries of one day.
 */
import { expect, it } from 'vitest'
import { analyzeLatest, analyzePoop } from './analysis'

const fine = '各项指标都很正常，继续保持健康的生活习惯'

// An entry without a duration gets no points for it: 30 + 25 + 25 = 80, just enough for the best
// status. A feeling of null or 0 counts as answer 1.
it.each<[what: string, entry: object, score: number, status: string, summary: string]>([
  ['all is well', { shapeId: 4, colorId: 4, feeling: 1, duration: 'short' }, 100, '很健康', fine],
  ['dark brown', { shapeId: 4, colorId: 5, feeling: 1, duration: 'short' }, 95, '很健康', fine],
  [
    'one small issue',
    { shapeId: 4, colorId: 4, feeling: 2, duration: 'short' },
    90,
    '基本正常',
    '主要问题：排便一般，略有不畅',
  ],
  [
    'everything is wrong',
    { shapeId: 1, colorId: 7, feeling: 3, duration: 'long' },
    0,
    '建议就医',
    '主要问题：形态偏硬，有便秘倾向、颜色偏黑，可能上消化道出血、排便困难，有便秘症状、排便时间过长',
  ],
  ['from the entry page', { typeId: 4, colorId: 3, feeling: 1 }, 80, '很健康', fine],
  ['only that page’s required answers', { typeId: 4, colorId: 3, feeling: null }, 80, '很健康', fine],
  ['hard, and nothing else known', { typeId: 1, colorId: 4 }, 50, '需要关注', '主要问题：形态偏硬，有便秘倾向'],
  ['from another device', { shapeId: 4, shape: 4, colorId: 4, color: 4, feeling: 0, amount: 0 }, 80, '很健康', fine],
  [
    'blood, all else well',
    { shapeId: 4, colorId: 8, feeling: 1, duration: 'short' },
    75,
    '建议就医',
    '主要问题：颜色偏红，可能下消化道出血',
  ],
])('rates an entry: %s', (_, entry, score, status, summary) => {
  expect(analyzePoop({ date: '2026-03-12', ...entry })).toMatchObject({ score, status, summary })
})

it('keeps the first five suggestions, the advice on bleeding among them', () => {
  const worst = analyzePoop({ date: '2026-03-12', shapeId: 1, colorId: 7, feeling: 3, duration: 'long' })
  expect(worst?.suggestions).toHaveLength(5)
  expect(worst?.suggestions[0]).toBe('您的排便状态异常明显，建议及时就医检查')
  // It is the fifth and last one kept, after the lead and three tips on shape.
  expect(worst?.suggestions).toContain('如果持续黑便且没有吃含铁食物，建议立即就医')
})

it('does not rate an entry without a shape', () => {
  expect(analyzePoop({ date: '2026-03-12', shapeId: null })).toBeNull()
})

// Entries come newest first. The alarm holds within the day of the first entry; once a newer day
// begins, the older one is ignored.
it('keeps the alarm when a healthy entry follows on the same day', () => {
  const healthy = { date: '2026-03-12', shapeId: 4, colorId: 4 }
  const blood = { ...healthy, colorId: 8 }
  expect(analyzeLatest([healthy, blood])?.status).toBe('建议就医')
  expect(analyzeLatest([{ ...healthy, date: '2026-03-13' }, blood])?.status).toBe('很健康')
})
