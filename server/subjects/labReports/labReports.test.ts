/*
 * Drives the suggestion and import routes through a started back end and checks which values are
 * offered, what becomes a check-in and what is refused. withReport signs a person in, places one
 * report in the store and returns three helpers that carry that person's token. An import is
 * judged by its effects: the recent check-ins in the archive and the values still on offer.
 */
import { describe, expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import type { LabCategory, LabGroup, LabImport } from '@/services/labReports'
import { startBackEnd } from '../../testClient'
import type { LabReport } from '.'

const report: LabReport = {
  id: 7,
  fileName: '体检报告.jpg',
  hospital: '市第一人民医院',
  reportDate: '2024-05-02',
  imported: [],
  values: [
    { key: 'bp', value: { systolic: 145, diastolic: 92 } },
    { key: 'glu', value: 5.8, status: '正常' },
    { key: 'tc', value: 5.5, status: '边缘升高' },
    { key: 'tg', value: 1.2 },
  ],
}

async function withReport() {
  const { send, signIn, store } = startBackEnd()
  const { token } = await signIn('13912345678')
  // Written straight into the store, as no upload is made here. An import pushes keys into the
  // report's imported list, so without the clone they would carry over into the next test.
  Object.assign(store.records.people[0] ?? {}, { labReports: [structuredClone(report)] })
  return {
    suggest: async (category: LabCategory | '') =>
      (await send<LabGroup[]>(`/health-record/attachment/lab-suggest?category=${category}`, { token })).data,
    importValues: (values: object, rest: Partial<LabImport> = {}) => {
      const body = { attachmentId: 7, date: '2024-05-02', values, ...rest }
      return send('/health-record/attachment/lab-import', { body, token })
    },
    vitals: async () => (await send<ServerArchive>('/health-record/full', { token })).data?.vitals ?? {},
  }
}

describe('the values of an uploaded report', () => {
  it('are offered to the tab that they belong to', async () => {
    const { suggest } = await withReport()
    const [group] = (await suggest('blood-lipid')) ?? []
    expect(group).toMatchObject({
      attachmentId: 7,
      hospital: '市第一人民医院',
      reportDate: '2024-05-02',
      pendingCount: 2,
    })
    // hdl and ldl are listed without a value and marked missing, and the pending count of 2 leaves
    // them out.
    expect(group?.metrics.map(({ key, value, missing }) => [key, value, missing])).toEqual([
      ['tc', 5.5, false],
      ['tg', 1.2, false],
      ['hdl', undefined, true],
      ['ldl', undefined, true],
    ])
    expect(await suggest('weight')).toEqual([])
    // Without a tab, all four read values count: bp, glu, tc and tg.
    expect(await suggest('')).toMatchObject([{ pendingCount: 4 }])
  })

  it('become check-ins of the day of the report, once', async () => {
    const { suggest, importValues, vitals } = await withReport()
    // tg is changed from the read 1.2 to 1.3, and hdl wasn't read at all; the archive must show
    // the values that were sent.
    expect(await importValues({ tc: 5.5, tg: 1.3, hdl: 1.4 })).toMatchObject({ code: 0 })
    // ldl is still missing from the report, but a missing metric isn't pending, so the group
    // disappears.
    expect(await suggest('blood-lipid')).toEqual([])
    expect(await importValues({ tc: 5.5 })).toMatchObject({ code: 409 })
    await importValues({ bp: { systolic: 145, diastolic: 92 }, hr: 70, glu: 5.8, weight: 63, bmi: 24.6 })
    expect(await suggest('')).toEqual([])
    expect(await vitals()).toMatchObject({
      bloodLipid: { recent: [{ total_cholesterol: 5.5, triglyceride: 1.3, hdl: 1.4, measure_date: '2024-05-02' }] },
      bloodPressure: {
        recent: [{ systolic: 145, diastolic: 92, heart_rate: 70, measure_time: '2024-05-02 00:00:00' }],
      },
      bloodSugar: { recent: [{ value: 5.8, period: '空腹', measure_time: '2024-05-02 00:00:00' }] },
      weight: { recent: [{ weight: 63, bmi: 24.6, measure_date: '2024-05-02' }] },
    })
  })

  // The tc: 5 beside half a blood pressure is valid by itself and shows that one bad value holds
  // back the good ones. The body-mass index passes the value check and is refused when the
  // check-ins are built.
  it.each<[string, object, Partial<LabImport>, number]>([
    ['half a blood pressure', { tc: 5, bp: { systolic: 120 } }, {}, 400],
    ['a diastolic value of 0', { bp: { systolic: 120, diastolic: 0 } }, {}, 400],
    ['a value below 0', { tc: -5 }, {}, 400],
    ['a text', { tc: '5.2' }, {}, 400],
    ['an unknown metric', { constructor: 5 }, {}, 400],
    ['no value', {}, {}, 400],
    ['a body-mass index without a weight', { bmi: 24 }, {}, 400],
    ['a day that does not exist', { tc: 5 }, { date: '2024-02-30' }, 400],
    ['no day', { tc: 5 }, { date: '' }, 400],
    ['an unknown report', { tc: 5 }, { attachmentId: 8 }, 404],
  ])('are all rejected with %s', async (_what, values, rest, code) => {
    const { suggest, importValues, vitals } = await withReport()
    expect(await importValues(values, rest)).toMatchObject({ code, message: expect.stringMatching(/./) })
    // No check-in of any kind was added, and the four values remain on offer, so a refused import
    // must leave no half-done work.
    expect(Object.values(await vitals()).flatMap(({ recent }) => recent)).toEqual([])
    expect(await suggest('')).toMatchObject([{ pendingCount: 4 }])
  })
})
