import { computed, reactive } from 'vue'
import { useEntryDay } from '@/composables/useEntryDay'
import { forgetDraft, useDraft } from '@/kit/draft'
import { toast } from '@/kit/overlay'
import { onShow } from '@/kit/page'
import { todayText } from '@/lib/dates'
import { isSameValue, numberOf } from '@/lib/numbers'
import { readCheckins } from '@/services/checkins'
import { getBasicInfo } from '@/utils/healthRecord/basicInfo'
import { readHandOver, removeHandOver } from '@/utils/scaleStorage'

const measures = ['weight', 'height', 'waist', 'hip'] as const
type Measure = (typeof measures)[number]

export type WeightForm = Record<Measure | 'date', string>

interface Draft {
  date: string
  typed: Partial<WeightForm>
  /** What the scale has filled in. */
  weighed?: Partial<WeightForm>
}

/** The measures that are set, as texts. */
function measuresOf(values: { [Name in Measure]?: unknown }): Partial<WeightForm> {
  const set = measures.filter(name => numberOf(values[name]) > 0)
  return Object.fromEntries(set.map(name => [name, String(values[name])]))
}

/** A field shows what was typed, else what the scale has filled in, else the basic information. */
export function useWeightForm() {
  const known = measuresOf({ ...getBasicInfo(), weight: '' })
  const draft = useDraft<Draft>('form', { date: '', typed: {} }, { forTheDay: true })
  const filledIn = (name: Measure) => draft.value.weighed?.[name] ?? known[name] ?? ''
  const field = (name: Measure) =>
    computed({ get: () => draft.value.typed[name] ?? filledIn(name), set: text => (draft.value.typed[name] = text) })
  const form: WeightForm = reactive({
    weight: field('weight'),
    height: field('height'),
    waist: field('waist'),
    hip: field('hip'),
    date: useEntryDay(draft),
  })

  onShow(function takeHandOver() {
    const handOver = readHandOver()
    if (handOver?.date !== todayText()) return
    const { date } = handOver
    const weighed = measuresOf(handOver)
    draft.value = { date, typed: { ...draft.value.typed, ...weighed }, weighed: { ...weighed, date } }
    removeHandOver()
    toast('已同步智能秤数据', { icon: 'success' })
  })

  /** The stored weighing that the form was filled with, unless the form was changed or the weighing deleted since. */
  function recordedWeighing() {
    const isUnchanged = (name: Measure) => isSameValue(form[name], filledIn(name))
    if (draft.value.weighed?.date !== form.date || !measures.every(isUnchanged)) return undefined
    return readCheckins('weight').find(({ date, weight }) => date === form.date && isSameValue(weight, form.weight))
  }

  return { form, recordedWeighing, forget: () => forgetDraft(draft) }
}
