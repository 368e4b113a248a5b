/*
 * Picks the abnormal lab items that can't be imported and attaches follow-up advice to each. The
 * advice depends on the item's name alone, through an ordered table of patterns run by `judge`.
 */
import { judge, type Scale } from '../levels'
import { abnormalItemsOf, type LabItem } from './items'

export interface ReviewCard extends LabItem {
  advice: string
}

const matches = (pattern: RegExp) => (name: string) => pattern.test(name)

/**
 * Specific patterns stand before general ones. "尿" comes last because it would also catch "输尿管结石"
 * and "尿微量白蛋白". ALT and AST must be the whole name, so "AST/ALT" gets the general advice.
 */
const adviceByName: Scale<string, string> = {
  steps: [
    [matches(/结节/), '建议按报告分级，6–12个月复查同项目对比大小变化，具体以影像分级和医生意见为准'],
    [matches(/幽门螺杆菌/), '如规范治疗，建议停药4周后复查；是否治疗请就医评估'],
    [matches(/脂肪肝/), '建议3–6个月复查肝功能与腹部超声，控制体重、腰围和饮酒'],
    [matches(/囊肿|息肉/), '建议6–12个月复查，增大、增多或出现症状及时就诊'],
    [matches(/结石/), '建议6–12个月复查，出现疼痛、血尿、发热等及时就诊'],
    [matches(/转氨酶|丙氨酸|天冬氨酸|^(ALT|AST)$/), '建议2–4周后空腹复查肝功能，期间避免熬夜、饮酒和不必要用药'],
    [matches(/尿.*蛋白|蛋白.*尿/), '建议1–2周复查晨尿微量白蛋白，持续阳性请肾内科评估'],
    [matches(/尿/), '建议多饮水、避开经期，1–2周后复查尿常规，持续异常请肾内科就诊'],
  ],
  otherwise: '该项异常建议1–3个月后复查，持续异常或伴有不适请及时就诊（具体以医生意见为准）',
}

export const labReviewAdvice = (name: string) => judge(adviceByName, name)

/** Follow-up advice for the abnormal items that can't be imported, once for each name. */
export function buildReviewCards(allItems: readonly LabItem[]): ReviewCard[] {
  // Importable items go before names are compared, so one of them can't hide a later item of the
  // same name.
  const abnormal = abnormalItemsOf(allItems).filter(({ importable }) => !importable)
  return abnormal
    .filter(item => item === abnormal.find(({ cn }) => cn === item.cn))
    .map(item => ({ ...item, advice: labReviewAdvice(item.cn) }))
}
