import type { Pressure } from './levels'

/** Why the reading can't be saved, if there is a reason. A pressure of 0 wasn't typed; the pulse is optional. */
export function validatePressure({ systolic, diastolic, pulse }: Pressure & { pulse?: number }): string | undefined {
  if (!systolic) return '请输入收缩压'
  if (!diastolic) return '请输入舒张压'
  if (systolic < 60 || systolic > 250) return '收缩压数值不正确'
  if (diastolic < 40 || diastolic > 180) return '舒张压数值不正确'
  return impossibleReading({ systolic, diastolic, pulse })
}

/** Why nobody can have this reading, whatever range a form accepts for the two pressures. */
export function impossibleReading({ systolic, diastolic, pulse }: Pressure & { pulse?: number }): string | undefined {
  if (systolic <= diastolic) return '收缩压应大于舒张压，请确认'
  if (pulse !== undefined && (pulse < 20 || pulse > 250)) return '请输入有效的脉搏'
}
