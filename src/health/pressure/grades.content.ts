/** The grades as the statistics page explains them, in mmHg. */
export const pressureGrades = [
  { name: '理想值', systolic: '<120', diastolic: '<80', level: 'normal' },
  { name: '正常值', systolic: '120-129', diastolic: '80-84', level: 'normal' },
  { name: '正常高值', systolic: '130-139', diastolic: '85-89', level: 'normal' },
  { name: '一级高血压低危', systolic: '140-159', diastolic: '90-99', level: 'danger' },
  { name: '二级高血压中危', systolic: '160-179', diastolic: '100-109', level: 'danger' },
  { name: '三级高血压高危', systolic: '≥180', diastolic: '≥110', level: 'danger' },
  { name: '单纯收缩期高血压', systolic: '≥140', diastolic: '<90', level: 'danger' },
  { name: '低血压', systolic: '<90', diastolic: '<60', level: 'info' },
]
