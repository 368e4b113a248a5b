/*
 * Fetches the latest weighings and reshapes each record into a row for the page. Weight and BMI
 * become numbers or text, the time is formatted, and figures without a value are left out.
 */
import { toDateText } from '@/lib/dates'
import { isFilled, isObject, textOf } from '@/lib/json'
import { formatFixed2, numberOf } from '@/lib/numbers'
import { formattedTime } from '@/services/checkins'
import type { ScaleRecord } from '@/services/healthArchive'
import { replyList } from '@/services/http'
import { scaleApi } from '@/services/scale'

export type Weighing = ReturnType<typeof weighingOf>

/** The ten latest; null when they don't arrive. */
export const fetchWeighings = async () => replyList(await scaleApi.scaleHistory(1, 10))?.map(weighingOf) ?? null

function weighingOf(record: ScaleRecord) {
  // The time of measuring goes before the time when the record was created, which only fills in
  // when the first is missing.
  const createTime = textOf(record.measureTime || record.created_at)
  const date = toDateText(createTime)
  const bodyData = isObject(record.bodyData) ? record.bodyData : null
  // For the two rates and the score 0 means unknown: they become empty text and drop out in the
  // filter below. A visceral fat of 0 is a real figure and stays.
  const figures = [
    { label: '体脂', value: percentText(bodyData?.fatRate) },
    { label: '肌肉', value: percentText(bodyData?.muscleRate) },
    { label: '内脏脂', value: textOf(bodyData?.visceralFat) },
    { label: '得分', value: textOf(bodyData?.bodyScore || '') },
  ]
  return {
    id: record.id,
    weight: numberOf(record.weight),
    bmi: numberOf(record.bmi) ? numberOf(record.bmi).toFixed(1) : '',
    date,
    createTime,
    timeText: formattedTime({ date, createTime }),
    bodyData,
    figures: figures.filter(({ value }) => isFilled(value)),
  }
}

/**
 * 36.4 gives "36.40%", and 0 gives empty text.
 */
const percentText = (rate: unknown) => (numberOf(rate) ? `${formatFixed2(rate)}%` : '')
