/*
 * Offers the values read from uploaded lab reports for import and turns the confirmed ones into
 * check-ins. A suggestion request runs the person's reports through groupOf, which sets the read
 * values beside the table of known metrics. An import checks the whole request first, then adds
 * the check-ins and notes the metric keys in the report's imported list. Both routes share that
 * list: it lowers the pending count and blocks a second import.
 */
import { toDateText } from '@/lib/dates'
import { isFilled, isObject, type Fields } from '@/lib/json'
import type { CheckinPath } from '@/services/checkins/kinds'
import type { LabCategory, LabGroup, LabImport, LabMetric } from '@/services/labReports'
import { reply, readBody, readDay, RequestError } from '../../http'
import { sampleTime } from '../../people'
import { defineSubject } from '../../subject'
import { addCheckin } from '../checkins'
import { reportsOfZhouMin } from './samples.content'

/** An uploaded report with the values that were read from it. It has the id of its attachment. */
export interface LabReport extends Pick<LabGroup, 'fileName' | 'hospital' | 'branch' | 'reportDate'> {
  id: number
  values: Pick<LabMetric, 'key' | 'value' | 'status' | 'snippet' | 'confidence'>[]
  /** Keys of the metrics that have become check-ins. */
  imported: string[]
  /** What else the report lists; no check-in takes these. */
  otherItems?: OtherItem[]
}

export interface OtherItem extends Pick<LabMetric, 'key' | 'cn' | 'abbr' | 'value' | 'unit' | 'refText'> {
  /** "正常", or how the value deviates. */
  flag?: string
}

declare module '../../store' {
  interface PersonState {
    labReports: { labReports: LabReport[] }
  }
}

/** The metrics that each tab of the hub can import from a report. */
const metrics: Record<LabCategory, LabMetric[]> = {
  'blood-pressure': [
    { key: 'bp', cn: '血压', abbr: 'BP', unit: 'mmHg', refText: '90-139/60-89' },
    { key: 'hr', cn: '心率', abbr: 'HR', unit: '次/分', refText: '60-100' },
  ],
  'blood-sugar': [{ key: 'glu', cn: '空腹血糖', abbr: 'GLU', unit: 'mmol/L', refText: '3.9-6.1' }],
  'blood-lipid': [
    { key: 'tc', cn: '总胆固醇', abbr: 'TC', unit: 'mmol/L', refText: '<5.2' },
    { key: 'tg', cn: '甘油三酯', abbr: 'TG', unit: 'mmol/L', refText: '<1.7' },
    { key: 'hdl', cn: '高密度脂蛋白', abbr: 'HDL-C', unit: 'mmol/L', refText: '>1.0' },
    { key: 'ldl', cn: '低密度脂蛋白', abbr: 'LDL-C', unit: 'mmol/L', refText: '<3.4' },
  ],
  weight: [
    { key: 'weight', cn: '体重', abbr: 'WT', unit: 'kg' },
    { key: 'bmi', cn: '体重指数', abbr: 'BMI', unit: 'kg/m²', refText: '18.5-23.9' },
  ],
}

/** The metrics of a tab; without one, of all tabs. */
const metricsOf = (category = '') =>
  Object.entries(metrics).flatMap(([name, ofTab]) => (!category || name === category ? ofTab : []))

export default defineSubject('labReports', {
  initialState: () => ({ labReports: [] }),
  // The reports take their imported lists along, so what was imported before a merge isn't offered
  // again.
  merge: (from, into) => ({ labReports: [...into.labReports, ...from.labReports] }),

  routes(api, store) {
    api.get('/health-record/attachment/lab-suggest', ctx => {
      const groups = ctx.var.person.labReports.map(report => groupOf(report, ctx.req.query('category')))
      return reply<LabGroup[]>(
        ctx,
        groups.filter(({ pendingCount }) => pendingCount > 0),
      )
    })

    api.post('/health-record/attachment/lab-import', async ctx => {
      const { person } = ctx.var
      const { attachmentId, date, values } = await readBody(ctx)
      const report = person.labReports.find(({ id }) => String(id) === String(attachmentId))
      if (!report) throw new RequestError(404, '没有找到这份报告，可能已被删除')
      const read = readValues(values)
      const keys = Object.keys(read)
      // One key that was imported before refuses the whole request, including its new values.
      if (keys.some(key => report.imported.includes(key))) throw new RequestError(409, '这些指标已经导入过了')
      const measured = new Date(`${readDay(date)}T00:00:00`)
      // checkinsOf runs to its end before the first addCheckin, so its refusal of a lone body-mass
      // index stores nothing. The keys are marked afterwards, once the check-ins exist.
      for (const [path, row] of checkinsOf(read)) addCheckin(store, person, path, row, measured)
      report.imported.push(...keys)
      return reply(ctx, null)
    })
  },

  samples: {
    zhouMin(person, store) {
      person.labReports = reportsOfZhouMin.map(({ daysAgo, ...report }) => ({
        ...report,
        id: store.newId(),
        reportDate: toDateText(sampleTime(store, daysAgo)),
        imported: [],
      }))
    },
  },
})

/** The report as one tab of the hub sees it; without a category, as all tabs do. */
export function groupOf(report: LabReport, category?: string): LabGroup {
  const { id, fileName, hospital, branch, reportDate, values, imported } = report
  const found = metricsOf(category).map((metric): LabMetric => {
    const read = values.find(({ key }) => key === metric.key)
    return { ...metric, ...read, missing: !read, imported: imported.includes(metric.key) }
  })
  // For a report with tc and tg but no hdl or ldl, the lipid tab lists four metrics and counts two
  // as pending.
  const pending = found.filter(metric => !metric.missing && !metric.imported)
  return { attachmentId: id, fileName, hospital, branch, reportDate, pendingCount: pending.length, metrics: found }
}

type Values = LabImport['values']

/**
 * The type check refuses a text such as '5.2', and the bound shuts out 0 as well as negative
 * numbers.
 */
const isAmount = (value: unknown) => typeof value === 'number' && Number.isFinite(value) && value > 0

function isValid(key: string, value: unknown): boolean {
  if (key === 'bp') return isObject(value) && isAmount(value.systolic) && isAmount(value.diastolic)
  // Searching the list, instead of looking the key up in an object, keeps inherited names such as
  // constructor from passing as metrics.
  return metricsOf().some(metric => metric.key === key) && isAmount(value)
}

function readValues(values: unknown): Values {
  const entries = Object.entries(isObject(values) ? values : {})
  // every is true for an empty list, so the length check is what refuses a request without values.
  const areValid = entries.length > 0 && entries.every(([key, value]) => isValid(key, value))
  if (!areValid) throw new RequestError(400, '请填写正确的指标数值')
  return values as Values
}

/** A pulse without a blood pressure is a check-in of its own. */
function checkinsOf({ bp, hr, glu, tc, tg, hdl, ldl, weight, bmi }: Values): [CheckinPath, Fields][] {
  // The index goes into the weight row below, and a row with bmi alone would pass the final
  // filter.
  if (bmi && !weight) throw new RequestError(400, '导入体重指数时，请一并填写体重')
  // The period is set just when there is a glucose value; on its own it would make an empty row
  // count as filled.
  const checkins: [CheckinPath, Fields][] = [
    ['blood-pressure', isObject(bp) ? { ...bp, heart_rate: hr } : {}],
    ['heart-rate', bp ? {} : { heart_rate: hr }],
    ['blood-sugar', { value: glu, period: glu && '空腹' }],
    ['blood-lipid', { total_cholesterol: tc, triglyceride: tg, hdl, ldl }],
    ['weight', { weight, bmi }],
  ]
  // Drops the rows in which nothing was entered. { hr: 70 } leaves just the heart-rate row; with
  // bp as well, the pulse joins the blood pressure row and the heart-rate row is dropped.
  return checkins.filter(([, row]) => Object.values(row).some(isFilled))
}
