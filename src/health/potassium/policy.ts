/*
 * Decides how a person's meals should treat potassium from free-text records, medicines and blood
 * pressure. Names are normalised to lists of strings, serum potassium is read from them, and four
 * rules are tried in turn until one gives a verdict; its level then selects the texts and the
 * planner's instruction. For a group, each person is assessed, or an earlier policy reused, and
 * the highest rank wins.
 */
import { isFilled, isObject, textOf, type Fields } from '@/lib/json'
import { numberOf } from '@/lib/numbers'
import {
  highBpTextPattern,
  highPotassiumPattern,
  hypertensionPattern,
  kidneyPattern,
  lowPotassiumPattern,
  potassiumDirectives,
  potassiumDrugPattern,
  potassiumLevelRank,
  potassiumPolicyTexts,
  serumPotassiumPattern,
  type PotassiumLevel,
} from './policy.content'

export { potassiumLevelRank, potassiumPolicyTexts, type PotassiumLevel } from './policy.content'

/** What is known of one person. The lists hold names, or objects that have one, as the records and reports give them. */
export interface PotassiumPerson {
  name?: string
  conditions?: unknown
  /** An item, often with its value and an arrow or a word: 血钾 5.6mmol/L ↑ */
  examAbnormals?: unknown
  geneRisks?: unknown
  /**
   * Read together with `medication`; a name in both counts once.
   */
  medications?: unknown
  medication?: unknown
  /** The latest one measured: `systolic` and `diastolic`, or `sys` and `dia`, or `high` and `low`. */
  bp?: Fields | null
  geneNutrition?: unknown
}

interface SerumPotassium {
  /** mmol/L */
  value: number | null
  dir: 'high' | 'low' | null
}

export interface PotassiumPolicy {
  level: PotassiumLevel
  reasons: string[]
  card: string
  tagLabel: string
  tagDesc: string
  condNote: string
  /** For the AI meal planner. */
  aiDirective: string
  serumK: SerumPotassium
}

/**
 * In order of preference: the first filled field gives the name.
 */
const nameFields = ['name', 'label', 'disease', 'item', 'medicine_name', 'medicineName']

const nameOf = (value: unknown) =>
  textOf(isObject(value) ? nameFields.map(field => value[field]).find(isFilled) : value)

/**
 * Accepts a single value or a list: 肾炎 becomes a list of one. Items without a name are dropped.
 */
export const toNameList = (value: unknown): string[] => [value].flat().map(nameOf).filter(Boolean)

/** How one person's meals should treat potassium; salt is always limited. */
export function assessPotassiumPolicy(person: PotassiumPerson = {}): PotassiumPolicy {
  const conditions = toNameList(person.conditions)
  const exams = toNameList(person.examAbnormals)
  const medicines = [...toNameList(person.medications), ...toNameList(person.medication)]
  const drugs = [...new Set(medicines)].filter(name => potassiumDrugPattern.test(name))
  // Conditions come last, so where both they and the exams give a potassium value or direction,
  // theirs is taken.
  const serumK = readSerumPotassium([...exams, ...conditions])

  // Strictest first, and the order matters: someone with hypertension and kidney disease gets
  // caution, not the advice to eat more potassium. onlyByGenes accepts anyone, so there is always
  // a verdict.
  const { level, reasons } =
    highPotassium(serumK) ??
    kidneyRisk([...conditions, ...exams], drugs) ??
    highPressure(conditions, exams, person) ??
    onlyByGenes(person)
  // `cond` is taken out because the result carries it as `condNote`.
  const { cond, ...texts } = potassiumPolicyTexts[level]
  const aiDirective = potassiumDirectives[level](person.name || '该成员', drugs.join('、'))
  return { level, reasons, ...texts, condNote: cond, aiDirective, serumK }
}

type Verdict = Pick<PotassiumPolicy, 'level' | 'reasons'>

/** Between 3.5 and 5 the words of the report decide, beyond them the number. */
function readSerumPotassium(texts: string[]): SerumPotassium {
  const findings = texts.filter(text => serumPotassiumPattern.test(text))
  // A text without a number gives NaN, which fails the comparisons, and numbers outside 2 to 7 are
  // ignored. The last usable number and the last word are looked up separately, so they may come
  // from different texts.
  const value = findings.map(firstNumber).findLast(number => number >= 2 && number <= 7) ?? null
  const word = findings.map(directionWord).findLast(isFilled) ?? null
  if (value && value > 5) return { value, dir: 'high' }
  // A value of 4.8 with 偏高 is high by its word; 3.2 is low whatever the words say.
  return { value, dir: value && value < 3.5 ? 'low' : word }
}

const firstNumber = (text: string) => Number(/\d+(\.\d+)?/.exec(text)?.[0])

function directionWord(text: string) {
  if (highPotassiumPattern.test(text)) return 'high'
  return lowPotassiumPattern.test(text) ? 'low' : undefined
}

function highPotassium({ value, dir }: SerumPotassium): Verdict | undefined {
  if (dir !== 'high') return undefined
  return { level: 'restrict', reasons: [value ? `血钾偏高（${value}mmol/L）` : '血钾偏高'] }
}

const anyOf = (texts: string[], pattern: RegExp) => texts.some(text => pattern.test(text))

/**
 * Names only the first matching drug, though the planner's instruction lists them all.
 */
function kidneyRisk(findings: string[], [drug]: string[]): Verdict | undefined {
  const reasons = []
  if (anyOf(findings, kidneyPattern)) reasons.push('存在肾功能异常相关指标')
  if (drug) reasons.push(`正在服用${drug}`)
  return reasons.length ? { level: 'caution', reasons } : undefined
}

function highPressure(conditions: string[], exams: string[], person: PotassiumPerson): Verdict | undefined {
  const encourage = (...reasons: string[]): Verdict => ({ level: 'encourage', reasons })
  const { systolic, diastolic } = readPressure(person.bp)
  if (systolic >= 140 || diastolic >= 90) return encourage(`实测血压${systolic}/${diastolic}mmHg 偏高`)
  if (anyOf(conditions, hypertensionPattern)) return encourage('健康档案记录高血压')
  // These wordings give the level but no reason to show.
  if (anyOf(conditions, highBpTextPattern) || anyOf(exams, hypertensionPattern)) return encourage()
  return anyOf(toNameList(person.geneNutrition), /钾/) ? encourage('基因提示钾利用/摄入偏弱') : undefined
}

/**
 * Tries the field names in turn; `||` also passes over 0 and empty strings. A missing number
 * becomes 0 and so stays below the limits.
 */
const readPressure = (bp?: Fields | null) => ({
  systolic: numberOf(bp?.systolic || bp?.sys || bp?.high),
  diastolic: numberOf(bp?.diastolic || bp?.dia || bp?.low),
})

function onlyByGenes({ geneRisks }: PotassiumPerson): Verdict {
  const isAtRisk = anyOf(toNameList(geneRisks), /血压/)
  return { level: 'neutral', reasons: isAtRisk ? ['仅基因高血压易感，血压实测正常'] : [] }
}

export interface StrictestPotassiumPolicy extends Pick<PotassiumPolicy, 'level' | 'card' | 'tagLabel' | 'tagDesc'> {
  /** Each person's policy, in the order given. */
  list: PotassiumPolicy[]
}

/** For people who eat together. A person's `k` is their policy, if it was assessed earlier. */
export function pickStrictestPotassiumPolicy(
  people: readonly (PotassiumPerson & { k?: PotassiumPolicy | null })[] = [],
): StrictestPotassiumPolicy | null {
  // The reduce below has no starting value and would throw on an empty list.
  if (!people.length) return null
  const list = people.map(person => (person.k?.level ? person.k : assessPotassiumPolicy(person)))
  const { level } = list.reduce((strictest, policy) =>
    potassiumLevelRank[policy.level] > potassiumLevelRank[strictest.level] ? policy : strictest,
  )
  const { card, tagLabel, tagDesc } = potassiumPolicyTexts[level]
  return { level, card, tagLabel, tagDesc, list }
}
