import { judge, levelOf, type Level, type LevelType, type Scale } from '../levels'

/** In mmHg. */
export interface Pressure {
  systolic: number
  diastolic: number
}

/** One of the two values is enough. */
export const reaches = (systolic: number, diastolic: number) => (reading: Pressure) =>
  reading.systolic >= systolic || reading.diastolic >= diastolic

const bothLow = ({ systolic, diastolic }: Pressure) => systolic < 90 && diastolic < 60
/** Tested after the raised levels, so 125/55 is not low. */
export const eitherLow = ({ systolic, diastolic }: Pressure) => systolic < 90 || diastolic < 60

// These tables differ in their limits and words on purpose. The entry page's levels come with advice: see `analysis.ts`.

/** Used by the hub and by the notice about a recent dangerous reading. */
const hubScale: Scale<Pressure> = {
  steps: [
    [reaches(180, 110), levelOf('3级高血压', 'danger')],
    [reaches(160, 100), levelOf('2级高血压', 'danger')],
    [reaches(140, 90), levelOf('1级高血压', 'warning')],
    [reaches(120, 80), levelOf('正常高值', 'warning')],
    [eitherLow, levelOf('偏低', 'warning')],
  ],
  otherwise: levelOf('正常', 'normal'),
}

/** Used by the record list. */
const listScale: Scale<Pressure, Level<'normal' | 'warn' | 'danger'>> = {
  steps: [
    [reaches(180, 110), levelOf('三级高血压', 'danger')],
    [reaches(160, 100), levelOf('二级高血压', 'danger')],
    [reaches(140, 90), levelOf('一级高血压', 'warn')],
    [reaches(120, 80), levelOf('正常高值', 'warn')],
    [eitherLow, levelOf('偏低', 'warn')],
  ],
  otherwise: levelOf('正常', 'normal'),
}

/** Used by the statistics. */
const statisticsScale: Scale<Pressure> = {
  steps: [
    [bothLow, levelOf('低血压', 'danger')],
    [reaches(180, 110), levelOf('三级高血压高危', 'danger')],
    [reaches(160, 100), levelOf('二级高血压中危', 'danger')],
    [reaches(140, 90), levelOf('一级高血压低危', 'warning')],
    [reaches(130, 85), levelOf('正常高值', 'warning')],
    [reaches(120, 80), levelOf('正常值', 'normal')],
    [eitherLow, levelOf('偏低', 'warning')],
  ],
  otherwise: levelOf('理想值', 'normal'),
}

/** Used by the statistics to count and list the abnormal readings. */
const sideScale: Scale<Pressure, 'low' | 'high' | 'neither'> = {
  steps: [
    [bothLow, 'low'],
    [reaches(140, 90), 'high'],
  ],
  otherwise: 'neither',
}

/** Used by the statistics' chart. Unlike the counts, it marks every reading that the record list calls low. */
const markScale: Scale<Pressure, 'normal' | 'danger' | 'info'> = {
  steps: [
    [reaches(140, 90), 'danger'],
    [reaches(120, 80), 'normal'],
    [eitherLow, 'info'],
  ],
  otherwise: 'normal',
}

/** Used by the entry page's reference card, which has no row for a low reading. */
const referenceScale: Scale<Pressure, LevelType | undefined> = {
  steps: [
    [reaches(140, 90), 'danger'],
    [reaches(120, 80), 'warning'],
    [reading => !eitherLow(reading), 'normal'],
  ],
  otherwise: undefined,
}

const gradeBy =
  <Verdict>(scale: Scale<Pressure, Verdict>) =>
  (systolic: number, diastolic: number) =>
    judge(scale, { systolic, diastolic })

export const gradeBloodPressureForHub = gradeBy(hubScale)
export const gradeBloodPressureForList = gradeBy(listScale)
export const gradeBloodPressure = gradeBy(statisticsScale)
export const sideOfBloodPressure = gradeBy(sideScale)
export const markOfBloodPressure = gradeBy(markScale)
export const referenceRowOf = gradeBy(referenceScale)
