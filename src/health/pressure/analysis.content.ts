/*
 * Holds the scale that grades a blood pressure reading, with the tips and warnings for each grade,
 * and the texts for circumstances, symptoms and age. One scale reduces free text to a context;
 * that context, the reading and whether the person is a minor then select a single verdict. The
 * advice tables instead work on the text directly, and the notes on age on a number.
 */
import type { AdviceRule } from '../advice/rules'
import { from, type Level, type Scale } from '../levels'
import { eitherLow, reaches, type Pressure } from './levels'
import { symptoms } from './symptoms'

export interface BloodPressureAnalysis extends Level {
  tips: string[]
  warning: string
  needDoctor: boolean
  /** A raised reading is explained by exercise or a temporary factor. */
  contextual: boolean
  /** A child's raised reading, to which the limits for adults don't apply. */
  minor: boolean
}

export type MeasureContext = '运动后' | '一过性因素' | ''

/**
 * Returns a test for plain substrings, so 运动 is also found inside a longer phrase.
 */
const mentions =
  (...words: string[]) =>
  (text: string) =>
    words.some(word => text.includes(word))

/**
 * The first match wins, so a text with both 跑步 and 咖啡 counts as exercise. The last two steps give
 * the same context, and their order doesn't matter.
 */
export const contexts: Scale<string, MeasureContext> = {
  steps: [
    [mentions('运动', '跑步', '锻炼', '健身', '爬楼', '上楼', '快走', '骑车', '体力劳动', '劳作'), '运动后'],
    [mentions('情绪', '激动', '生气', '紧张', '焦虑', '熬夜', '失眠'), '一过性因素'],
    [mentions('饮酒', '喝酒', '醉酒', '咖啡', '浓茶', '吸烟', '疼痛', '寒冷'), '一过性因素'],
  ],
  otherwise: '',
}

/**
 * Only the level and tips are required. A verdict that omits `warning`, `needDoctor`, `contextual`
 * or `minor` leaves them undefined, so whoever builds a BloodPressureAnalysis from it has to fill
 * them in.
 */
type Verdict = Level & Pick<BloodPressureAnalysis, 'tips'> & Partial<BloodPressureAnalysis>

/**
 * The type is normal and `contextual` is set, so a rise with a known cause is not graded as
 * hypertension. For exercise the level reads 运动后一过性升高.
 */
const temporaryRise = (context: MeasureContext, measureAgain: string): Verdict => ({
  level: `${context}一过性升高`,
  levelType: 'normal',
  tips: [`${context}测量血压会生理性偏高，不能据此判断高血压`, measureAgain, '以晨起、安静状态下的复测结果为准'],
  contextual: true,
})

/**
 * Shared by the steps for exercise, temporary factors, minors and grade 1, which go from special
 * to general and must stay in that order. They come after the limits of 180/110 and 160/100:
 * 165/105 after running is still grade 2, while 150/95 is a temporary rise.
 */
const isRaised = reaches(140, 90)

/**
 * Also the last tip of grade 3, so a change shows there too.
 */
export const emergencyTip = '如果出现头痛、胸闷、视物模糊，立即拨打120'
export const lowPressureTip = '血压偏低，请休息后复测；如有头晕、乏力请及时就医'

/** Used by the entry page and the success page. Circumstances and age change the level of grade 1 only. */
export const analyses: Scale<Pressure & { context: MeasureContext; isMinor: boolean }, Verdict> = {
  steps: [
    [
      reaches(180, 110),
      {
        level: '3级高血压（重度）',
        levelType: 'danger',
        tips: ['立即休息，不要活动', '尽快服用降压药（如已开药）', emergencyTip],
        warning: '🚨 血压严重升高，请立即就医！',
        needDoctor: true,
      },
    ],
    [
      reaches(160, 100),
      {
        level: '2级高血压（中度）',
        levelType: 'danger',
        tips: [
          '注意休息，避免劳累和情绪激动',
          '按时服用降压药，不要自行停药',
          '低盐低脂饮食',
          '每天测量血压，记录变化',
        ],
        warning: '⚠️ 血压明显升高，建议尽快就医',
        needDoctor: true,
      },
    ],
    [
      reading => isRaised(reading) && reading.context === '运动后',
      temporaryRise('运动后', '请安静休息10-15分钟后复测一次'),
    ],
    [
      reading => isRaised(reading) && reading.context !== '',
      temporaryRise('一过性因素', '请情绪平稳、静坐5分钟后复测'),
    ],
    [
      reading => isRaised(reading) && reading.isMinor,
      {
        level: '血压偏高（需按年龄评估）',
        levelType: 'normal',
        tips: [
          '未成年人血压需结合年龄、性别、身高百分位评估，不套用成人标准',
          '请安静休息5分钟后不同日复测',
          '多次仍偏高建议到儿科/儿童保健科评估',
        ],
        minor: true,
      },
    ],
    [
      isRaised,
      {
        level: '1级高血压（轻度）',
        levelType: 'warning',
        tips: [
          '建议就医确认是否需要服药',
          '低盐饮食，每天盐不超过5克',
          '适度运动，如快走、游泳',
          '控制体重，戒烟限酒',
          '规律作息，避免熬夜',
          '每天测量血压，观察变化',
        ],
      },
    ],
    [
      reaches(120, 80),
      {
        level: '正常高值',
        levelType: 'warning',
        tips: [
          '血压偏高，需要注意了！',
          '减少盐的摄入',
          '增加运动，每周至少150分钟',
          '控制体重，避免超重',
          '定期监测血压',
        ],
      },
    ],
    [eitherLow, { level: '偏低', levelType: 'warning', tips: [lowPressureTip] }],
  ],
  otherwise: {
    level: '正常',
    levelType: 'normal',
    tips: ['血压正常，继续保持！', '继续健康的生活方式', '定期测量血压'],
  },
}

export const tipsForTheElderly = ['老年人降压目标可适当放宽，不要降太低', '体位变化时要慢，防止体位性低血压']

/** Shown in the dialog about a dangerous reading. */
export const circumstanceAdvice: AdviceRule<string, 'lines'>[] = [
  { when: mentions('运动'), add: { lines: ['运动后立即测量血压会偏高，建议休息10-15分钟后再次测量'] } },
  { when: mentions('熬夜'), add: { lines: ['熬夜会导致血压升高，建议休息后再次测量，注意作息规律'] } },
  { when: mentions('饮酒'), add: { lines: ['饮酒会导致血压波动，建议休息后再次测量，注意限酒'] } },
  { when: mentions('吸烟'), add: { lines: ['吸烟会导致血压升高，建议休息后再次测量，尽早戒烟'] } },
]

export const symptomAdvice: AdviceRule<string, 'lines'>[] = [
  {
    // Calls the method on the regex; `symptoms.headache.test` passed by itself would lose its
    // `this` and throw.
    when: text => symptoms.headache.test(text),
    add: { lines: ['您有头晕头痛症状，建议立即休息，如症状不缓解请及时就医'] },
  },
  {
    when: text => symptoms.chest.test(text),
    add: { lines: ['您有胸闷气短症状，建议立即休息，如症状不缓解请及时就医'] },
  },
  {
    when: text => symptoms.nausea.test(text),
    add: { lines: ['您有恶心呕吐症状，建议立即休息，如症状不缓解请及时就医'] },
  },
]

/**
 * The higher age comes first: someone of 82 also satisfies from(65) and would otherwise get that
 * note.
 */
export const notesOnAge: Scale<number, string[]> = {
  steps: [
    [from(80), ['💡 注：您已80岁以上，高龄老人血压控制标准可适当放宽，具体请遵医嘱']],
    [from(65), ['💡 注：您已65岁以上，老年人血压控制标准可适当放宽，具体请遵医嘱']],
  ],
  otherwise: [],
}
