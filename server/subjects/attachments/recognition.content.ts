/*
 * Holds the fixed answers given in place of text recognition, the same for every upload of a
 * record type. A type has either one text or a list of items, and both say that they are samples.
 * The lab report repeats what the text for physical exams says, such as 128/82 for blood pressure
 * and 5.4 for glucose, so change the two together.
 */
import type { AttachmentUploadResult, RecordType } from '@/services/attachments'
import type { LabReport } from '../labReports'
import { labItem } from '../labReports/items.content'

const notice = '【示例文字】本地服务不识别图片，以下内容与您的单据无关'

const asText = (...lines: string[]): AttachmentUploadResult => ({ ocrText: [notice, ...lines].join('\n') })

/**
 * A list has no first line for the notice, so the mark is put before each item.
 */
const asItems = (...items: string[]): AttachmentUploadResult => ({ ocrItems: items.map(item => `【示例】${item}`) })

/** What every upload of a record type is said to contain. */
export const sampleTexts: Record<RecordType, AttachmentUploadResult> = {
  visit_record: asText('诊断：上呼吸道感染', '医嘱：多饮水，注意休息，一周后复诊'),
  check_record: asItems('白细胞计数 6.2×10⁹/L', '血红蛋白 132 g/L', '血小板计数 228×10⁹/L'),
  prescription: asItems('阿莫西林胶囊 0.5g', '维生素C片 0.1g'),
  medication: asText('每次1片，每日1次，饭后服用'),
  hospitalization: asText('入院后予抗感染治疗，症状好转', '出院后两周门诊复查'),
  physical_exam: asText('血压 128/82 mmHg，空腹血糖 5.4 mmol/L', '总胆固醇、丙氨酸氨基转移酶、尿酸偏高'),
}

/** What every uploaded physical exam is said to contain. */
export const sampleLabReport: Pick<LabReport, 'hospital' | 'branch' | 'values' | 'otherItems'> = {
  hospital: '示例医院',
  branch: '示例数据，并非您的结果',
  values: [
    { key: 'bp', value: { systolic: 128, diastolic: 82 }, status: '正常', snippet: '【示例】血压 128/82 mmHg' },
    { key: 'glu', value: 5.4, status: '正常', snippet: '【示例】葡萄糖(GLU) 5.40' },
    { key: 'tc', value: 5.6, status: '边缘升高', snippet: '【示例】总胆固醇(TC) 5.60 ↑' },
    { key: 'tg', value: 1.3, status: '正常', snippet: '【示例】甘油三酯(TG) 1.30' },
  ],
  otherItems: [
    labItem('wbc', 6.2),
    labItem('hgb', 132),
    labItem('plt', 228),
    labItem('alt', 58, '偏高'),
    labItem('ast', 31),
    labItem('crea', 66),
    labItem('ua', 432, '偏高'),
    labItem('tsh', 2.1),
    labItem('usg', 1.015),
  ],
}
