/** The texts offered for the home tab's search box. */
export const searchPlaceholders = [
  '搜索健康问题、饮食建议...',
  '血压、血糖、血脂怎么查？',
  '失眠、减重、营养怎么调理？',
  '问问禾苗 AI 健康管家',
]

/**
 * Shown while nothing is typed; search.test.ts expects exactly eight rows then.
 */
export const hotQuestions = [
  { id: 'bp', icon: '🩺', text: '高血压应该注意什么？' },
  { id: 'sugar', icon: '🍬', text: '血糖偏高怎么控制？' },
  { id: 'sleep', icon: '😴', text: '总是失眠睡不好怎么办？' },
  { id: 'diet', icon: '🥗', text: '三餐怎么吃更健康？' },
  { id: 'sport', icon: '🏃', text: '每天运动多久合适？' },
  { id: 'fat', icon: '🫀', text: '血脂高了要注意什么？' },
  { id: 'weight', icon: '⚖️', text: '体重超标怎么科学减重？' },
  { id: 'elder', icon: '👴', text: '老年人日常怎么保健？' },
]

/**
 * Split at single spaces, so a double space would add an empty keyword. Matches appear in this
 * order: 血 gives 高血压, 血糖, 血脂, 血压.
 */
export const searchKeywords =
  '高血压 血糖 血脂 尿酸 痛风 糖尿病 冠心病 失眠 睡眠 饮食 营养 运动 减重 减肥 体重 血压 心率 胆固醇 体检 用药 疫苗 戒烟 戒酒 肠胃 便秘 腹泻 咳嗽 感冒 头痛 腰背痛 骨质疏松 更年期 孕期 儿童健康 老人保健 免疫力 补钙 维生素'.split(
    ' ',
  )
