/*
 * Maps the key of a tab to its buttons in the bottom bar and to its detail page. A button's `run`
 * does its work only when called, so building the maps opens no page. Four measuring tabs share
 * one pair of buttons, while diet first asks for a meal. A key without an entry gives undefined
 * from either map, and callers have to allow for that.
 */
import { pageAddress, type PagePath } from '@/kit/address'
import { actionSheet } from '@/kit/overlay'
import { openPage } from '@/utils/router'
import { meals } from '../meals'

interface Action {
  text: string
  run: () => unknown
}

/**
 * Returns a function instead of opening the page, because the maps are built while the module
 * loads.
 */
const open = (path: PagePath) => () => openPage(path)

export const addDiet = (meal: string) => openPage(pageAddress('/pages/health-checkin/food/list', { meal }))

/**
 * The sheet answers with an index into `meals`, so the names must keep that order. Index 0 is a
 * valid choice, hence the comparison with undefined; a sheet closed without a choice opens
 * nothing.
 */
async function addDietQuick() {
  const chosen = await actionSheet(meals.map(({ name }) => name))
  const meal = chosen === undefined ? undefined : meals[chosen]
  if (meal) addDiet(meal.key)
}

/**
 * Only the weight tab passes a second page: measuring opens the scale's page there, and typing
 * opens the form.
 */
const measuring = (entryPage: PagePath, measurePage = entryPage): Action[] => [
  { text: '测量上传', run: open(measurePage) },
  { text: '添加数值', run: open(entryPage) },
]

/** The bottom bar's buttons for each tab, the main action last. The other tabs have theirs in their card. */
export const hubActions: ReadonlyMap<string, Action[]> = new Map([
  ['blood-pressure', measuring('/pages/health-checkin/blood-pressure/add')],
  ['weight', measuring('/pages/health-checkin/weight/add', '/pages/scale-mgmt/weigh/weigh')],
  ['blood-sugar', measuring('/pages/health-checkin/blood-sugar/add')],
  ['blood-lipid', measuring('/pages/health-checkin/blood-lipid/add')],
  ['diet', [{ text: '记录饮食', run: addDietQuick }]],
  ['sleep', [{ text: '记录睡眠', run: open('/pages/health-checkin/sleep/add') }]],
])

/** The pages that "详情" opens. The other kinds have no detail page. */
export const detailPages: ReadonlyMap<string, PagePath> = new Map([
  ['blood-pressure', '/pages/health-checkin/blood-pressure/detail'],
  ['weight', '/pages/health-checkin/weight/detail'],
  ['blood-sugar', '/pages/health-checkin/blood-sugar/detail'],
  ['blood-lipid', '/pages/health-checkin/blood-lipid/detail'],
])
