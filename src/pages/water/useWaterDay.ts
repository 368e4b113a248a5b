/*
 * Derives the water page's figures from two sources, the drinks stored for the day and the health
 * profile, and writes a changed list back. The figures are computed, so they follow when either
 * source is replaced. loadWaterData must run before they mean anything. After a save the day is
 * read again, so the page shows what the device holds and not what was passed in.
 */
import { computed, ref, shallowRef } from 'vue'
import { buildWaterSuggestions, percentOf } from '@/health/advice/water'
import { todayText } from '@/lib/dates'
import { completeCheckin, recordWater, wholeCups, type WaterDay } from '@/services/checkins'
import { useCheckinStore } from '@/stores/checkin'
import { memberIdOf, useFamilyStore } from '@/stores/family'
import { useUserStore } from '@/stores/user'
import { getUserHealthProfile, type HealthProfile } from '@/utils/healthRecord'
import { readDrinks, totalsOf, type Drink } from './waterRecords'

/** Today's water as the device has it, against the person's own goal. */
export function useWaterDay() {
  const todayDate = ref(todayText())
  const todayRecords = shallowRef<Drink[]>([])
  const profile = shallowRef<HealthProfile>()

  const totals = computed(() => totalsOf(todayRecords.value))
  const waterSuggestions = computed(() => profile.value && buildWaterSuggestions(profile.value, totals.value.totalMl))
  // Without a profile there are no suggestions, and the goal is 2000 ml.
  const goalMl = computed(() => waterSuggestions.value?.dailyGoal ?? 2000)
  const goalCups = computed(() => wholeCups(goalMl.value))
  const progressPercent = computed(() => percentOf(totals.value.totalMl, goalMl.value))

  function showToday() {
    // Taken anew on each read, so a page left open over midnight moves to the new day.
    todayDate.value = todayText()
    todayRecords.value = readDrinks(todayDate.value)
  }

  function loadWaterData() {
    try {
      showToday()
      profile.value = getUserHealthProfile()
    } catch (error) {
      console.error('[water] 加载数据失败:', error)
    }
  }

  /** Stores all that was drunk on a day. Resolves to whether the device has saved it. */
  async function saveWaterData(date: string, records: Drink[]): Promise<boolean> {
    const day = { date, records, ...totalsOf(records) }
    const isSaved = await recordWater(day)
    // Also needed after a failed save: the page then returns to the stored drinks.
    showToday()
    if (isSaved) report(day)
    return isSaved
  }

  return {
    todayDate,
    todayRecords,
    totals,
    waterSuggestions,
    goalMl,
    goalCups,
    progressPercent,
    loadWaterData,
    saveWaterData,
  }
}

function report({ date, totalMl, totalCups }: WaterDay) {
  // Yesterday's drink can still be deleted after midnight; that must not count for today's task.
  if (date !== todayText()) return
  useCheckinStore().setToday('water', { value: totalMl, totalMl, totalCups, date })
  const { openid } = useUserStore()
  // Where the current member has no id, the task counts for the signed-in openid.
  const memberId = String(memberIdOf(useFamilyStore().currentMember) ?? openid)
  // Not awaited, so a slow server does not delay the answer to the page.
  void completeCheckin(openid, memberId, { id: 'water', amount: totalMl, points: 3 })
}
