/** In the order of the screen and of the stored list. */
export const diseaseChoices = [
  '无',
  '高血压',
  '高体重',
  '高血脂',
  '高尿酸',
  '过敏史',
  '青光眼',
  '肿瘤',
  '胃及十二指肠溃疡',
  '肾衰竭',
  '心脏搭桥支架',
  '心脏病',
  '痛风',
  '心脏衰竭',
  '脑卒中',
  '冠心病',
  '糖尿病',
  '其他',
]

/** The choices that ask for a text while they are ticked. */
export const diseaseTexts = new Map<
  string,
  { field: 'allergyDetail' | 'tumorName' | 'otherDisease'; placeholder: string }
>([
  ['过敏史', { field: 'allergyDetail', placeholder: '请输入具体过敏原（如：青霉素、海鲜等）' }],
  ['肿瘤', { field: 'tumorName', placeholder: '请输入肿瘤名称' }],
  ['其他', { field: 'otherDisease', placeholder: '请输入名称' }],
])

/**
 * `type` tells the two shapes apart: check it before reading `options` or `unit`.
 */
export type StatusField = { key: string; label: string } & (
  | { type: 'select'; options: { value: string; label: string }[]; columns: number }
  | { type: 'input'; placeholder: string; unit: string; inputmode: 'decimal' | 'text' }
)

/**
 * The options appear in the order in which the labels are written. Keys that look like whole
 * numbers would break this, because JavaScript lists those first.
 */
const select = (key: string, label: string, labels: Record<string, string>, columns = 2): StatusField => ({
  key,
  label,
  type: 'select',
  options: Object.entries(labels).map(([value, label]) => ({ value, label })),
  columns,
})

/**
 * Every panel stores this answer under the same key, which works because answers are kept
 * separately for each disease. An example such as "如 130/85" selects the text keyboard, "如 6.5"
 * the decimal one.
 */
const latestValue = (label: string, placeholder: string, unit: string): StatusField => ({
  key: 'latestValue',
  label,
  type: 'input',
  placeholder,
  unit,
  // The number keyboard has no slash.
  inputmode: placeholder.includes('/') ? 'text' : 'decimal',
})

/**
 * Three panels share this one object, so a change to it shows in all of them.
 */
const control = select('control', '控制情况', { good: '控制良好', poor: '控制不佳', unknown: '不清楚' }, 3)

/**
 * The two general choices are spread last, so they close the list after a panel's own drugs. A
 * drug keyed `none` or `other` would lose its label to them.
 */
const medication = (labels: Record<string, string>) =>
  select('medication', '当前用药', { ...labels, none: '未用药', other: '其他' })

/**
 * These labels are long, so the panel shows them in one column.
 */
const goutStages = {
  acute: '急性期（正在发作）',
  recent: '近期发作（3个月内）',
  stable: '稳定期（3个月以上未发作）',
  unknown: '不清楚',
}

/**
 * The names must equal those in `diseaseChoices`. `diseaseStatusOf` walks this table to decide
 * which answers to read, so a disease or field key that is renamed or removed here leaves its
 * stored answers unread.
 */
export const diseasePanels: Record<string, StatusField[]> = {
  痛风: [
    select('stage', '当前阶段', goutStages, 1),
    latestValue('最近血尿酸', '如 420', 'μmol/L'),
    medication({ febuxostat: '非布司他', allopurinol: '别嘌醇', benzbromarone: '苯溴马隆', colchicine: '秋水仙碱' }),
  ],
  高血压: [
    control,
    latestValue('最近血压', '如 130/85', 'mmHg'),
    medication({ acei_arb: '普利/沙坦类', ccb: '地平类', diuretic: '利尿剂', beta: 'β受体阻滞剂' }),
  ],
  糖尿病: [
    select('type', '类型', { type1: '1型糖尿病', type2: '2型糖尿病', prediabetes: '糖尿病前期', unknown: '不清楚' }),
    control,
    latestValue('最近空腹血糖', '如 6.5', 'mmol/L'),
    medication({
      metformin: '二甲双胍',
      sulfonylurea: '磺脲类',
      dpp4: 'DPP-4抑制剂',
      sglt2: 'SGLT-2抑制剂',
      insulin: '胰岛素',
    }),
  ],
  高血脂: [
    control,
    latestValue('最近LDL-C', '如 2.6', 'mmol/L'),
    medication({ statin: '他汀类', fibrate: '贝特类', ezetimibe: '依折麦布' }),
  ],
}
