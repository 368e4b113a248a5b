import { upTo, type Scale } from '../levels'
import type { FitnessAgeType, FitnessDimension } from './types'

interface DimensionTexts {
  key: FitnessDimension
  label: string
  /** Its name in the list of causes of a higher fitness age. */
  cause: { label: string; char: string }
}

/** In the order in which they are shown. */
export const fitnessDimensions: readonly DimensionTexts[] = [
  { key: 'posture', label: '体态', cause: { label: '体重管理', char: '体' } },
  { key: 'exercise', label: '运动', cause: { label: '运动', char: '动' } },
  { key: 'sleep', label: '睡眠', cause: { label: '睡眠', char: '眠' } },
  { key: 'diet', label: '饮食', cause: { label: '饮食', char: '食' } },
  { key: 'mental', label: '心理', cause: { label: '心理', char: '心' } },
  { key: 'behavior', label: '烟酒', cause: { label: '烟酒', char: '烟酒' } },
  { key: 'disease', label: '疾病', cause: { label: '慢病', char: '病' } },
]

/** The answers of the health-age quiz. */
export const workoutsAWeek = new Map([
  ['几乎不运动', 0.5],
  ['1-2次', 1.5],
  ['3-4次', 3.5],
  ['5次以上', 6],
])

export const workoutMinutes = new Map([
  ['少于30分钟', 20],
  ['30-60分钟', 45],
  ['60分钟以上', 75],
])

export const vegetableYears = new Map([
  ['每天都吃', -0.6],
  ['经常吃', -0.3],
  ['偶尔吃', 0.3],
  ['很少吃', 1],
])

export const oilyFoodYears = new Map([
  ['很少吃', -0.4],
  ['偶尔吃', 0],
  ['经常吃', 0.8],
  ['每天都吃', 1],
])

export const stressYears = new Map([
  ['很小', -0.3],
  ['一般', 0],
  ['较大', 0.6],
  ['很大', 1.2],
])

/** Maps a check-in's sleep quality to the quiz's answer. */
export const sleepQualities = new Map([
  ['good', '很好'],
  ['normal', '一般'],
  ['bad', '不好'],
])

/** The years that one dimension adds (or subtracts). An empty `desc` means that there is no data. */
export interface Effect {
  years: number
  desc: string
}

export interface Habit extends Effect {
  words: RegExp
}

/** The first match with the person's text counts. */
export const smokingHabits: readonly Habit[] = [
  { words: /从不|不吸|已戒|戒烟/, years: 0, desc: '不吸烟' },
  { words: /偶尔/, years: 0.5, desc: '偶尔吸烟' },
  { words: /经常|每天|每日|长期|烟瘾/, years: 1.5, desc: '长期吸烟' },
]

export const drinkingHabits: readonly Habit[] = [
  { words: /从不|不喝|已戒|戒酒/, years: 0, desc: '不饮酒' },
  { words: /偶尔/, years: 0.3, desc: '偶尔饮酒' },
  { words: /经常|每天|长期/, years: 1, desc: '经常饮酒' },
]

/** By the years that are added to the actual age. */
export const fitnessAgeTypes: Scale<number, FitnessAgeType> = {
  steps: [
    [upTo(-2), 'excellent'],
    [upTo(-1), 'good'],
    [upTo(1), 'normal'],
    [upTo(3), 'warning'],
    [upTo(6), 'danger'],
  ],
  otherwise: 'severe',
}
