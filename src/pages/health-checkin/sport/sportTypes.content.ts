export interface SportType {
  id: number
  name: string
  icon: string
  /** Kilocalories a minute. */
  rate: number
}

export const sportTypes: readonly SportType[] = [
  { id: 1, name: '跑步', icon: '🏃', rate: 10 },
  { id: 2, name: '快走', icon: '🚶', rate: 6 },
  { id: 3, name: '散步', icon: '🚶‍♀️', rate: 4 },
  { id: 4, name: '慢跑', icon: '🏃‍♀️', rate: 8 },
  { id: 5, name: '游泳', icon: '🏊', rate: 12 },
  { id: 6, name: '骑行', icon: '🚴', rate: 8 },
  { id: 7, name: '爬楼梯', icon: '🪜', rate: 9 },
  { id: 8, name: '爬山', icon: '⛰️', rate: 10 },
  { id: 9, name: '徒步', icon: '🥾', rate: 7 },
  { id: 10, name: '力量训练', icon: '🏋️', rate: 7 },
  { id: 11, name: '仰卧起坐', icon: '🤸', rate: 6 },
  { id: 12, name: '俯卧撑', icon: '💪', rate: 7 },
  { id: 13, name: '平板支撑', icon: '🧘‍♂️', rate: 5 },
  { id: 14, name: '羽毛球', icon: '🏸', rate: 8 },
  { id: 15, name: '乒乓球', icon: '🏓', rate: 6 },
  { id: 16, name: '篮球', icon: '🏀', rate: 9 },
  { id: 17, name: '足球', icon: '⚽', rate: 10 },
  { id: 18, name: '网球', icon: '🎾', rate: 9 },
  { id: 19, name: '排球', icon: '🏐', rate: 7 },
  { id: 20, name: '瑜伽', icon: '🧘', rate: 4 },
  { id: 21, name: '跳绳', icon: '🪢', rate: 11 },
  { id: 22, name: '健身操', icon: '💃', rate: 8 },
  { id: 23, name: '舞蹈', icon: '🕺', rate: 7 },
  { id: 24, name: '呼啦圈', icon: '⭕', rate: 6 },
  { id: 25, name: '踢毽子', icon: '🪶', rate: 7 },
  { id: 26, name: '太极拳', icon: '🥋', rate: 5 },
]
