/*
 * Holds the scoring table for a bowel movement entry and the scale that turns the result into a
 * status. Each answer selects findings by question; their points add up to at most 100, and their
 * issues and suggestions are listed in table order. The rating then depends on the score, on
 * whether there are issues, and on an alarm.
 */
import type { LevelType, Scale } from '../levels'

/** What some answers to a question mean. Healthy answers have no `issue`. */
interface Finding {
  question: 'shape' | 'color' | 'feeling' | 'duration'
  /**
   * Compared strictly with the entry's answer, so 4 and '4' differ.
   */
  answers: readonly unknown[]
  points?: number
  issue?: string
  suggestions?: readonly string[]
  /** May mean bleeding or liver disease, so it overrides the score. */
  alarming?: true
}

/**
 * The best answers give 30 + 25 + 25 + 20 = 100. Only five suggestions are kept, the lead
 * included: for shape 1 with colour 7 these are the lead, three on shape and the one on bleeding,
 * so a fourth on shape would push that one out.
 */
export const findings: readonly Finding[] = [
  { question: 'shape', answers: [3, 4], points: 30 },
  {
    question: 'shape',
    answers: [1, 2],
    issue: '形态偏硬，有便秘倾向',
    suggestions: ['多喝水，每天至少1500-2000ml', '多吃膳食纤维，如蔬菜、水果、粗粮', '适当运动，促进肠道蠕动'],
  },
  {
    question: 'shape',
    answers: [5, 6, 7],
    issue: '形态偏稀，有腹泻倾向',
    suggestions: ['注意饮食卫生，避免生冷油腻食物', '补充水分和电解质，防止脱水', '如果持续腹泻，建议及时就医'],
  },
  { question: 'color', answers: [2, 3, 4], points: 25 },
  { question: 'color', answers: [5], points: 20 },
  {
    question: 'color',
    answers: [1],
    issue: '颜色偏白/灰，可能胆汁分泌不足',
    suggestions: ['如果持续出现白色/灰白色便便，建议就医检查肝胆功能'],
    alarming: true,
  },
  {
    question: 'color',
    answers: [6],
    issue: '颜色偏绿，可能消化不良或饮食影响',
    suggestions: ['注意饮食均衡，减少绿色食物摄入观察变化'],
  },
  {
    question: 'color',
    answers: [7],
    issue: '颜色偏黑，可能上消化道出血',
    suggestions: ['如果持续黑便且没有吃含铁食物，建议立即就医'],
    alarming: true,
  },
  {
    question: 'color',
    answers: [8],
    issue: '颜色偏红，可能下消化道出血',
    suggestions: ['如果持续便血，建议及时就医检查'],
    alarming: true,
  },
  { question: 'feeling', answers: [1], points: 25 },
  {
    question: 'feeling',
    answers: [2],
    points: 15,
    issue: '排便一般，略有不畅',
    suggestions: ['养成定时排便的习惯，不要憋便'],
  },
  {
    question: 'feeling',
    answers: [3],
    issue: '排便困难，有便秘症状',
    suggestions: ['排便时不要过度用力，避免痔疮', '可以尝试腹部按摩，促进排便'],
  },
  { question: 'duration', answers: ['short'], points: 20 },
  { question: 'duration', answers: ['medium'], points: 15 },
  {
    question: 'duration',
    answers: ['long'],
    issue: '排便时间过长',
    suggestions: ['排便时不要看手机，集中注意力', '时间过长容易引发痔疮，建议控制在10分钟内'],
  },
]

interface Rating {
  status: string
  statusIcon: string
  level: LevelType
  /** Comes before all other suggestions. */
  lead: string
}

/**
 * Serves both for an alarm and for scores below 40.
 */
export const lowestRating: Rating = {
  status: '建议就医',
  statusIcon: '🚨',
  level: 'danger',
  lead: '您的排便状态异常明显，建议及时就医检查',
}

/**
 * The first matching step wins. Blood with all else well scores 75 but is alarming, so it never
 * gets to the step for 60; a score of 90 with an issue misses the best status and takes the
 * second.
 */
export const ratings: Scale<{ score: number; hasIssues: boolean; alarming: boolean }, Rating> = {
  steps: [
    [({ alarming }) => alarming, lowestRating],
    [
      ({ score, hasIssues }) => score >= 80 && !hasIssues,
      { status: '很健康', statusIcon: '✅', level: 'normal', lead: '您的排便状态非常好，继续保持！' },
    ],
    [
      ({ score }) => score >= 60,
      { status: '基本正常', statusIcon: '👍', level: 'normal', lead: '您的排便状态基本正常，可以继续优化' },
    ],
    [
      ({ score }) => score >= 40,
      { status: '需要关注', statusIcon: '⚠️', level: 'warning', lead: '您的排便状态有一些小问题，建议注意调整' },
    ],
  ],
  otherwise: lowestRating,
}
