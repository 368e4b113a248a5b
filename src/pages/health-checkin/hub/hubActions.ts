import { actionSheet } from '@/kit/overlay'
import { openPage } from '@/utils/router'
import { meals } from '../meals'

interface Action {
  text: string
  run: () => unknown
}

const open = (path: string) => () => openPage(path)

export const addDiet = (meal: string) => openPage(`/pages/health-checkin/food/list?meal=${meal}`)

async function addDietQuick() {
  const chosen = await actionSheet(meals.map(({ name }) => name))
  const meal = chosen === undefined ? undefined : meals[chosen]
  if (meal) addDiet(meal.key)
}

const measuring = (tab: string, measurePage = `/pages/health-checkin/${tab}/add`): Action[] => [
  { text: '测量上传', run: open(measurePage) },
  { text: '添加数值', run: open(`/pages/health-checkin/${tab}/add`) },
]

/** What stands at the thumb on each tab, the main action last. The other tabs have theirs in their card. */
export const hubActions: ReadonlyMap<string, Action[]> = new Map([
  ['blood-pressure', measuring('blood-pressure')],
  ['weight', measuring('weight', '/pages/scale-mgmt/weigh/weigh')],
  ['blood-sugar', measuring('blood-sugar')],
  ['blood-lipid', measuring('blood-lipid')],
  ['diet', [{ text: '记录饮食', run: addDietQuick }]],
  ['sleep', [{ text: '记录睡眠', run: open('/pages/health-checkin/sleep/add') }]],
])

/** Where "详情" leads. Of the other readings the hub itself shows all there is. */
export const detailPages: ReadonlyMap<string, string> = new Map([
  ['blood-pressure', '/pages/health-checkin/blood-pressure/record-list'],
  ['weight', '/pages/health-checkin/weight/detail'],
  ['blood-sugar', '/pages/health-checkin/blood-sugar/record-list'],
])
