import type { LabReport } from '.'
import { labItem } from './items.content'

/** Reports whose values have not been imported yet. */
export const reportsOfZhouMin: (Omit<LabReport, 'id' | 'imported' | 'reportDate'> & { daysAgo: number })[] = [
  {
    daysAgo: 3,
    fileName: '体检报告.png',
    hospital: '市第一人民医院',
    branch: '体检中心',
    values: [
      {
        key: 'bp',
        value: { systolic: 134, diastolic: 85 },
        status: '正常',
        snippet: '血压 134/85 mmHg',
        confidence: 'high',
      },
      { key: 'glu', value: 5.8, status: '正常', snippet: '葡萄糖(GLU) 5.80', confidence: 'high' },
      { key: 'tc', value: 5.3, status: '边缘升高', snippet: '总胆固醇(TC) 5.30 ↑', confidence: 'high' },
      { key: 'tg', value: 1.6, status: '正常', snippet: '甘油三酯(TG) 1.60', confidence: 'high' },
      { key: 'hdl', value: 1.4, status: '正常', snippet: '高密度脂蛋白(HDL-C) 1.40', confidence: 'medium' },
    ],
    otherItems: [
      labItem('wbc', 5.9),
      labItem('rbc', 4.3),
      labItem('hgb', 128),
      labItem('plt', 236),
      labItem('alt', 46, '偏高'),
      labItem('ast', 29),
      labItem('crea', 62),
      labItem('ua', 318),
      labItem('tsh', 2.4),
      labItem('thyroid', 4, '需随访'),
      labItem('usg', 1.018),
    ],
  },
  {
    daysAgo: 40,
    fileName: '随访记录.png',
    hospital: '阳光社区卫生服务中心',
    branch: '',
    values: [{ key: 'glu', value: 6.1, status: '空腹血糖受损', snippet: '空腹血糖 6.1', confidence: 'medium' }],
  },
]
