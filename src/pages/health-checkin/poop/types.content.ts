import { shapePictures } from './pictures'

/** The seven forms of the Bristol scale, the best of them with 10 points. */
export const poopTypes = [
  { id: 1, name: '1型', icon: '🟤', desc: '一颗颗硬球，很难排出', score: 2 },
  { id: 2, name: '2型', icon: '🟫', desc: '香肠状，表面凹凸', score: 4 },
  { id: 3, name: '3型', icon: '💩', desc: '香肠状，表面有裂痕', score: 7 },
  { id: 4, name: '4型', icon: '💩', desc: '像香肠或蛇，表面光滑', score: 10 },
  { id: 5, name: '5型', icon: '🟤', desc: '断边光滑的柔软块状', score: 8 },
  { id: 6, name: '6型', icon: '🟫', desc: '粗边蓬松块，糊状', score: 5 },
  { id: 7, name: '7型', icon: '💧', desc: '水状，无固体块', score: 1 },
].map((type, index) => ({ ...type, picture: shapePictures[index] }))

/** Numbered apart from the colours of the check-in hub; `hubPoopColorId` translates. */
export const poopAddColors = [
  { id: 1, name: '黄褐色', color: '#8B6914', normal: true },
  { id: 2, name: '棕色', color: '#6B4423', normal: true },
  { id: 3, name: '绿色', color: '#2E8B57', normal: false },
  { id: 4, name: '黑色', color: '#2C2C2C', normal: false },
  { id: 5, name: '红色', color: '#CD5C5C', normal: false },
  { id: 6, name: '灰白色', color: '#D3D3D3', normal: false },
]
