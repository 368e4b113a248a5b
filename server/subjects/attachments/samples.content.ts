/*
 * Lists the documents of two sample people, each with the text to show for it and its age in days.
 * A physical exam is tied to its lab report by `name` alone: if the names differ, it gets an id of
 * its own, and deleting it leaves the report behind.
 */
import type { Attachment } from './rows'

export interface SampleAttachment extends Pick<Attachment, 'recordType' | 'name' | 'text'> {
  /** In the folder `papers`. */
  paper: string
  daysAgo: number
}

/** The physical exams are the files of her sample lab reports, and have the names given there. */
export const attachmentsOfZhouMin: SampleAttachment[] = [
  {
    recordType: 'physical_exam',
    name: '体检报告.png',
    paper: 'exam.png',
    daysAgo: 3,
    text: '健康体检报告\n血压 134/85 mmHg\n空腹血糖 5.80 mmol/L\n总胆固醇 5.30 mmol/L ↑',
  },
  {
    recordType: 'physical_exam',
    name: '随访记录.png',
    paper: 'follow-up.png',
    daysAgo: 40,
    text: '慢病随访记录\n空腹血糖 6.1 mmol/L',
  },
  {
    recordType: 'visit_record',
    name: '门诊病历.png',
    paper: 'visit.png',
    daysAgo: 9,
    text: '门诊病历\n主诉：偶尔晨起头晕\n诊断：高血压1级，血脂边缘升高',
  },
  { recordType: 'prescription', name: '心内科处方.png', paper: 'prescription.png', daysAgo: 9, text: '' },
  {
    recordType: 'check_record',
    name: '血常规.pdf',
    paper: 'blood-count.pdf',
    daysAgo: 101,
    text: '血常规检验报告单\n白细胞计数 6.1×10⁹/L\n血红蛋白 130 g/L\n血小板计数 241×10⁹/L',
  },
]

/**
 * Uses the same paper as the other person's blood count, but the stored file is a separate copy.
 */
export const attachmentsOfChenHao: SampleAttachment[] = [
  {
    recordType: 'check_record',
    name: 'Scan_BloodRoutine_CommunityHealthCentre_最终版（请医生过目）_副本(2).pdf',
    paper: 'blood-count.pdf',
    daysAgo: 62,
    text: '',
  },
]
