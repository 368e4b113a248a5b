/*
 * Checks which potassium policy follows from a person's records, which rule takes precedence, the
 * instruction for the meal planner, and the strictest policy for a group.
 */
import { expect, it } from 'vitest'
import { assessPotassiumPolicy, pickStrictestPotassiumPolicy, type PotassiumPerson } from './policy'

/**
 * The first row also has kidney and medicine findings, but high potassium decides alone and gives
 * the only reason. At 4.8 the word decides, at 6.1 the number overrides the arrow, and 45 lies
 * outside 2 to 7 and is not read as a value. A missing half of a blood pressure appears as 0.
 */
const levels: [PotassiumPerson, level: string, reasons: string[]][] = [
  [{ examAbnormals: ['血钾 5.6mmol/L', '肌酐 ↑'], medications: ['缬沙坦胶囊'] }, 'restrict', ['血钾偏高（5.6mmol/L）']],
  [{ examAbnormals: ['血钾 ↑'] }, 'restrict', ['血钾偏高']],
  [{ examAbnormals: ['血钾 4.8 偏高'] }, 'restrict', ['血钾偏高（4.8mmol/L）']],
  [{ examAbnormals: ['血钾 6.1 ↓'] }, 'restrict', ['血钾偏高（6.1mmol/L）']],
  [{ conditions: ['高血压', '高钾血症'] }, 'restrict', ['血钾偏高']],
  [{ conditions: ['高血压', '高血钾'] }, 'restrict', ['血钾偏高']],
  [{ examAbnormals: ['血钾 45'] }, 'neutral', []],
  [{ examAbnormals: ['K+ 5.8'] }, 'neutral', []],
  [{ conditions: ['慢性肾病'] }, 'caution', ['存在肾功能异常相关指标']],
  [{ conditions: ['高血压', '尿毒症（血液透析）'] }, 'caution', ['存在肾功能异常相关指标']],
  [
    { conditions: '肾炎', medication: [{ medicine_name: '依那普利' }] },
    'caution',
    ['存在肾功能异常相关指标', '正在服用依那普利'],
  ],
  [{ bp: { systolic: 140, diastolic: 85 } }, 'encourage', ['实测血压140/85mmHg 偏高']],
  [{ bp: { high: '150' }, conditions: ['高血压'] }, 'encourage', ['实测血压150/0mmHg 偏高']],
  [{ bp: { sys: 139, dia: 89 } }, 'neutral', []],
  [{ conditions: [{ disease: '高血压' }] }, 'encourage', ['健康档案记录高血压']],
  [{ conditions: ['血压偏高'] }, 'encourage', []],
  [{ conditions: ['低血压', '高血脂'] }, 'neutral', []],
  [{ geneNutrition: [{ label: '钾' }] }, 'encourage', ['基因提示钾利用/摄入偏弱']],
  [{ geneRisks: ['原发性高血压'] }, 'neutral', ['仅基因高血压易感，血压实测正常']],
  [{ conditions: [null, {}, ''], bp: null }, 'neutral', []],
]

it.each(levels)('%j: %s', (person, level, reasons) => {
  // toMatchObject compares arrays in full, so an extra reason fails too.
  expect(assessPotassiumPolicy(person)).toMatchObject({ level, reasons })
})

it('names the person and the relevant medicines in the meal planner’s instruction', () => {
  const directive = (person?: PotassiumPerson) => assessPotassiumPolicy(person).aiDirective
  expect(directive()).toMatch(/^【限钠即可·该成员】/)
  expect(directive({ name: '妈妈', conditions: ['肾衰竭'] })).toMatch(/^【钾摄入谨慎·妈妈】.*（普利\/沙坦类等）/)
  // The sartan is in both lists but named once; 钙片 is left out, as it doesn't match the drug
  // pattern.
  expect(directive({ medications: ['缬沙坦胶囊', '钙片'], medication: ['螺内酯片', '缬沙坦胶囊'] })).toContain(
    '（缬沙坦胶囊、螺内酯片）',
  )
})

it('keeps a low serum potassium as a finding and applies the other rules', () => {
  const { level, serumK } = assessPotassiumPolicy({ examAbnormals: ['血钾 3.2'], conditions: ['高血压'] })
  expect({ level, serumK }).toEqual({ level: 'encourage', serumK: { value: 3.2, dir: 'low' } })
})

it('takes the strictest policy for people who eat together', () => {
  const father = { conditions: ['高血压'] }
  // She has nothing but `k`; assessed anew she would be neutral, so caution shows that the earlier
  // policy is reused.
  const mother = { k: assessPotassiumPolicy({ conditions: ['肾病'] }) }
  const together = pickStrictestPotassiumPolicy([father, mother, father])
  expect(together).toMatchObject({ level: 'caution', tagLabel: '限钠慎钾' })
  expect(together?.list.map(({ level }) => level)).toEqual(['encourage', 'caution', 'encourage'])
  expect(pickStrictestPotassiumPolicy([])).toBeNull()
})
