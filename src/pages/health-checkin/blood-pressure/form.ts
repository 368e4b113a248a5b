import type { Pressure } from './levels'

export const periods = [
  { value: 'morning', label: '晨起' },
  { value: 'noon', label: '中午' },
  { value: 'evening', label: '睡前' },
]

export const contextTags = ['头晕头疼', '恶心呕吐', '胸闷气短', '运动', '吸烟', '饮酒', '熬夜', '服药后', '服药前']

/** Why the reading can't be saved, if there is a reason. 0 is a value that wasn't typed. */
export function validatePressure({ systolic, diastolic }: Pressure): string | undefined {
  if (!systolic) return '请输入收缩压'
  if (!diastolic) return '请输入舒张压'
  if (systolic < 60 || systolic > 250) return '收缩压数值不正确'
  if (diastolic < 40 || diastolic > 180) return '舒张压数值不正确'
}
