import { amountPictures, feelingPictures, shapePictures, smellPictures, type Picture } from './pictures'

/** One answer to a question. It is shown by its picture or by its colour. */
export interface PoopOption {
  value: number
  label: string
  picture?: Picture
  color?: string
}

const withPictures = (labels: readonly string[], pictures: readonly Picture[]): PoopOption[] =>
  labels.map((label, index) => ({ value: index + 1, label, picture: pictures[index] }))

export const poopShapes = withPictures(
  [
    '硬球状，很难通过',
    '香肠状，表面凹凸，较硬',
    '香肠状，表面有裂痕，柔软',
    '香蕉状，顺滑柔软',
    '柔软块状，断边光滑',
    '糊状，粗边蓬松块',
    '水液状，无固体块',
  ],
  shapePictures,
)

export const poopAmounts = withPictures(['非常少', '少量', '正常', '较多', '很多'], amountPictures)

export const poopSmells = withPictures(['几乎无异味', '稍有味道，可以接受', '不能忍受的气味'], smellPictures)

export const poopFeelings = withPictures(['舒畅', '排不干净，有残便感', '排便困难'], feelingPictures)

/** The default for an entry without a colour. */
export const usualColor = { value: 4, label: '棕色', color: '#8B4513' }

/** The health record and the server use these colour numbers. */
export const hubPoopColors: readonly Required<Omit<PoopOption, 'picture'>>[] = [
  { value: 1, label: '灰色/白色', color: '#E0E0E0' },
  { value: 2, label: '金黄色', color: '#F4C430' },
  { value: 3, label: '土黄色', color: '#D4A05A' },
  usualColor,
  { value: 5, label: '深褐色', color: '#5D3A1A' },
  { value: 6, label: '绿色', color: '#2E8B57' },
  { value: 7, label: '黑色', color: '#2C2C2C' },
  { value: 8, label: '红色', color: '#CD5C5C' },
]

const feelingIcons = ['😊', '😐', '😣']

export function optionOf<Option extends PoopOption>(options: readonly Option[], value: unknown): Option | undefined {
  return options.find(option => option.value === value)
}

/** The entry's fields for the questions that both forms ask. An unanswered one is null with an empty text. */
export function answersOf({ amount, smell, feeling }: Record<'amount' | 'smell' | 'feeling', number | null>) {
  return {
    amount,
    amountText: optionOf(poopAmounts, amount)?.label ?? '',
    smell,
    smellText: optionOf(poopSmells, smell)?.label ?? '',
    feeling,
    feelingText: optionOf(poopFeelings, feeling)?.label ?? '',
    feelingIcon: feelingIcons[Number(feeling) - 1] ?? '',
  }
}
