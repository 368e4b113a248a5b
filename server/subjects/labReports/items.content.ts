/*
 * Builds the extra lines of a sample report from a fixed table of tests, so a sample gives the
 * key, the value and, where it isn't normal, the flag.
 */
import type { OtherItem } from '.'

/** The tests of the sample reports that no check-in takes. */
const tests = {
  wbc: { cn: '白细胞计数', abbr: 'WBC', unit: '10⁹/L', refText: '3.5-9.5' },
  rbc: { cn: '红细胞计数', abbr: 'RBC', unit: '10¹²/L', refText: '3.8-5.1' },
  hgb: { cn: '血红蛋白', abbr: 'HGB', unit: 'g/L', refText: '115-150' },
  plt: { cn: '血小板计数', abbr: 'PLT', unit: '10⁹/L', refText: '125-350' },
  alt: { cn: '丙氨酸氨基转移酶', abbr: 'ALT', unit: 'U/L', refText: '7-40' },
  ast: { cn: '天冬氨酸氨基转移酶', abbr: 'AST', unit: 'U/L', refText: '13-35' },
  crea: { cn: '肌酐', abbr: 'CREA', unit: 'μmol/L', refText: '41-73' },
  ua: { cn: '尿酸', abbr: 'UA', unit: 'μmol/L', refText: '155-357' },
  tsh: { cn: '促甲状腺激素', abbr: 'TSH', unit: 'mIU/L', refText: '0.27-4.2' },
  thyroid: { cn: '甲状腺结节', unit: 'mm' },
  usg: { cn: '尿比重', abbr: 'SG', refText: '1.003-1.030' },
}

/**
 * Without a third argument the flag is '正常'; labItem('alt', 46, '偏高') yields the ALT entry with 46
 * U/L and that flag.
 */
export const labItem = (key: keyof typeof tests, value: number, flag = '正常'): OtherItem => ({
  key,
  ...tests[key],
  value,
  flag,
})
