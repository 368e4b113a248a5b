import type { Level } from '@/health/levels'
import { lipids, lipidValueLabel } from '@/health/lipids/levels'
import { analyzeBloodPressure, urgentPressureAdvice } from '@/health/pressure/analysis'
import { analyzeBloodSugar } from '@/health/sugar/analysis'
import { localDateTimeText } from '@/lib/dates'
import { numberOf } from '@/lib/numbers'
import type { CheckinSuccessQuery } from './query'

/** The query with its defaults. */
type Reading = CheckinSuccessQuery & Record<'value' | 'unit' | 'status' | 'date', string>

type Detail = [label: string, value: string, level?: Level]

interface Kind {
  /** For a kind with several values: the one shown as the main figure. */
  figure?: (reading: Reading) => { name: string; value?: string }
  details: (reading: Reading) => Detail[]
  /** Derived from the values, so that an address can't put its own text on the page as medical advice. */
  urgentAdvice?: (reading: Reading) => string[]
  /** Why a health manager is recommended after a dangerous reading. */
  advisor: (reading: Reading) => string
}

/** A missing value is neither high nor low. */
const measured = (text?: string) => numberOf(text) || NaN

const bloodPressure: Kind = {
  details: ({ value, date, period }) => {
    const [systolic, diastolic] = value.split('/')
    return [
      ['收缩压', `${systolic || '--'} mmHg`],
      ['舒张压', `${diastolic || '--'} mmHg`],
      ['测量时间', date],
      ['测量备注', period || '无'],
    ]
  },
  urgentAdvice: ({ value, period: contextText }) => {
    const [systolic, diastolic] = value.split('/')
    return urgentPressureAdvice(analyzeBloodPressure(measured(systolic), measured(diastolic), { contextText }))
  },
  advisor: () => '您的血压偏高明显，建议在专业健康管理师指导下进行系统调理和血压管理。',
}

const bloodSugar: Kind = {
  details: ({ value, unit, date, period }) => [
    ['血糖值', `${value} ${unit}`],
    ['测量时间', date],
    ['测量时段', period || '空腹'],
  ],
  urgentAdvice: ({ value, period = '' }) => [analyzeBloodSugar(measured(value), period).warning].filter(Boolean),
  advisor: ({ status }) =>
    status.includes('低')
      ? '您本次为低血糖，建议立即补充糖分并于15分钟后复测；若反复出现或症状不缓解，请尽快联系健康管理师或就医。'
      : '您的血糖偏高明显，建议在专业健康管理师指导下进行饮食和运动管理。',
}

const bloodLipid: Kind = {
  figure: ({ tc }) => ({ name: '总胆固醇', value: tc }),
  details: reading => [
    ...lipids.map(({ key, name, short }): Detail => [
      name,
      `${reading[short] || '--'} ${reading.unit}`,
      lipidValueLabel(measured(reading[short]), key),
    ]),
    ['测量时间', reading.date],
  ],
  advisor: () => '您的血脂偏高明显，建议在专业健康管理师指导下进行饮食和生活方式调整。',
}

const anyOther: Kind = {
  details: ({ value, unit, date }) => [
    ['数值', `${value} ${unit}`],
    ['测量时间', date],
  ],
  advisor: () => '您的健康指标异常明显，建议咨询专业健康管理师进行系统调理。',
}

const kinds = new Map([
  ['blood-pressure', bloodPressure],
  ['blood-sugar', bloodSugar],
  ['blood-lipid', bloodLipid],
])

/** What the page shows for a query, in which any value may be missing. */
export function resultOf(query: CheckinSuccessQuery) {
  const type = query.type || 'blood-pressure'
  const levelType = query.levelType || 'normal'
  const reading = {
    ...query,
    value: query.value || '--/--',
    unit: query.unit || 'mmHg',
    status: query.status || '正常',
    date: query.date || localDateTimeText(),
  }
  const { figure, details, urgentAdvice, advisor } = kinds.get(type) ?? anyOther
  return {
    type,
    figure: figure?.(reading) ?? { name: '', value: reading.value },
    unit: reading.unit,
    status: reading.status,
    levelType,
    urgentAdvice: urgentAdvice?.(reading) ?? [],
    details: details(reading),
    points: parseInt(query.points ?? '', 10) || 0,
    advisorDesc: levelType === 'danger' ? advisor(reading) : '',
  }
}
