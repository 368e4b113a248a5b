/*
 * Puts a health profile into the words of the health picture: score, fitness age, points of
 * attention, body values and habits. Each part leaves out what the profile doesn't know, so a
 * nearly empty profile gives short or empty lists and no placeholders.
 */
import { normalizeHeightCm } from '@/health/body/bmi'
import { healthScoreOf } from '@/health/profile/score'
import { ageTags, conditionTags, weightTag } from '@/health/profile/tags'
import type { HealthProfile } from '@/health/profile/types'

interface HealthPicture {
  healthScore: number
  /** Missing until the age is known. */
  fitnessAge: { years: string; status: string } | undefined
  /** What needs attention, and the weight once it is known. */
  levels: { text: string; type: 'normal' | 'warning' | 'danger' }[]
  tags: string[]
  /** Advice on exercise and diet. */
  habits: { label: string; value: string }[]
}

/** A person's health profile in words. Unknown values are left out. */
export function describeHealth(person: HealthProfile): HealthPicture {
  const { age, fitnessAge, fitnessAgeStatus, exerciseLevel } = person
  // Without an age, a normal level is not shown as known; a low one is. Otherwise the value
  // becomes an empty text, and the filter below drops the whole habit.
  const isLevelKnown = age !== null || exerciseLevel === 'low'
  return {
    healthScore: healthScoreOf(person),
    fitnessAge: fitnessAge === null ? undefined : { years: fitnessAge.toFixed(1), status: fitnessAgeStatus },
    levels: [...weightLevel(person), ...conditionTags(person).map(text => ({ text, type: 'warning' as const }))],
    tags: age === null ? bodyTags(person) : [...ageTags(person), ...bodyTags(person)],
    habits: [
      { label: '适宜运动强度', value: isLevelKnown ? exerciseLevels[exerciseLevel] : '' },
      { label: '饮食注意', value: person.dietRestrictions.map(restriction => diets[restriction]).join('、') },
    ].filter(({ value }) => value),
  }
}

const exerciseLevels = { low: '较低', normal: '正常' }

const diets = {
  'low-salt': '低盐',
  'low-sugar': '低糖',
  'low-fat': '低脂',
  'low-calorie': '低热量',
  'high-fiber': '高纤维',
}

/**
 * Too little weight is marked like overweight; only obesity counts as danger.
 */
const weightStatusTypes = { obese: 'danger', overweight: 'warning', underweight: 'warning', normal: 'normal' } as const

function weightLevel({ weightStatus }: HealthProfile): HealthPicture['levels'] {
  // Leaving early also narrows the type, so the table above needs no entry for `unknown`.
  if (weightStatus === 'unknown') return []
  return [{ text: weightTag({ weightStatus }), type: weightStatusTypes[weightStatus] }]
}

/**
 * A missing value makes `&&` yield that value, such as null or 0, instead of a text, and the
 * filter removes it. The height is brought to centimetres first, so 1.6 reads as 160 cm.
 */
function bodyTags({ height, weight, bmi }: HealthProfile): string[] {
  const cm = normalizeHeightCm(height)
  return [cm && `${cm} cm`, weight && `${weight} kg`, bmi && `BMI ${bmi.toFixed(1)}`].filter(
    tag => typeof tag === 'string',
  )
}
