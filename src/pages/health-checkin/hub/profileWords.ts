import type { HealthProfile } from '@/utils/healthRecord'

const ageGroups: { [Group in HealthProfile['ageGroup']]: string } = {
  elderly: '老年人',
  middle: '中年人',
  young: '青年人',
  unknown: '未知',
}

const weightStatuses: { [Status in HealthProfile['weightStatus']]: string } = {
  obese: '肥胖',
  overweight: '超重',
  underweight: '偏瘦',
  normal: '正常',
  unknown: '待评估',
}

export const ageGroupWord = ({ ageGroup }: Pick<HealthProfile, 'ageGroup'>) => ageGroups[ageGroup]
export const weightStatusWord = ({ weightStatus }: Pick<HealthProfile, 'weightStatus'>) => weightStatuses[weightStatus]
