/*
 * Checks which advice a name gets and which items become cards. The expected words are fragments
 * typical of one advice, so the rest of the wording can change freely.
 */
import { expect, it } from 'vitest'
import { readLabItem } from './items'
import { buildReviewCards, labReviewAdvice } from './review'

// Several names fit more than one pattern and pin the order of the steps: the first holds both
// "囊肿" and "结节", and the nodule advice must win.
it.each([
  ['甲状腺囊肿伴结节', '影像分级'],
  ['幽门螺杆菌抗体', '停药4周'],
  ['轻度脂肪肝', '腹部超声'],
  ['胆囊息肉', '增大、增多'],
  ['输尿管结石', '疼痛、血尿'],
  ['ALT', '空腹复查肝功能'],
  ['天冬氨酸氨基转移酶', '空腹复查肝功能'],
  ['AST/ALT', '1–3个月'],
  ['尿微量白蛋白', '晨尿'],
  ['蛋白尿', '晨尿'],
  ['尿酸', '复查尿常规'],
  ['血红蛋白', '1–3个月'],
  ['', '1–3个月'],
])('the advice for "%s" speaks of %s', (name, words) => {
  expect(labReviewAdvice(name)).toContain(words)
})

// The normal 300 is passed over, and 480 is kept rather than the later 510.
it('each abnormal name that cannot be imported gets one card, from its first abnormal item', () => {
  const items = [
    { cn: '总胆固醇', value: 6.4, flag: '升高', importable: true },
    { cn: '尿酸', value: 300, flag: '正常' },
    { cn: '尿酸', value: 480, flag: '偏高' },
    { key: 'plt', value: 90, flag: '偏低' },
    { cn: '尿酸', value: 510, flag: '偏高' },
  ]
  expect(buildReviewCards(items.map(readLabItem))).toMatchObject([
    { cn: '尿酸', value: '480', unit: '', advice: labReviewAdvice('尿酸') },
    { cn: 'plt', value: '90' },
  ])
})
