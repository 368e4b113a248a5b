/*
 * Turns a health profile into the summary of its fitness age: the ages and their difference, up to
 * two causes, and one sentence of status. The ages and the causes are worked out independently
 * from the same profile, and only the status sentence draws on both. Nothing is stored between
 * calls.
 */
import { clamp, oneDecimal } from '@/lib/numbers'
import type { HealthProfile } from '../profile/types'
import { fitnessDimensions } from './fitnessAge.content'
import type { FitnessAgeCause, FitnessAgeSummary } from './types'

type Summarized = Pick<HealthProfile, 'age' | 'fitnessAge' | 'fitnessAgeDims' | 'fitnessAgeDimDetails'>

export function summarizeFitnessAge(profile: Summarized): FitnessAgeSummary {
  const ages = compareAges(profile)
  const causes = mainCauses(profile)
  return { ...ages, causes, statusText: statusText(ages, causes) }
}

type Ages = Omit<FitnessAgeSummary, 'causes' | 'statusText'>

function compareAges({ age, fitnessAge }: Summarized): Ages {
  // Zero counts as unknown here, just like null, so no difference is ever taken from a missing
  // age.
  if (!age || !fitnessAge) {
    return {
      has: false,
      age: null,
      ageText: '',
      actualAge: null,
      deviation: 0,
      deviationText: '',
      tone: 'flat',
      hpi: null,
    }
  }
  // The difference is rounded once, and the sign, text, tone and index below all use that rounded
  // figure, so they can't disagree.
  const deviation = oneDecimal(fitnessAge - age)
  // Two years older gives an index of 85 - 6 = 79. From ten years older on it stays at 55.
  return {
    has: true,
    age: oneDecimal(fitnessAge),
    ageText: fitnessAge.toFixed(1),
    actualAge: Math.round(age),
    deviation,
    ...describeDeviation(deviation),
    hpi: clamp(Math.round(85 - 3 * deviation), 55, 98),
  }
}

function describeDeviation(deviation: number): Pick<Ages, 'deviationText' | 'tone'> {
  const years = Math.abs(deviation).toFixed(1)
  if (deviation > 0) return { deviationText: `比实际年龄大 ${years} 岁`, tone: 'bad' }
  if (deviation < 0) return { deviationText: `比实际年龄年轻 ${years} 岁`, tone: 'good' }
  return { deviationText: '和实际年龄相当', tone: 'flat' }
}

function mainCauses({ fitnessAgeDims, fitnessAgeDimDetails }: Summarized): FitnessAgeCause[] {
  // A dimension needs both added years and a description to count. The sort works on a new array,
  // so the shared table keeps its order.
  return fitnessDimensions
    .map(({ key, cause }) => ({ key, ...cause, value: fitnessAgeDims[key] }))
    .filter(({ key, value }) => value > 0 && fitnessAgeDimDetails[key].desc.trim())
    .sort((one, other) => other.value - one.value)
    .slice(0, 2)
}

function statusText({ has, deviation }: Ages, causes: FitnessAgeCause[]): string {
  // Being no older than the actual age wins even when there are causes.
  if (has && deviation <= 0) return '你的身体状态比同龄人更年轻，继续保持好习惯'
  if (!causes.length) return '你的健康年龄略高于实际年龄，建议关注生活方式'
  return `${causes.map(({ label }) => label).join('和')}正在拖累你的健康状态`
}
