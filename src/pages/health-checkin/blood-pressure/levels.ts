/*
 * Sorts a blood pressure into named grades by fixed limits. Three scales share the same predicates
 * but serve different callers: detailed grades for statistics, shorter ones for the list, and a
 * plain low or high for counting abnormal readings. Each exported function packs its two numbers
 * into a `Pressure` and hands it to `judge` with its own scale. The order of the steps matters,
 * because one reading can meet several of them: 185/115 reaches every high limit, so the highest
 * comes first.
 */
import { judge, levelOf, type Level, type Scale } from '@/health/levels'

/** In mmHg. */
export interface Pressure {
  systolic: number
  diastolic: number
}

/** One of the two values is enough. */
export const reaches = (systolic: number, diastolic: number) => (reading: Pressure) =>
  reading.systolic >= systolic || reading.diastolic >= diastolic

/**
 * Each comparison with NaN is false, so a reading without a diastolic value is never low here,
 * though `eitherLow` can still hold through its systolic one.
 */
const bothLow = ({ systolic, diastolic }: Pressure) => systolic < 90 && diastolic < 60
const eitherLow = ({ systolic, diastolic }: Pressure) => systolic < 90 || diastolic < 60

// The scales differ in their limits and their words on purpose.

const sevenSteps: Scale<Pressure> = {
  steps: [
    [bothLow, levelOf('低血压', 'danger')],
    [reaches(180, 110), levelOf('三级高血压高危', 'danger')],
    [reaches(160, 100), levelOf('二级高血压中危', 'danger')],
    [reaches(140, 90), levelOf('一级高血压低危', 'warning')],
    [reaches(130, 85), levelOf('正常高值', 'warning')],
    [reaches(120, 80), levelOf('正常值', 'normal')],
  ],
  otherwise: levelOf('理想值', 'normal'),
}

/**
 * `eitherLow` comes after the high steps, so 150/55 is listed as 一级高血压 and only a reading such as
 * 110/55 as 偏低.
 */
const listSteps: Scale<Pressure, Level<'normal' | 'warn' | 'danger'>> = {
  steps: [
    [reaches(180, 110), levelOf('三级高血压', 'danger')],
    [reaches(160, 100), levelOf('二级高血压', 'danger')],
    [reaches(140, 90), levelOf('一级高血压', 'warn')],
    [reaches(120, 80), levelOf('正常高值', 'warn')],
    [eitherLow, levelOf('偏低', 'warn')],
  ],
  otherwise: levelOf('正常', 'normal'),
}

/**
 * Stricter about low readings than the list: 85/70 is neither here, since both values must be low,
 * while the list calls it 偏低.
 */
const sides: Scale<Pressure, 'low' | 'high' | 'neither'> = {
  steps: [
    [bothLow, 'low'],
    [reaches(140, 90), 'high'],
  ],
  otherwise: 'neither',
}

/** For the statistics. */
export const gradeBloodPressure = (systolic: number, diastolic: number) => judge(sevenSteps, { systolic, diastolic })

export const gradeBloodPressureForList = (systolic: number, diastolic: number) =>
  judge(listSteps, { systolic, diastolic })

/** Which of the abnormal readings it counts among. */
export const sideOfBloodPressure = (systolic: number, diastolic: number) => judge(sides, { systolic, diastolic })
