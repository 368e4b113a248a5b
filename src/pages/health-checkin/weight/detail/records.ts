import { knownBmi } from '@/health/body/bmi'
import { todayText } from '@/lib/dates'
import { numberOf, roundOrNull } from '@/lib/numbers'
import type { Weight } from '@/services/checkins'
import { getBasicInfo } from '@/utils/healthRecord/basicInfo'

/** The weight of the basic information as a record of today, if there is one. */
export function weightsOfBasicInfo(): Weight[] {
  const basic = getBasicInfo()
  const [weight, height, date] = [numberOf(basic.weight), numberOf(basic.height), todayText()]
  if (weight <= 0) return []
  const bmi = knownBmi(basic.bmi, height, weight)
  return [
    {
      date,
      createTime: date,
      weight,
      height,
      waist: 0,
      hip: 0,
      bmi,
      source: '用户上传',
      isWeighing: false,
      bodyData: null,
    },
  ]
}

export const sourceText = ({ isWeighing }: Weight) => (isWeighing ? '智能秤' : '手动上传')

/** A weight that was typed on the day of a weighing carries that weighing's body data. */
export const ownBodyData = ({ isWeighing, bodyData }: Weight) => (isWeighing ? bodyData : null)

export function changeText(latest: Weight, previous = latest): string {
  const change = roundOrNull(latest.weight - previous.weight, 2)
  return change ? `${change > 0 ? '↑' : '↓'}${Math.abs(change).toFixed(1)}kg` : '→ 0kg'
}
