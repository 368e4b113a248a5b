/*
 * Supplies exercise advice in two layers. A scale of plans gives a person one base plan, chosen by
 * age, hypertension and obesity, with its intensity, duration and heart rate effort. A table of
 * additions then contributes lines for each further condition that matches. `suggestSport` puts
 * the plan before the additions and gathers both together, so the plan's lines normally come
 * first.
 */
import { isObese } from '../body/bmi'
import type { Scale } from '../levels'
import type { HealthProfile } from '../profile/types'
import type { AdviceRule } from './rules'

export const sportParts = ['warning', 'suitable', 'unsuitable', 'tips'] as const

type SportRule = AdviceRule<HealthProfile, (typeof sportParts)[number]>

/**
 * Has the `add` of a rule but no `when`, so `gatherAdvice` can take a plan as a row that matches
 * everybody.
 */
export interface SportPlan extends Pick<SportRule, 'add'> {
  intensity: string
  duration: string
  frequency: string
  /** Percent of the maximum heart rate, from and to. */
  effort?: [number, number]
}

/**
 * These conditions take the whole person, so they can be used directly as a step or a `when`, and
 * combined with each other or with `isObese`.
 */
const isElderly = ({ ageGroup }: HealthProfile) => ageGroup === 'elderly'
const isMiddleAged = ({ ageGroup }: HealthProfile) => ageGroup === 'middle'
const hasHypertension = (person: HealthProfile) => person.hasHypertension
const hasDiabetes = (person: HealthProfile) => person.hasDiabetes

/**
 * The steps overlap, so their order matters: narrower ones stand above the wider ones that would
 * match the same person. A middle-aged person with hypertension and obesity fits four of the six
 * steps besides none for the elderly, and the one on hypertension comes first. The last two steps
 * don't test the age, because the elderly and the middle-aged already match a step above them.
 */
export const sportPlans: Scale<HealthProfile, SportPlan> = {
  steps: [
    [
      isElderly,
      {
        intensity: '轻度',
        duration: '20-30分钟',
        frequency: '每周3-4次',
        effort: [50, 60],
        add: {
          suitable: ['散步', '慢走', '太极拳', '八段锦', '广场舞', '游泳（慢）', '骑自行车（慢）', '健身操（轻度）'],
          unsuitable: ['跑步', '快跑', '长跑', '举重', '高强度间歇训练(HIIT)', '篮球', '足球', '网球', '攀岩', '蹦极'],
          tips: [
            '运动前一定要热身5-10分钟',
            '运动时随身携带水，及时补水',
            '最好有人陪同运动，避免单独运动',
            '感觉不适立即停止，不要勉强',
          ],
        },
      },
    ],
    [
      person => isMiddleAged(person) && hasHypertension(person),
      {
        intensity: '轻中度',
        duration: '30分钟',
        frequency: '每周4-5次',
        effort: [50, 65],
        add: {
          warning: ['⚠️ 您有高血压，运动需注意强度！'],
          suitable: ['快走', '慢跑（慢）', '游泳', '骑自行车', '太极拳', '瑜伽', '健身操（中等强度）'],
          unsuitable: ['快跑', '长跑', '举重', '高强度间歇训练(HIIT)', '篮球', '足球', '攀岩'],
          tips: ['避免憋气、用力的运动', '运动前测量血压', '循序渐进，不要突然增加运动量'],
        },
      },
    ],
    [
      person => isMiddleAged(person) && isObese(person),
      {
        intensity: '轻度开始，逐渐增加',
        duration: '30-45分钟',
        frequency: '每周5次',
        effort: [50, 70],
        add: {
          warning: ['⚠️ 体重较大，避免对膝盖压力大的运动！'],
          suitable: ['快走', '游泳', '骑自行车', '椭圆机', '水中运动', '健身操', '瑜伽'],
          unsuitable: ['跑步', '跳绳', '篮球', '足球', '爬山', '爬楼梯'],
          tips: [
            '优先选择游泳、骑车等对关节压力小的运动',
            '不要一开始就跑步，容易伤膝盖',
            '循序渐进，每周减重不超过0.5-1kg',
          ],
        },
      },
    ],
    [
      isMiddleAged,
      {
        intensity: '中等',
        duration: '30-45分钟',
        frequency: '每周4-5次',
        effort: [60, 75],
        add: {
          suitable: ['快走', '慢跑', '游泳', '骑自行车', '健身操', '瑜伽', '羽毛球', '乒乓球', '爬山'],
          tips: ['有氧运动和力量训练结合', '运动前热身，运动后拉伸'],
        },
      },
    ],
    [
      hasHypertension,
      {
        intensity: '中等',
        duration: '30-45分钟',
        frequency: '每周4-5次',
        effort: [60, 75],
        add: {
          warning: ['⚠️ 您有高血压，避免憋气类运动！'],
          suitable: ['快走', '慢跑', '游泳', '骑自行车', '瑜伽'],
          unsuitable: ['举重', '高强度间歇训练(HIIT)', '冲刺跑'],
          tips: ['避免举重、俯卧撑等需要憋气的运动', '运动时监测血压变化'],
        },
      },
    ],
    [
      isObese,
      {
        intensity: '中等',
        duration: '45-60分钟',
        frequency: '每周5次',
        effort: [60, 80],
        add: {
          suitable: ['快走', '游泳', '骑自行车', '椭圆机', '健身操', '篮球（轻度）', '羽毛球'],
          unsuitable: ['长跑', '跳绳', '频繁跳跃的运动'],
          tips: ['有氧运动为主，配合力量训练增加肌肉量', '注意保护膝盖，选择低冲击运动'],
        },
      },
    ],
  ],
  otherwise: {
    intensity: '中高强度',
    duration: '45-60分钟',
    frequency: '每周5次',
    effort: [65, 85],
    add: {
      suitable: ['跑步', '游泳', '健身', '篮球', '足球', '羽毛球', '乒乓球', '爬山', '骑行', '瑜伽', 'HIIT'],
      tips: ['有氧和力量训练结合效果更好', '可以尝试多种运动，保持趣味性'],
    },
  },
}

/**
 * Applied on top of whichever plan was chosen. Unlike the steps, all rows that match count, and
 * the last one is for everybody.
 */
export const sportAdditions: readonly SportRule[] = [
  {
    // The plan for the elderly doesn't depend on hypertension, so the warning is added here.
    // `first` puts these 3 tips before the plan's 4, so the advice on blood pressure opens the
    // list.
    when: person => isElderly(person) && hasHypertension(person),
    first: true,
    add: {
      warning: ['⚠️ 您有高血压，运动时需特别注意！'],
      tips: [
        '运动前测量血压，血压过高时不要运动',
        '避免突然剧烈运动，循序渐进',
        '避免憋气、用力的运动（如举重、俯卧撑）',
      ],
    },
  },
  {
    // A row of its own because `first` holds for a whole row. Here the 3 exercises follow the 10
    // that the plan already rules out.
    when: person => isElderly(person) && hasHypertension(person),
    add: { unsuitable: ['俯卧撑', '引体向上', '仰卧起坐'] },
  },
  {
    // Doesn't replace the next row, which has no age limit and so applies to the elderly as well.
    when: person => isElderly(person) && hasDiabetes(person),
    add: { tips: ['运动前吃点东西，避免低血糖', '随身携带糖果，出现低血糖及时补充', '不要空腹运动'] },
  },
  { when: hasDiabetes, add: { tips: ['运动前后监测血糖', '随身携带糖果，预防低血糖', '不要空腹运动'] } },
  {
    when: ({ hasHyperlipidemia }) => hasHyperlipidemia,
    add: { tips: ['有氧运动对降血脂效果最好', '坚持长期运动，至少3个月才能看到效果'] },
  },
  { add: { tips: ['运动前热身5-10分钟', '运动后拉伸放松', '循序渐进，持之以恒'] } },
]

/** For when the profile can't be read. */
export const simpleSportPlan: SportPlan = {
  intensity: '中等',
  duration: '30分钟',
  frequency: '每周3-5次',
  add: { suitable: ['快走', '慢跑', '游泳', '骑行'], tips: ['运动前热身', '运动后拉伸', '循序渐进'] },
}
