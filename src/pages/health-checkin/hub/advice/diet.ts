/*
 * Builds the diet advice of the hub from a person's profile and health record. suggestDiet works
 * out the daily calories and, for hypertension, the potassium level, and gathers the matching
 * rules with both. It then adapts the lists, and present turns them into the sections on screen.
 * The fallback takes the same last step with fixed content, so both have one layout.
 */
import { gatherAdvice } from '@/health/advice/rules'
import { normalizeHeightCm } from '@/health/body/bmi'
import type { HealthProfile, HealthRecord } from '@/utils/healthRecord'
import { assessPotassiumPolicy, toNameList } from '@/utils/potassiumPolicy'
import { ageTags, conditionTags, weightTag } from '../profileWords'
import { balancedDiet, dietParts, dietRules, richInPotassium, simpleDiet, type DietRule } from './diet.content'
import type { Suggestion } from './useSuggestion'

export function suggestDiet(person: HealthProfile, record: HealthRecord): Suggestion {
  const dailyCalorie = estimateCalories(person)
  const potassium = person.hasHypertension ? potassiumLevel(record) : undefined
  const lists = gatherAdvice({ ...person, dailyCalorie, potassium }, dietParts, dietRules)
  // A person whom no rule gives a principle still gets the general ones.
  if (!lists.principles.length) lists.principles = balancedDiet
  if (potassium === 'restrict' || potassium === 'caution') {
    lists.foods = lists.foods.map(foods => foods.replace(richInPotassium, ''))
  }
  const conditions = conditionTags(person, ['hasHypertension', 'hasDiabetes', 'hasHyperlipidemia'])
  return present([...ageTags(person), weightTag(person), ...conditions], dailyCalorie, lists)
}

/**
 * Runs while the module loads. This works because present is a function declaration and uses no
 * constant defined further down.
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

/** More or less than a person of this size needs, to reach a normal weight. */
const calorieShares: { [Status in HealthProfile['weightStatus']]?: number } = {
  obese: 0.8,
  overweight: 0.9,
  underweight: 1.1,
}

/** The resting energy by Mifflin and St Jeor, for somebody who moves a little. */
function estimateCalories({ age, gender, height, weight, weightStatus }: HealthProfile): number | null {
  const cm = normalizeHeightCm(height)
  // A missing or zero value gives null, which present shows as an empty figure rather than a wrong
  // one.
  if (!age || !cm || !weight) return null
  // For an overweight man of 40 with 170 cm and 80 kg this is 1667.5. Times 1.375 it rounds to
  // 2293, and a share of 0.9 makes it 2064.
  const resting = 10 * weight + 6.25 * cm - 5 * age + (gender === '男' ? 5 : -161)
  return Math.round(Math.round(resting * 1.375) * (calorieShares[weightStatus] ?? 1))
}

/** A second phone knows the diseases only from the server's archive. */
function potassiumLevel({ medicalHistory, medication, _serverArchive }: HealthRecord) {
  // Only a missing list leads on to the next source; an empty one ends the search.
  const diseases = toNameList(medicalHistory?.diseases ?? medicalHistory?.history ?? _serverArchive?.diseases)
  return assessPotassiumPolicy({ conditions: ['高血压', ...diseases], medications: medication }).level
}
