/*
 * Holds the health goals for display and lets a person change one at a time: choose a goal, type a
 * number, save. The stored goals are the source, and the shared ref is replaced from them after
 * each attempt to save.
 */
import { shallowRef } from 'vue'
import { actionSheet, dialog, toast } from '@/kit/overlay'
import { getHealthGoals, saveHealthGoals } from '@/utils/healthRecord'
import { saveOnDevice } from '@/utils/saveOnDevice'

/**
 * The order is that of the choice sheet, whose answer is used as an index into this list.
 */
export const goalKinds = [
  { key: 'dailySteps', choice: '设置步数目标', title: '设置每日步数目标', label: '每日步数', unit: '步' },
  { key: 'dailyWater', choice: '设置饮水目标', title: '设置每日饮水目标', label: '每日饮水', unit: 'ml' },
  { key: 'weeklyExercise', choice: '设置运动目标', title: '设置每周运动天数', label: '每周运动', unit: '天' },
  { key: 'dailySleep', choice: '设置睡眠目标', title: '设置每日睡眠目标', label: '每日睡眠', unit: '小时' },
] as const

type GoalKind = (typeof goalKinds)[number]

export function useHealthGoals() {
  const healthGoals = shallowRef(getHealthGoals())

  async function showGoalSetting() {
    const chosen = await actionSheet(goalKinds.map(({ choice }) => choice))
    const kind = chosen === undefined ? undefined : goalKinds[chosen]
    if (kind) await askGoal(kind)
  }

  async function askGoal({ key, title, unit }: GoalKind) {
    const current = String(healthGoals.value[key])
    const { answer, text } = await dialog({
      title: `${title}（当前${current}${unit}）`,
      input: { value: current, placeholder: `请输入目标${unit}数`, inputmode: 'numeric', maxlength: 10 },
      confirm: '保存',
    })
    // An empty text ends it silently, like cancelling.
    if (answer !== 'confirm' || !text) return
    const value = wholeNumberOf(text)
    // A text without a leading number gives NaN, which fails this comparison just as 0 and -5 do.
    if (value > 0) await saveGoal(key, value)
    else toast('请输入正确的数值')
  }

  async function saveGoal(key: GoalKind['key'], value: number) {
    // Reads the stored goals again before changing one, so the others are written back as they are
    // now, not as they were when the ref was filled.
    const saved = await saveOnDevice(() => saveHealthGoals({ ...getHealthGoals(), [key]: value }))
    // Read back even when saving failed, so the screen shows what is really kept and not what was
    // typed.
    healthGoals.value = getHealthGoals()
    if (saved) toast('目标设置成功', { icon: 'success' })
  }

  return { healthGoals, showGoalSetting }
}

/** The whole number at the start of a text: 2500ml is 2500, 7.5 is 7, and 10,000 is 10000. */
const wholeNumberOf = (text: string) => Number.parseInt(text.normalize('NFKC').replace(/[\s,]/g, ''), 10)
