import { toast } from '@/kit/overlay'
import { localDateTimeText, todayText } from '@/lib/dates'
import { numberOf } from '@/lib/numbers'
import { completeCheckin, readSteps, recordSteps } from '@/services/checkins'
import { useFamilyStore } from '@/stores/family'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'

/** Nobody walks more in a day, and a mistyped count could not be lowered again. */
const mostSteps = 100_000

const stepCalories = (steps: number) => Math.round(steps * 0.035)

export function readTodaysSteps(): { steps: number; calorie: number } {
  const steps = readSteps(todayText())
  return { steps, calorie: stepCalories(steps) }
}

/** People also write 8,000 or 8000步. Any other text gives 0. */
const countOf = (text: string) => Math.trunc(numberOf(text.normalize('NFKC').replace(/[\s,步]/g, '')))

/** Stores what was typed as today's steps and resolves to whether it did. The larger count of a day stays. */
export async function saveSteps(text: string): Promise<boolean> {
  const typed = countOf(text)
  if (typed <= 0 || typed > mostSteps) {
    toast('请输入正确的步数')
    return false
  }
  const steps = Math.max(typed, readTodaysSteps().steps)
  const day = {
    date: todayText(),
    steps,
    calorie: stepCalories(steps),
    updateTime: localDateTimeText(),
    source: 'wechat',
  }
  if (!(await recordSteps(day))) return false
  reportSteps(steps)
  toast('同步成功', { icon: 'success' })
  return true
}

/** Completing the day's task earns points. The steps are stored even if this request fails. */
function reportSteps(steps: number) {
  const openid = currentOpenid()
  if (isGuestOpenid(openid)) return
  const memberId = String(useFamilyStore().targetMemberId ?? '')
  void completeCheckin(openid, memberId, { id: 'walk', name: '🚶 走步任务', points: 3, steps })
}
