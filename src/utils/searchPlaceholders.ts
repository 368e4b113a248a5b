/** The texts offered for the home tab's search box. */
export const searchPlaceholders = [
  '搜索健康问题、饮食建议...',
  '血压、血糖、血脂怎么查？',
  '失眠、减重、营养怎么调理？',
  '问问禾苗 AI 健康管家',
]
