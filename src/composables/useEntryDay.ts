import { computed, ref, type Ref } from 'vue'
import { onShow } from '@/kit/page'
import { todayText } from '@/lib/dates'

/** The day that a form is for. Until one is chosen it is today, also on a page that was opened the evening before. */
export function useEntryDay(form: Ref<{ date: string }>) {
  const today = ref(todayText())
  onShow(() => (today.value = todayText()))
  return computed({ get: () => form.value.date || today.value, set: day => (form.value.date = day) })
}
