/** The diseases that have pages of their own. The names are used as they stand in keys, bodies and queries. */
export const chronicCategories = ['hypertension', 'diabetes', 'hyperlipidemia'] as const

export type ChronicCategory = (typeof chronicCategories)[number]

/** When a pressure was measured: the code that is sent, and its word. */
export const pressurePeriods = [
  { code: 'morning', word: '晨起', emoji: '🌅' },
  { code: 'forenoon', word: '上午', emoji: '☀️' },
  { code: 'afternoon', word: '下午', emoji: '🌤' },
  { code: 'bedtime', word: '睡前', emoji: '🌙' },
  { code: 'random', word: '随机', emoji: '📌' },
] as const
