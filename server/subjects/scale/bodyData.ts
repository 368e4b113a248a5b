import type { BodyDataRequest, ScaleBodyData } from '@/services/scale'

/** The archive's type needs an object with any keys. A `Record` is assignable to that, an interface is not. */
export type BodyData = Record<keyof ScaleBodyData, number>

const kilosInPound = 0.453592

/** The kilograms in a data frame of the scale; undefined if the frame is invalid or the weight implausible. */
export function weightInFrame(hexString: string): number | undefined {
  if (!/^C0[\dA-F]{28}$/i.test(hexString)) return undefined
  const frame = Buffer.from(hexString, 'hex')
  const flags = frame.readUInt8(8)
  const divisor = [10, 1, 100, 10][(flags >> 1) & 3] ?? 10
  const shown = frame.readUInt16BE(2) / divisor
  const pounds = frame.readUInt8(2) * 14 + frame.readUInt8(3) / divisor
  // The scale shows kilograms, jin, pounds, or stones and pounds.
  const weight = [shown, shown / 2, shown * kilosInPound, pounds * kilosInPound][(flags >> 3) & 3] ?? 0
  return weight >= 5 && weight <= 250 ? weight : undefined
}

export type Body = Pick<BodyDataRequest, 'age' | 'height' | 'sex'> & { weight: number }

const clamp = (min: number, value: number, max: number) => Math.min(max, Math.max(min, value))

/** How many of the limits a value has reached. */
const bandOf = (value: number, limits: number[]) => limits.filter(limit => value >= limit).length

/** Estimates the body composition of an average person of this weight, height, age and sex. */
export function bodyDataOf({ weight, height, age, sex }: Body): BodyData {
  const squareMetres = (height / 100) ** 2
  const bmi = weight / squareMetres
  const fatRate = clamp(5, 1.39 * bmi + 0.16 * age - 10.3 * sex - 11, 50)
  const lean = weight * (1 - fatRate / 100)
  const rateOf = (kilos: number) => (kilos / weight) * 100
  const [muscle, water, bone, protein] = [0.56 * lean, 0.74 * lean, 0.055 * lean, 0.24 * lean]
  const idealWeight = 22 * squareMetres
  const idealFat = idealWeight * (sex ? 0.15 : 0.22)
  const fatBand = bandOf(fatRate, sex ? [10, 20] : [20, 32])
  const muscleBand = bandOf(rateOf(muscle), sex ? [40, 55] : [30, 45])
  const score = 100 - 4 * Math.abs(bmi - 22) - 1.5 * Math.max(0, fatRate - (sex ? 18 : 25))

  return roundToHundredths({
    BMI: bmi,
    fatRate,
    fatKg: weight - lean,
    muscleRate: rateOf(muscle),
    muscleKg: muscle,
    waterRate: rateOf(water),
    waterKg: water,
    boneRate: rateOf(bone),
    boneKg: bone,
    subcutaneousFatRate: 0.8 * fatRate,
    subcutaneousFatKg: 0.8 * (weight - lean),
    proteinPercentageRate: rateOf(protein),
    proteinPercentageKg: protein,
    visceralFat: Math.round(clamp(1, 0.6 * (bmi - 18) + 0.06 * age + 2 * sex, 30)),
    BMR: Math.round(370 + 21.6 * lean),
    obesityLevel: bandOf(bmi, [28, 32.5, 37.5]),
    healthLevel: 1 + bandOf(bmi, [18.5, 24, 28]),
    // Nine types: high, normal or low fat, each with low, normal or high muscle.
    bodyType: 1 + 3 * (2 - fatBand) + muscleBand,
    bodyAge: Math.round(clamp(18, age + (fatRate - (sex ? 18 : 26)) / 2, 100)),
    bodyScore: Math.round(clamp(40, score, 100)),
    notFatWeight: lean,
    controlWeight: idealWeight - weight,
    controlFatKg: idealFat - (weight - lean),
    controlMuscleKg: idealWeight - idealFat - lean,
  })
}

const roundToHundredths = (data: BodyData) =>
  Object.fromEntries(Object.entries(data).map(([name, value]) => [name, Math.round(value * 100) / 100])) as BodyData
