/*
 * Describes the six kinds of health records as data, so that the code for forms, copies and lists
 * needs no branch for a kind. A field's column works in both directions: bodyOf sends the text
 * under it and formOfRow reads it back, while a deviceOnly field is read from the device's copy.
 * The order of the fields matters, because findProblem reports the first missing one and newForm
 * fills the first date field with today. The summarize functions work on the form alone, so they
 * serve server rows and device copies alike.
 */
import { defineKind } from './kind'

/**
 * The const assertion keeps the name a literal type when it is spread into a kind. With a name of
 * type string, defineKind could no longer check recognizedInto against the fields. A kind also has
 * to add a column or deviceOnly to this field; with neither, its text would not be sent and would
 * come back empty from a row.
 */
const remark = { name: 'remark', label: '备注', control: 'lines', placeholder: '请输入备注信息' } as const
/**
 * Label and column differ from kind to kind and are added there. The spread comes first in each
 * kind, so that the kind's own values win over the shared ones.
 */
const day = { name: 'date', control: 'date', placeholder: '请选择日期' } as const
const hospital = { name: 'hospital', label: '医院', placeholder: '请输入医院名称', column: 'hospital' } as const
const department = { name: 'department', label: '科室', placeholder: '请输入科室', column: 'department' } as const
const doctor = { name: 'doctor', label: '医生', placeholder: '请输入医生姓名', column: 'doctor' } as const
const diagnosis = { name: 'diagnosis', label: '诊断', placeholder: '请输入诊断结果', column: 'diagnosis' } as const

/**
 * Two columns are named differently from their fields: the treatment travels as advice and the
 * remark as symptoms. The same name serves sending and reading, so a changed column would also
 * leave the texts of existing rows unread.
 */
export const visitRecord = defineKind({
  name: '就诊记录',
  serverKind: 'visit-record',
  deviceList: 'visitRecord',
  attachmentType: 'visit_record',
  listPage: '/pages/health-record/visit-record/visit-record',
  editPage: '/pages/health-record/visit-record/upload',
  fields: [
    { ...day, label: '就诊日期', missing: '请选择就诊日期', column: 'visit_date' },
    { ...hospital, missing: '请输入医院名称' },
    department,
    doctor,
    { ...diagnosis, label: '诊断结果', control: 'lines', missing: '请输入诊断结果' },
    { name: 'treatment', label: '治疗方案', control: 'lines', placeholder: '请输入治疗方案或医嘱', column: 'advice' },
    { ...remark, column: 'symptoms' },
  ],
  recognizedInto: 'diagnosis',
  summarize: form => ({ title: form.diagnosis || '就诊记录', date: form.date, place: form.hospital }),
  timeName: '就诊时间',
  searchPlaceholder: '请输入就诊机构/就诊原因/备注',
  emoji: '🏥',
})

/**
 * The reference range, the abnormal switch and the remark stay on the device. For a row without a
 * copy they are empty, so a record entered on another device isn't marked abnormal until it is
 * saved with the switch on here.
 */
export const checkRecord = defineKind({
  name: '检查记录',
  serverKind: 'check-record',
  deviceList: 'checkRecord',
  attachmentType: 'check_record',
  listPage: '/pages/health-record/check-record/check-record',
  editPage: '/pages/health-record/check-record/upload',
  fields: [
    { ...day, label: '检查日期', missing: '请选择检查日期', column: 'check_date' },
    {
      name: 'item',
      label: '检查项目',
      placeholder: '请输入检查项目（如：血常规、肝功能等）',
      missing: '请输入检查项目',
      column: 'check_type',
    },
    {
      name: 'result',
      label: '检查结果',
      placeholder: '请输入检查结果数值',
      missing: '请输入检查结果',
      column: 'result',
    },
    { name: 'reference', label: '参考范围', placeholder: '请输入参考范围（如：3.5-5.5）', deviceOnly: true },
    { name: 'isAbnormal', label: '是否异常', control: 'switch', options: ['正常', '异常'], deviceOnly: true },
    { ...hospital, label: '检查医院' },
    { ...remark, deviceOnly: true },
  ],
  recognizedInto: 'result',
  // The form holds the switch as text, empty while it is off, so Boolean turns it into the flag
  // that the list needs.
  summarize: form => ({
    title: form.item || '检查记录',
    date: form.date,
    place: form.hospital,
    isAbnormal: Boolean(form.isAbnormal),
  }),
  timeName: '检查时间',
  hasAbnormalFilter: true,
  searchPlaceholder: '请输入检查机构/检查项目/备注',
  emoji: '🔬',
})

/**
 * The medicines are typed as one text but sent as a list, split at line breaks, commas, semicolons
 * and 、. Two lines "阿莫西林 0.5g" and "布洛芬" are sent as two names and come back as "阿莫西林 0.5g、布洛芬",
 * which splits into the same two names at the next save.
 */
export const prescription = defineKind({
  name: '处方记录',
  serverKind: 'prescription',
  deviceList: 'prescription',
  attachmentType: 'prescription',
  listPage: '/pages/health-record/prescription/prescription',
  editPage: '/pages/health-record/prescription/upload',
  fields: [
    { ...day, label: '处方日期', missing: '请选择处方日期', column: 'prescribe_date' },
    { ...hospital, missing: '请输入医院名称' },
    doctor,
    diagnosis,
    {
      name: 'medicines',
      label: '药品列表',
      control: 'lines',
      placeholder: '请输入药品列表（每行一个，如：阿莫西林 0.5g）',
      missing: '请输入药品列表',
      column: 'medicines',
      isList: true,
    },
    { name: 'usage', label: '用法用量', control: 'lines', placeholder: '请输入用法用量说明', deviceOnly: true },
    { ...remark, deviceOnly: true },
  ],
  recognizedInto: 'medicines',
  // The hospital serves as the title here, so it isn't given as the place as well.
  summarize: form => ({ title: form.hospital || '处方单', date: form.date }),
  timeName: '开方时间',
  searchPlaceholder: '请输入开方机构/备注',
  emoji: '📝',
})

export const medication = defineKind({
  name: '用药记录',
  serverKind: 'medication',
  deviceList: 'medication',
  attachmentType: 'medication',
  listPage: '/pages/health-record/medication-record/medication-record',
  editPage: '/pages/health-record/medication-record/upload',
  fields: [
    {
      name: 'name',
      label: '药品名称',
      placeholder: '请输入药品名称',
      missing: '请输入药品名称',
      column: 'medicine_name',
    },
    {
      name: 'startDate',
      label: '开始日期',
      control: 'date',
      placeholder: '请选择开始日期',
      missing: '请选择开始日期',
      column: 'start_date',
    },
    {
      name: 'endDate',
      label: '结束日期',
      control: 'date',
      placeholder: '请选择结束日期（如长期用药可不填）',
      column: 'end_date',
    },
    { name: 'dosage', label: '用法用量', placeholder: '请输入用法用量（如：每次1片）', column: 'dosage' },
    { name: 'frequency', label: '服用频率', placeholder: '请输入服用频率（如：每日3次）', column: 'frequency' },
    { ...remark, column: 'notes' },
  ],
  recognizedInto: 'remark',
  // No field has this column. bodyOf adds it to the body, which is used for adds and updates
  // alike.
  extraColumns: () => ({ is_current: 1 }),
  summarize: form => ({ title: form.name, date: form.startDate, endDate: form.endDate }),
  searchPlaceholder: '请输入药品名称/备注',
  emoji: '💊',
})

/**
 * The discharge advice has neither a column nor deviceOnly, so it is empty when the form is built
 * from a row. That keeps it from doubling: "输液" and "复查" are sent as the summary "输液；复查", which
 * comes back as the treatment and is sent unchanged next time. If the advice also came back from
 * the copy, the next summary would be "输液；复查；复查".
 */
export const hospitalization = defineKind({
  name: '住院记录',
  serverKind: 'hospitalization',
  deviceList: 'hospitalization',
  attachmentType: 'hospitalization',
  listPage: '/pages/health-record/hospitalization/hospitalization',
  editPage: '/pages/health-record/hospitalization/upload',
  fields: [
    {
      name: 'admitDate',
      label: '入院日期',
      control: 'date',
      placeholder: '请选择入院日期',
      missing: '请选择入院日期',
      column: 'admit_date',
    },
    {
      name: 'dischargeDate',
      label: '出院日期',
      control: 'date',
      placeholder: '请选择出院日期（如未出院可不填）',
      column: 'discharge_date',
    },
    { ...hospital, missing: '请输入医院名称' },
    department,
    { name: 'doctor', label: '主治医生', placeholder: '请输入主治医生姓名', deviceOnly: true },
    { ...diagnosis, control: 'lines', placeholder: '请输入入院诊断', missing: '请输入诊断结果' },
    { name: 'treatment', label: '治疗经过', control: 'lines', placeholder: '请输入主要治疗经过', column: 'summary' },
    { name: 'dischargeAdvice', label: '出院医嘱', control: 'lines', placeholder: '请输入出院医嘱或注意事项' },
    { ...remark, deviceOnly: true },
  ],
  recognizedInto: 'treatment',
  // The server has one text for both, so the advice comes back as part of the treatment.
  extraColumns: form => ({ summary: [form.treatment, form.dischargeAdvice].filter(Boolean).join('；') }),
  summarize: form => ({
    title: form.hospital || form.diagnosis || '住院记录',
    date: form.admitDate,
    endDate: form.dischargeDate,
    place: form.hospital,
  }),
  timeName: '住院时间',
  searchPlaceholder: '请输入住院说明',
  emoji: '🏥',
})

/**
 * Typed exam items are sent as a list of names. A report read from an upload has an object in the
 * same column, which toExamEntry unpacks into lab items, while a list of names gives it none.
 */
export const physicalExam = defineKind({
  name: '体检记录',
  serverKind: 'physical-exam',
  deviceList: 'physicalExam',
  attachmentType: 'physical_exam',
  listPage: '/pages/health-record/physical-exam/physical-exam',
  editPage: '/pages/health-record/physical-exam/upload',
  fields: [
    { ...day, label: '体检日期', missing: '请选择体检日期', column: 'exam_date' },
    { ...hospital, label: '体检机构', placeholder: '请输入体检机构名称', missing: '请输入体检机构' },
    {
      name: 'items',
      label: '体检项目',
      control: 'lines',
      placeholder: '请输入体检项目（如：血常规、肝功能、B超等）',
      column: 'items',
      isList: true,
    },
    { name: 'result', label: '体检结果', control: 'lines', placeholder: '请输入体检结果总结', column: 'summary' },
    { ...remark, deviceOnly: true },
  ],
  recognizedInto: 'result',
  summarize: form => ({ title: form.hospital || '体检记录', date: form.date, place: form.hospital }),
  timeName: '体检时间',
  searchPlaceholder: '搜索医院 / 体检说明',
  emoji: '🏥',
  emptyText: '暂无体检记录',
  emptyHint: '上传体检/检验报告单，自动识别并归档',
})
