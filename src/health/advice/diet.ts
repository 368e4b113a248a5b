/*
 * Turns a profile and a health record into the dietary `Suggestion`. The calorie estimate and the
 * potassium level are worked out first, because the rules test both. The gathered lists are then
 * adjusted, and `present` gives them titles in display order. The fallback goes through the same
 * `present`, so both results have the same shape.
 */
import { normalizeHeightCm } from '../body/bmi'
import { basalMetabolicRate } from '../body/metrics'
import { assessPotassiumPolicy, toNameList } from '../potassium/policy'
import { ageTags, conditionTags, weightTag } from '../profile/tags'
import type { HealthProfile } from '../profile/types'
import type { HealthRecord } from '../record'
import { balancedDiet, dietParts, dietRules, richInPotassium, simpleDiet, type DietRule } from './diet.content'
import { gatherAdvice } from './rules'
import type { Suggestion } from './suggestion'

export function suggestDiet(person: HealthProfile, record: HealthRecord): Suggestion {
  const dailyCalorie = estimateCalories(person)
  // Without hypertension the level stays undefined, so no potassium row matches and no food is
  // removed.
  const potassium = person.hasHypertension ? potassiumLevel(record) : undefined
  const lists = gatherAdvice({ ...person, dailyCalorie, potassium }, dietParts, dietRules)
  if (!lists.principles.length) lists.principles = balancedDiet
  if (potassium === 'restrict' || potassium === 'caution') {
    // '菠菜、芹菜、西兰花（绿叶蔬菜）' becomes '芹菜、西兰花（绿叶蔬菜）'. The pattern includes the 、 after the name, so a
    // food to be removed must not stand last in its line.
    lists.foods = lists.foods.map(foods => foods.replace(richInPotassium, ''))
  }
  const conditions = conditionTags(person, ['hasHypertension', 'hasDiabetes', 'hasHyperlipidemia'])
  return present([...ageTags(person), weightTag(person), ...conditions], dailyCalorie, lists)
}

/**
 * Runs while the module loads, which works because `present` is a hoisted function declaration.
 */
export const dietFallback = present(['体重正常'], 2000, simpleDiet)

function present(
  profile: string[],
  dailyCalorie: number | null,
  { warning = [], principles = [], foods = [], avoid = [], tips = [] }: DietRule['add'],
): Suggestion {
  return {
    profile,
    warning: warning.join(''),
    figures: [{ label: '每日推荐热量', value: dailyCalorie === null ? '' : `${dailyCalorie} 千卡` }],
    sections: [
      { title: '饮食原则', lines: principles },
      { title: '推荐食物', lines: foods },
      { title: '少吃或不吃', lines: avoid },
      { title: '温馨提示', lines: tips },
    ],
  }
}

/** Scales the daily need, to move towards a normal weight. */
const calorieFactors: { [Status in HealthProfile['weightStatus']]?: number } = {
  obese: 0.8,
  overweight: 0.9,
  underweight: 1.1,
}

const lightActivityFactor = 1.375

function estimateCalories({ age, gender, height, weight, weightStatus }: HealthProfile): number | null {
  const cm = normalizeHeightCm(height)
  // An age of 0 counts as unknown too. The null leads to the tip on completing the profile and to
  // an empty figure.
  if (!age || !cm || !weight) return null
  const resting = basalMetabolicRate({ kg: weight, cm, age, isMale: gender === '男' })
  // A resting rate of 1600 gives 2200, and 1760 with the factor for obesity. A status without a
  // factor keeps the 2200.
  return Math.round(Math.round(resting * lightActivityFactor) * (calorieFactors[weightStatus] ?? 1))
}

/** A disease that was entered on another device is only in the server's archive. */
function potassiumLevel({ medicalHistory, medication, _serverArchive }: HealthRecord) {
  // `history` is read only when `diseases` is null or undefined; an empty list of diseases still
  // wins.
  const diseases = [medicalHistory?.diseases ?? medicalHistory?.history, _serverArchive?.diseases].flatMap(toNameList)
  // Hypertension can be put in as a fact, since the caller asks only for people who have it.
  return assessPotassiumPolicy({ conditions: ['高血压', ...diseases], medications: medication }).level
}
