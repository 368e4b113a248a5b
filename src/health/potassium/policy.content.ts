/**
 * Holds the texts of the four potassium policies, the meal planner's instructions and the patterns
 * that recognise findings in free text. The policy itself is chosen in policy.ts; its level is the
 * key into the rank, text and directive tables, so a new level needs an entry in each.
 */
export type PotassiumLevel = 'restrict' | 'caution' | 'encourage' | 'neutral'

/** The strictest has the highest rank. */
export const potassiumLevelRank: Record<PotassiumLevel, number> = { restrict: 4, caution: 3, encourage: 2, neutral: 1 }

interface PotassiumTexts {
  card: string
  tagLabel: string
  tagDesc: string
  /** Goes with the person's conditions. */
  cond: string
}

export const potassiumPolicyTexts: Record<PotassiumLevel, PotassiumTexts> = {
  restrict: {
    card: '控盐少腌制；血钾偏高需限钾并尽快就医评估，暂不增加富钾食物',
    tagLabel: '限钠限钾',
    tagDesc: '盐<5g/天，暂避高钾食物',
    cond: '血钾偏高：暂停富钾食物（香蕉、橙子、土豆、菠菜、菌菇、低钠盐），尽快就医复查，勿自行补钾',
  },
  caution: {
    card: '控盐少腌制；肾功能异常或服用普利/沙坦等药物者，钾摄入请遵医嘱，勿自行补钾',
    tagLabel: '限钠慎钾',
    tagDesc: '盐<5g/天，补钾遵医嘱',
    cond: '肾功能异常/服用保钾药物：控盐，蛋白质与钾磷摄入遵医嘱，不盲目补钾、不用低钠盐',
  },
  encourage: {
    card: '控盐（<5g/天）少腌制；肾功能正常时多吃富钾蔬果（菠菜、土豆、香蕉）助排钠',
    tagLabel: '限钠补钾',
    tagDesc: '盐<5g/天，多富钾蔬果',
    cond: '高血压：控盐（<5g/天）少腌制，肾功能正常时可多吃富钾蔬果帮助排钠',
  },
  neutral: {
    card: '控盐少腌制，清淡为主',
    tagLabel: '低盐控盐',
    tagDesc: '盐<5g/天，少腌制',
    cond: '高血压易感：控盐少腌制、清淡饮食，血压正常无需刻意补钾',
  },
}

/** Instructions for the AI meal planner; `drugs` are the person's medicines that keep potassium in the body. */
export const potassiumDirectives: Record<PotassiumLevel, (name: string, drugs: string) => string> = {
  restrict: name =>
    `【钾摄入限制·${name}】血钾偏高：禁止安排富钾食材（香蕉、橙子、土豆、菠菜、菌菇、番茄、低钠盐/代盐），不得建议补钾，并提示尽快就医复查`,
  // `drugs` is empty when a kidney finding alone led here; a general example then takes its place.
  caution: (name, drugs) =>
    `【钾摄入谨慎·${name}】肾功能异常或服用保钾/升钾药物（${drugs || '普利/沙坦类等'}）：不主动安排高钾食材、不建议补钾、不用低钠盐，蛋白质与钾磷遵医嘱`,
  encourage: name =>
    `【限钠补钾·${name}】血压偏高且无肾病/保钾药：严格减盐（<5g/天，少酱油少腌制），可安排富钾蔬果（菠菜、土豆、香蕉、橙子等，食物来源即可，不用补剂）`,
  neutral: name => `【限钠即可·${name}】仅高血压基因易感、血压实测正常：减盐少腌制即可，不刻意安排补钾食材`,
}

/**
 * The anchors belong to the last alternative only: K or K+ must be the whole text, so K+ 5.8 does
 * not match.
 */
export const serumPotassiumPattern = /血钾|血清钾|钾离子|钾血症|^K\+?$/
/**
 * Tested before the low pattern, so a text with words for both counts as high.
 */
export const highPotassiumPattern = /↑|偏高|升高|过高|高钾|高血钾/
export const lowPotassiumPattern = /↓|偏低|降低|过低|低钾|低血钾/
export const kidneyPattern = /肾(功能|衰|病|炎|损伤|小球)|透析|尿毒症|肌酐|尿蛋白|尿微量白蛋白|尿素氮|eGFR|EGFR/
/**
 * Fragments such as 普利 and 沙坦 match inside longer names, for example 依那普利 and 缬沙坦胶囊.
 */
export const potassiumDrugPattern = /螺内酯|安体舒通|氨苯蝶啶|氨苯蝶定|阿米洛利|普利|沙坦|依普利酮|环硅酸锆|降钾树脂/
export const hypertensionPattern = /高血压/
/**
 * Catches wordings such as 血压偏高, which hypertensionPattern misses.
 */
export const highBpTextPattern = /血压.*高/
