/*
 * Turns the typed texts into a blood pressure reading and takes it through preview, validation, a
 * confirming question and the request body. These steps all parse with `readingOf`, so they judge
 * the same numbers that are sent.
 */
import type { RecordForm, Typed } from '@/components/chronic/home/disease'
import { pressurePeriods } from '@/health/chronic/diseases'
import { pressureBadge } from '@/health/chronic/levels'
import type { Pressure } from '@/health/pressure/levels'
import { impossibleReading } from '@/health/pressure/validation'
import { leadingInteger } from '@/lib/typedNumber'
import { recordHypertension, type NewPressure, type PressureReceipt } from '@/services/chronic/hypertension'
import { currentOpenid } from '@/utils/identity'
import { showAssessment } from './assessment'

/**
 * A blank heart rate is undefined rather than a failed number, because the field is optional.
 */
const readingOf = ({ systolic = '', diastolic = '', heartRate = '' }: Typed) => ({
  systolic: leadingInteger(systolic),
  diastolic: leadingInteger(diastolic),
  pulse: heartRate.trim() ? leadingInteger(heartRate) : undefined,
})

/**
 * The limits themselves are allowed: 300/200 passes, 301/200 doesn't.
 */
const isInRange = ({ systolic, diastolic }: Pressure) =>
  systolic >= 50 && systolic <= 300 && diastolic >= 30 && diastolic <= 200

export const pressureForm: RecordForm<NewPressure, PressureReceipt> = {
  fields: [
    { name: 'systolic', label: '收缩压', placeholder: '120', unit: 'mmHg' },
    { name: 'diastolic', label: '舒张压', placeholder: '80', unit: 'mmHg' },
    { name: 'heartRate', label: '心率（选填）', placeholder: '72', unit: 'bpm' },
  ],
  periods: {
    options: pressurePeriods.map(({ code, emoji, word }) => ({ value: code, label: `${emoji} ${word}` })),
    initial: 'random',
  },
  notePlaceholder: '如：运动后测量',

  preview(typed) {
    const reading = readingOf(typed)
    // A pair such as 75/80 gets no badge, since the systolic value must be the higher one.
    if (reading.diastolic <= 0 || reading.systolic <= reading.diastolic) return undefined
    const badge = pressureBadge(reading)
    // A value that is still being typed, such as the 7 of 75, is not a low pressure.
    return badge.level === 'low' && !isInRange(reading) ? undefined : badge
  },

  validate(typed) {
    const reading = readingOf(typed)
    // Only a pair within the range reaches `impossibleReading`, which has the last word.
    return isInRange(reading) ? impossibleReading(reading) : '请输入有效血压值'
  },

  question(typed) {
    const { systolic, diastolic } = readingOf(typed)
    // One high value is enough to ask: 201/80 does, 200/120 doesn't. Without a question the result
    // is undefined.
    if (systolic > 200 || diastolic > 120) return `您输入的血压 ${systolic}/${diastolic} 数值偏高，确认记录吗？`
  },

  bodyOf(typed, memberId) {
    // The default replaces undefined, so a blank heart rate is sent as null.
    const { systolic, diastolic, pulse = null } = readingOf(typed)
    const { period = '', note = '' } = typed
    return { openid: currentOpenid(), memberId, systolic, diastolic, heartRate: pulse, period, note }
  },

  send: recordHypertension,

  async afterSave({ assessment }, wait) {
    if (assessment) await showAssessment(assessment, wait)
  },
}
