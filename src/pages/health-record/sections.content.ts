/**
 * Holds the entries of the health record as plain data, in a fixed order: each has an emoji, a
 * title, a short note and a page path. Every path repeats the page's folder name as its file name.
 * `as const` makes the list read-only and keeps each path as a literal type.
 */
export const sections = [
  {
    emoji: '👤',
    title: '基础信息',
    note: '姓名、身高、体重等基本信息',
    path: '/pages/health-record/basic-info/basic-info',
  },
  {
    emoji: '💊',
    title: '既往病史',
    note: '疾病史、手术史、外伤史',
    path: '/pages/health-record/medical-history/medical-history',
  },
  {
    emoji: '📋',
    title: '体检记录',
    note: '历次体检报告记录',
    path: '/pages/health-record/physical-exam/physical-exam',
  },
  {
    emoji: '🏥',
    title: '就诊记录',
    note: '门诊、急诊就诊记录',
    path: '/pages/health-record/visit-record/visit-record',
  },
  {
    emoji: '🔬',
    title: '检查记录',
    note: '化验、影像等检查报告',
    path: '/pages/health-record/check-record/check-record',
  },
  { emoji: '📝', title: '处方记录', note: '医生处方记录', path: '/pages/health-record/prescription/prescription' },
  {
    emoji: '💉',
    title: '用药记录',
    note: '正在使用的药物记录',
    path: '/pages/health-record/medication-record/medication-record',
  },
  {
    emoji: '🛏️',
    title: '住院记录',
    note: '住院治疗记录',
    path: '/pages/health-record/hospitalization/hospitalization',
  },
] as const
