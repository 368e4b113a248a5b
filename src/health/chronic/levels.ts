// Used by the home pages of the three diseases. Their limits and words differ from the check-in pages' on purpose.
import { below, from, judge, type LevelType, type Scale } from '../levels'
import { levelIn, measuredValue, type LipidTest } from '../lipids/levels'
import { eitherLow, reaches, type Pressure } from '../pressure/levels'

export interface LevelBadge<Code extends string = string> {
  level: Code
  label: string
  levelType: LevelType
}

const badge = <Code extends string>(level: Code, label: string, levelType: LevelType): LevelBadge<Code> => ({
  level,
  label,
  levelType,
})

export type PressureGrade = 'normal' | 'elevated' | 'grade1' | 'grade2' | 'grade3'

const pressureScale: Scale<Pressure, LevelBadge<PressureGrade | 'low'>> = {
  steps: [
    [reaches(180, 110), badge('grade3', '高血压3级', 'danger')],
    [reaches(160, 100), badge('grade2', '高血压2级', 'danger')],
    [reaches(140, 90), badge('grade1', '高血压1级', 'warning')],
    [reaches(120, 80), badge('elevated', '正常高值', 'warning')],
    [eitherLow, badge('low', '偏低', 'warning')],
  ],
  otherwise: badge('normal', '正常', 'normal'),
}

export const pressureBadge = (reading: Pressure) => judge(pressureScale, reading)

/** Whatever the period of the measurement. */
const sugarScale: Scale<number, LevelBadge<'danger' | 'high' | 'elevated' | 'normal' | 'low'>> = {
  steps: [
    [from(16.7), badge('danger', '严重高血糖', 'danger')],
    [from(11.1), badge('high', '血糖偏高', 'danger')],
    [from(7), badge('elevated', '糖耐量异常', 'warning')],
    [below(3.9), badge('low', '低血糖', 'danger')],
  ],
  otherwise: badge('normal', '正常', 'normal'),
}

/** Without a value there is no level. */
export const sugarBadge = (value: number | undefined) => (value ? judge(sugarScale, value) : undefined)

const gradedLipids = ['totalCholesterol', 'ldl', 'triglyceride'] as const

const lipidScale: Scale<LevelType[], LevelBadge<'high' | 'elevated' | 'normal'>> = {
  steps: [
    [levels => levels.includes('danger'), badge('high', '血脂异常', 'danger')],
    [levels => levels.includes('warning'), badge('elevated', '边缘升高', 'warning')],
  ],
  otherwise: badge('normal', '正常', 'normal'),
}

/** HDL plays no part. A test without any value has no level, and neither has one whose only value is a low HDL. */
export function lipidBadge(test: LipidTest) {
  const levels = gradedLipids.filter(kind => measuredValue(test, kind)).map(kind => levelIn(test, kind))
  const hasNormalHdl = measuredValue(test, 'hdl') && levelIn(test, 'hdl') === 'normal'
  return levels.length || hasNormalHdl ? judge(lipidScale, levels) : undefined
}

/** While the latest reading is like this, no page may praise the control of the disease. */
export const isLowOrDangerous = ({ level, levelType }: LevelBadge) => level === 'low' || levelType === 'danger'
