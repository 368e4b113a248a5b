import { pageAddress } from '@/kit/address'
import { readItem, removeItem, writeItem } from '@/kit/storage'
import { isObject, textOf, type Fields } from '@/lib/json'

const bodyDataKey = 'temp_scale_body_data'

interface Reported {
  weight?: number | string
  bmi?: number | string | null
  date?: string
  bodyData?: object | null
}

/** The address of a weight's report. Open it at once: the body composition is handed over through storage. */
export function prepareWeightReport({ weight, bmi, date, bodyData }: Reported, more: Record<string, string> = {}) {
  if (bodyData) writeItem(bodyDataKey, bodyData)
  else removeItem(bodyDataKey)
  const query = { weight: textOf(weight), bmi: textOf(bmi || ''), date: textOf(date), ...more }
  return pageAddress('/pages/health-checkin/weight/report', query)
}

/** The report page takes the body composition once, so that it never appears in another weight's report. */
export function takeReportedBodyData(): Fields {
  const stored = readItem(bodyDataKey)
  removeItem(bodyDataKey)
  return isObject(stored) ? stored : {}
}
