/**
 * Describes a sport that can be picked, with the rate from which its calories are estimated: 30
 * minutes of 快走 at 6 a minute give 180.
 */
interface SportType {
  value: number
  label: string
  icon: string
  /** Kilocalories a minute. */
  rate: number
}

/**
 * The label is more than a caption: it is sent to the server as `exercise_type`, so a changed
 * label changes what new records contain. The tests also find a choice by its icon directly
 * followed by its label. Each `value` occurs once.
 */
export const sportTypes: readonly SportType[] = [
  { value: 1, label: '跑步', icon: '🏃', rate: 10 },
  { value: 2, label: '快走', icon: '🚶', rate: 6 },
  { value: 3, label: '散步', icon: '🚶‍♀️', rate: 4 },
  { value: 4, label: '慢跑', icon: '🏃‍♀️', rate: 8 },
  { value: 5, label: '游泳', icon: '🏊', rate: 12 },
  { value: 6, label: '骑行', icon: '🚴', rate: 8 },
  { value: 7, label: '爬楼梯', icon: '🪜', rate: 9 },
  { value: 8, label: '爬山', icon: '⛰️', rate: 10 },
  { value: 9, label: '徒步', icon: '🥾', rate: 7 },
  { value: 10, label: '力量训练', icon: '🏋️', rate: 7 },
  { value: 11, label: '仰卧起坐', icon: '🤸', rate: 6 },
  { value: 12, label: '俯卧撑', icon: '💪', rate: 7 },
  { value: 13, label: '平板支撑', icon: '🧘‍♂️', rate: 5 },
  { value: 14, label: '羽毛球', icon: '🏸', rate: 8 },
  { value: 15, label: '乒乓球', icon: '🏓', rate: 6 },
  { value: 16, label: '篮球', icon: '🏀', rate: 9 },
  { value: 17, label: '足球', icon: '⚽', rate: 10 },
  { value: 18, label: '网球', icon: '🎾', rate: 9 },
  { value: 19, label: '排球', icon: '🏐', rate: 7 },
  { value: 20, label: '瑜伽', icon: '🧘', rate: 4 },
  { value: 21, label: '跳绳', icon: '🪢', rate: 11 },
  { value: 22, label: '健身操', icon: '💃', rate: 8 },
  { value: 23, label: '舞蹈', icon: '🕺', rate: 7 },
  { value: 24, label: '呼啦圈', icon: '⭕', rate: 6 },
  { value: 25, label: '踢毽子', icon: '🪶', rate: 7 },
  { value: 26, label: '太极拳', icon: '🥋', rate: 5 },
]
