import { localDateTimeText } from '@/lib/dates'
import { lipids } from '../blood-lipid/levels'
import type { CheckinSuccessQuery } from './query'

type Told = CheckinSuccessQuery & Record<'value' | 'unit' | 'status' | 'date', string>

interface Kind {
  figure?: (told: Told) => string | undefined
  details: (told: Told) => [label: string, value: string][]
  /** Why a health manager is recommended after a dangerous reading. */
  advisor: (told: Told) => string
}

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
  advisor: () => '您的血压偏高明显，建议在专业健康管理师指导下进行系统调理和血压管理。',
}

const bloodSugar: Kind = {
  details: ({ value, unit, date, period }) => [
    ['血糖值', `${value} ${unit}`],
    ['测量时间', date],
    ['测量时段', period || '空腹'],
  ],
  advisor: ({ status }) =>
    status.includes('低')
      ? '您本次为低血糖，建议立即补充糖分并于15分钟后复测；若反复出现或症状不缓解，请尽快联系健康管理师或就医。'
      : '您的血糖偏高明显，建议在专业健康管理师指导下进行饮食和运动管理。',
}

const bloodLipid: Kind = {
  figure: ({ tc }) => tc,
  details: told => [
    ...lipids.map(({ name, short }): [string, string] => [name, `${told[short] || '--'} ${told.unit}`]),
    ['测量时间', told.date],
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

/** What the page shows for a query, of which anything may be missing. */
export function resultOf(query: CheckinSuccessQuery) {
  const type = query.type || 'blood-pressure'
  const levelType = query.levelType || 'normal'
  const told = {
    ...query,
    value: query.value || '--/--',
    unit: query.unit || 'mmHg',
    status: query.status || '正常',
    date: query.date || localDateTimeText(),
  }
  const { figure, details, advisor } = kinds.get(type) ?? anyOther
  return {
    type,
    value: figure ? figure(told) : told.value,
    unit: told.unit,
    status: told.status,
    levelType,
    details: details(told),
    points: parseInt(query.points ?? '', 10) || 0,
    advisorDesc: levelType === 'danger' ? advisor(told) : '',
  }
}
