// prettier-ignore
const bloodRoutineKeys = [
  'wbc', 'neut_p', 'lymp_p', 'mono_p', 'eo_p', 'baso_p', 'neut', 'lymp_n', 'mono_n', 'eo_n', 'baso_n',
  'rbc', 'hgb', 'hct', 'mcv', 'mch', 'mchc', 'rdw_cv', 'rdw_sd',
  'plt', 'pct', 'mpv', 'p_lcr', 'pdw',
]
/**
 * Keys are matched exactly, including case: "ALT" would land in the other group.
 */
const liverFunctionKeys = ['alt', 'ast', 'tp', 'alb', 'glo', 'ag', 'tbil', 'dbil', 'ibil', 'alp', 'ggt']
/**
 * A key belongs in one list only, since the first group that has it wins.
 */
const kidneyFunctionKeys = ['urea', 'crea', 'ua']
/**
 * The leading "u" keeps urine cells apart from blood cells: `urbc` here, `rbc` there.
 */
const urineRoutineKeys = ['usg', 'urbc', 'uwbc', 'ubact', 'uec', 'ucond']

/** Takes every item whose key is in no list. */
export const otherGroup = '生化 / 免疫'

/** In the order shown. */
export const groupKeys: readonly (readonly [name: string, keys: readonly string[]])[] = [
  ['血常规', bloodRoutineKeys],
  ['肝功能', liverFunctionKeys],
  ['肾功能', kidneyFunctionKeys],
  [otherGroup, []],
  ['尿常规', urineRoutineKeys],
]
