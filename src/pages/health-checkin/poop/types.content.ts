import { shapePictures } from './pictures'

/** The seven shapes of the Bristol scale; the healthiest scores 10. */
export const poopTypes = [
  { value: 1, label: '1型', icon: '🟤', desc: '一颗颗硬球，很难排出', score: 2 },
  { value: 2, label: '2型', icon: '🟫', desc: '香肠状，表面凹凸', score: 4 },
  { value: 3, label: '3型', icon: '💩', desc: '香肠状，表面有裂痕', score: 7 },
  { value: 4, label: '4型', icon: '💩', desc: '像香肠或蛇，表面光滑', score: 10 },
  { value: 5, label: '5型', icon: '🟤', desc: '断边光滑的柔软块状', score: 8 },
  { value: 6, label: '6型', icon: '🟫', desc: '粗边蓬松块，糊状', score: 5 },
  { value: 7, label: '7型', icon: '💧', desc: '水状，无固体块', score: 1 },
].map((type, index) => ({ ...type, picture: shapePictures[index] }))

/** Numbered differently from the hub's colours; `hubPoopColorId` converts. */
export const poopAddColors = [
  { value: 1, label: '黄褐色', color: '#8B6914', normal: true },
  { value: 2, label: '棕色', color: '#6B4423', normal: true },
  { value: 3, label: '绿色', color: '#2E8B57', normal: false },
  { value: 4, label: '黑色', color: '#2C2C2C', normal: false },
  { value: 5, label: '红色', color: '#CD5C5C', normal: false },
  { value: 6, label: '灰白色', color: '#D3D3D3', normal: false },
]
