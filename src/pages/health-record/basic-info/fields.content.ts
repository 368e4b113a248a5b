/*
 * Describes the questions of the basic-information form as data: cards hold fields, and a field
 * names its label, control and options. The field names are derived from the record type, and the
 * empty form is built from the cards, so a new question starts in the record type and then needs
 * an entry in a card. The check of the form and its filling from stored data both build on these
 * definitions.
 */
import type { FieldDescription } from '@/components/formField'
import type { BasicInfo } from '@/utils/healthRecord'

/**
 * One titled group of questions. Its fields can carry no name outside FieldName, so a misspelt one
 * does not compile.
 */
interface FieldCard {
  title: string
  subtitle: string
  emoji: string
  fields: FieldDescription<FieldName>[]
}

/** What is asked; the record keeps some more. */
export type FieldName = Exclude<keyof BasicInfo, 'age' | 'bmi' | 'typedAt'>
/**
 * Numbers are held as text too, and an unanswered field is an empty string, which lets a
 * half-typed number stay as it is until the form is checked.
 */
export type BasicInfoForm = Record<FieldName, string>

/**
 * Also used by the check before saving, which refuses a gender that is not in this list.
 */
export const genderOptions = ['男', '女', '不便透露']
const relationOptions = ['配偶', '子女', '父母', '兄弟姐妹', '朋友', '其他']
const bloodOptions = ['A型', 'B型', 'AB型', 'O型', '不清楚']
/**
 * The option texts are themselves the stored answers: "每日" is saved as "每日". Rewording an option
 * leaves earlier answers that match no choice.
 */
const smokingOptions = ['从不', '偶尔', '每日', '已戒烟']
const drinkingOptions = ['从不', '偶尔', '经常', '已戒酒']
const maritalOptions = ['未婚', '已婚', '离异', '丧偶']
const educationOptions = ['小学及以下', '初中', '高中/中专', '大专', '本科', '硕士及以上']
const exerciseHabitOptions = ['基本不运动', '偶尔运动', '每周1-3次', '每周3-5次', '每天运动']
const dietHabitOptions = ['清淡', '偏咸', '偏油腻', '偏甜', '均衡']
const sleepHoursOptions = ['不足6小时', '6-7小时', '7-8小时', '8小时以上']

/**
 * A name should occur once across the cards, as the empty form has one value per name. The
 * required mark is for display here; what blocks saving is decided by the rules of the form check,
 * so the two have to be changed together.
 */
export const cards: FieldCard[] = [
  {
    title: '个人基本信息',
    subtitle: '认识一下你',
    emoji: '📋',
    fields: [
      { name: 'name', label: '姓名', required: true, placeholder: '请输入姓名' },
      { name: 'gender', label: '性别', required: true, control: 'buttons', options: genderOptions },
      { name: 'birthdayType', label: '生日类型', required: true, control: 'buttons', options: ['公历', '农历'] },
      { name: 'birthday', label: '出生日期', required: true, control: 'birthday', placeholder: '请选择出生日期' },
      { name: 'height', label: '身高', required: true, control: 'decimal', placeholder: '如：170', unit: 'cm' },
      { name: 'weight', label: '体重', required: true, control: 'decimal', placeholder: '如：65.00', unit: 'kg' },
      { name: 'waist', label: '腰围', control: 'decimal', placeholder: '如：80', unit: 'cm' },
      { name: 'hip', label: '臀围', control: 'decimal', placeholder: '如：95', unit: 'cm' },
      { name: 'phone', label: '电话', control: 'phone', placeholder: '请输入11位手机号', max: 11 },
      { name: 'city', label: '所在城市', placeholder: '如：杭州' },
      { name: 'maritalStatus', label: '婚姻状况', control: 'select', options: maritalOptions },
    ],
  },
  {
    title: '健康关键信息',
    subtitle: '紧急医疗时至关重要',
    emoji: '❤️',
    fields: [
      { name: 'bloodType', label: '血型', control: 'select', placeholder: '请选择血型', options: bloodOptions },
      { name: 'allergies', label: '过敏史', control: 'lines', placeholder: '药物/食物过敏，如青霉素、海鲜' },
    ],
  },
  {
    title: '生活习惯',
    subtitle: '用于慢病风险评估',
    emoji: '🚬',
    fields: [
      { name: 'smoking', label: '吸烟情况', control: 'buttons', options: smokingOptions },
      { name: 'drinking', label: '饮酒情况', control: 'buttons', options: drinkingOptions },
      { name: 'exerciseHabit', label: '运动习惯', control: 'select', options: exerciseHabitOptions },
      { name: 'dietHabit', label: '饮食习惯', control: 'select', options: dietHabitOptions },
      { name: 'sleepHours', label: '睡眠时长', control: 'select', options: sleepHoursOptions },
    ],
  },
  {
    title: '紧急联系人',
    subtitle: '突发情况可联系的家人',
    emoji: '🆘',
    fields: [
      { name: 'emergencyContact', label: '联系人姓名', placeholder: '请输入紧急联系人姓名' },
      { name: 'emergencyPhone', label: '联系电话', control: 'phone', placeholder: '请输入联系电话' },
      {
        name: 'emergencyRelation',
        label: '与本人关系',
        control: 'select',
        placeholder: '请选择关系',
        options: relationOptions,
      },
    ],
  },
  {
    title: '更多信息',
    subtitle: '选填，帮助我们更了解你',
    emoji: '📝',
    fields: [
      { name: 'occupation', label: '职业', placeholder: '如：程序员、教师、退休' },
      { name: 'education', label: '学历', control: 'select', options: educationOptions },
      { name: 'nation', label: '民族', placeholder: '如：汉族' },
      { name: 'address', label: '详细地址', placeholder: '如：文三路100号' },
      { name: 'hobby', label: '爱好', placeholder: '请输入爱好' },
      { name: 'religion', label: '宗教信仰', placeholder: '请输入宗教信仰' },
    ],
  },
]

/**
 * Its keys also tell asForm which fields to fill, so a field that is in no card is never read from
 * the record. The calendar type comes after the spread so that it replaces the empty string. The
 * cast is needed because Object.fromEntries loses the names of the keys.
 */
export const emptyForm = {
  ...Object.fromEntries(cards.flatMap(({ fields }) => fields.map(({ name }) => [name, '']))),
  birthdayType: '公历',
} as BasicInfoForm
