import { toast } from '@/kit/overlay'
import { completeCheckin } from '@/services/checkins'
import { useFamilyStore } from '@/stores/family'
import { numberOf } from '@/lib/numbers'
import { readDay, writeDay } from '@/utils/checkinLists'
import { localDateTimeText, todayText } from '@/lib/dates'
import { getCheckinData, saveCheckinData } from '@/utils/healthRecord'
import { currentOpenid, isGuestOpenid } from '@/utils/identity'
import { saveOnDevice } from '@/utils/saveOnDevice'

/** Nobody walks more in a day, and a count that was a slip could not be lowered again. */
const mostSteps = 100_000

const stepCalories = (steps: number) => Math.round(steps * 0.035)

/** Today's steps: what was given here, or what another phone has sent since if that is more. */
export function readTodaysSteps(): { steps: number; calorie: number } {
  const date = todayText()
  const walk = getCheckinData('walk')
  const given = walk?.date === date ? numberOf(walk.value) : 0
  const day = readDay('werun', date)
  const isNews = !given || day?.source === 'server'
  const steps = isNews ? Math.max(given, day?.steps ?? 0) : given
  return { steps, calorie: stepCalories(steps) }
}

/** People also write 8,000 or 8000步. What is no number is 0. */
const countOf = (text: string) => Math.trunc(numberOf(text.normalize('NFKC').replace(/[\s,步]/g, '')))

/** Keeps what was typed as today's steps and tells whether it did. The larger count of a day stays. */
export async function saveSteps(text: string): Promise<boolean> {
  const typed = countOf(text)
  if (typed <= 0 || typed > mostSteps) {
    toast('请输入正确的步数')
    return false
  }
  const steps = Math.max(typed, readTodaysSteps().steps)
  if (!(await saveOnDevice(() => keepSteps(steps)))) return false
  reportSteps(steps)
  toast('同步成功', { icon: 'success' })
  return true
}

function keepSteps(steps: number) {
  const date = todayText()
  writeDay('werun', { date, steps, calorie: stepCalories(steps), updateTime: localDateTimeText(), source: 'wechat' })
  const copied = saveCheckinData('walk', { value: steps, date, time: new Date().toISOString(), replace: true })
  if (!copied) console.error('[syncWeRun] 写入健康档案失败:', steps)
}

/** The day's task brings points; without an answer the steps are kept all the same. */
function reportSteps(steps: number) {
  const openid = currentOpenid()
  if (isGuestOpenid(openid)) return
  const memberId = String(useFamilyStore().targetMemberId ?? '')
  void completeCheckin(openid, memberId, { id: 'walk', name: '🚶 走步任务', points: 3, steps })
}
