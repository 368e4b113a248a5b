/*
 * Builds sample medical records for two people as functions of a date helper, so every date is an
 * offset from the caller's current day and the samples never age. Each function returns rows
 * grouped by record kind, and a kind without samples is left out. The first set is a coherent
 * history whose entries refer to one another. The second has very long texts and few fields.
 */
import type { Fields } from '@/lib/json'
import type { KindName } from './kinds'

/** `day` gives the text of the day some days ago. */
export type SampleRecords = (day: (daysAgo: number) => string) => { [Kind in KindName]?: Fields[] }

const hospital = '市第一人民医院'
const clinic = '阳光社区卫生服务中心'

/**
 * The offsets tie the kinds together, so change them as a group. The visit 9 days ago has an ECG
 * and a prescription of the same day. The hospital stay ends 753 days ago, and the antibiotic runs
 * from day 753 to 748, the five days its summary mentions. Rows stand newest first within each
 * kind.
 */
export const recordsOfZhouMin: SampleRecords = day => ({
  'visit-record': [
    {
      visit_date: day(9),
      hospital,
      department: '心血管内科',
      doctor: '李文华',
      diagnosis: '高血压1级，血脂边缘升高',
      advice: '继续服用降压药和降脂药，少盐少油，早晚各测一次血压，三个月后复诊',
      symptoms: '偶尔晨起头晕',
    },
    {
      visit_date: day(40),
      hospital: clinic,
      department: '全科',
      doctor: '王芳',
      diagnosis: '高血压随访，空腹血糖偏高',
      advice: '主食减量，饭后散步半小时',
    },
    {
      visit_date: day(190),
      hospital,
      department: '心血管内科',
      doctor: '李文华',
      diagnosis: '高血压1级',
      advice: '开始服用缬沙坦，每日一次',
    },
  ],
  'check-record': [
    { check_date: day(9), check_type: '心电图', result: '窦性心律，大致正常心电图', hospital },
    { check_date: day(101), check_type: '血常规', result: '各项均在参考范围内', hospital: clinic },
    { check_date: day(190), check_type: '24小时动态血压', result: '全天平均 138/86 mmHg', hospital },
  ],
  prescription: [
    {
      prescribe_date: day(9),
      hospital,
      doctor: '李文华',
      diagnosis: '高血压1级，血脂边缘升高',
      medicines: ['缬沙坦胶囊 80mg', '硝苯地平缓释片 10mg', '阿托伐他汀钙片 20mg'],
    },
    {
      prescribe_date: day(190),
      hospital,
      doctor: '李文华',
      diagnosis: '高血压1级',
      medicines: ['缬沙坦胶囊 80mg'],
    },
  ],
  medication: [
    { medicine_name: '阿托伐他汀钙片', start_date: day(101), dosage: '每次1片', frequency: '每晚1次', is_current: 1 },
    { medicine_name: '硝苯地平缓释片', start_date: day(101), dosage: '每次1片', frequency: '每日2次', is_current: 1 },
    {
      medicine_name: '缬沙坦胶囊',
      start_date: day(190),
      dosage: '每次1粒（80mg）',
      frequency: '每日1次',
      notes: '早饭后服用',
      is_current: 1,
    },
    {
      medicine_name: '头孢呋辛酯片',
      start_date: day(753),
      end_date: day(748),
      dosage: '每次1片',
      frequency: '每日2次',
      is_current: 0,
    },
  ],
  hospitalization: [
    {
      admit_date: day(760),
      discharge_date: day(753),
      hospital,
      department: '呼吸内科',
      diagnosis: '社区获得性肺炎',
      summary: '抗感染治疗一周，体温恢复正常；出院后继续服药五天，一个月后复查胸片',
    },
  ],
  'physical-exam': [
    {
      exam_date: day(370),
      hospital,
      summary: '血压偏高，建议在家监测；其余未见明显异常',
      items: ['血常规', '肝功能', '肾功能', '心电图', '腹部B超'],
    },
  ],
})

const longHospital = '华东医科大学附属第二人民医院滨江国际医学中心（东院区）运动医学与康复诊疗部'
const longDiagnosis = '右膝前交叉韧带部分撕裂伴内侧半月板后角损伤及关节腔少量积液'
const longMedicine = '氟比洛芬凝胶贴膏（每贴含氟比洛芬40mg，13.6cm×10.0cm，6贴装）'

/**
 * Optional details such as department, doctor and advice are missing here, so whatever shows these
 * rows has to cope without them. The medicine ended 48 days ago, hence `is_current: 0`.
 */
export const recordsOfChenHao: SampleRecords = day => ({
  'visit-record': [{ visit_date: day(62), hospital: longHospital, diagnosis: longDiagnosis }],
  'check-record': [
    {
      check_date: day(62),
      check_type: '右膝关节3.0T磁共振平扫加三维重建（含髌股关节及周围软组织）',
      result: longDiagnosis,
      hospital: longHospital,
    },
  ],
  prescription: [{ prescribe_date: day(62), hospital: longHospital, medicines: [longMedicine] }],
  medication: [{ medicine_name: longMedicine, start_date: day(62), end_date: day(48), is_current: 0 }],
})
