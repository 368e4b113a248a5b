import { useAction } from '@/composables/useAction'
import { useEntryDay } from '@/composables/useEntryDay'
import type { Level } from '@/health/levels'
import type { Address } from '@/kit/address'
import { forgetDraft, useDraft } from '@/kit/draft'
import { prefetchPages, pressBack, redirectTo } from '@/kit/navigator'
import { dialog, hideToast, toast } from '@/kit/overlay'
import { onReady, usePage, useTimers } from '@/kit/page'
import { topPage } from '@/kit/runtime'
import { localDateTimeText, todayText } from '@/lib/dates'
import { readCheckins, recordCheckin, type ListEntries } from '@/services/checkins'
import type { CheckinValues } from '@/utils/healthRecord'
import { successAddress, successPage, type CheckinSuccessQuery } from '../success/query'

/** The points are given for today's first reading of a kind. */
const kinds = {
  'blood-pressure': { unit: 'mmHg', points: 1, hasTime: true, logTag: '[bp-add]' },
  'blood-sugar': { unit: 'mmol/L', points: 2, hasTime: true, logTag: '[blood-sugar-add]' },
  'blood-lipid': { unit: 'mmol/L', points: 2, hasTime: false, logTag: '[blood-lipid-add]' },
}

interface Alert {
  title: string
  urgent: string[]
  lines: string[]
}

interface Reading<List extends keyof typeof kinds> {
  /** What the list, the health record and the server get. */
  values: Omit<ListEntries[List], 'date'> & CheckinValues
  /** What the list alone keeps. */
  listed?: Partial<ListEntries[List]>
  verdict: Level
  /** The values for the success page's query. */
  shown: Pick<CheckinSuccessQuery, 'value' | 'period' | 'tc' | 'tg' | 'hdl' | 'ldl'>
  /** Shown in a dialog when the reading is dangerous. */
  alert?: Alert
}

/** An entry page's form and date. `save` stores the reading, warns if it is dangerous and opens the success page. */
export function useReadingEntry<List extends keyof typeof kinds, Form extends object>(list: List, emptyForm: Form) {
  const { unit, points, hasTime, logTag } = kinds[list]
  const form = useDraft('form', { ...emptyForm, date: '' }, { forTheDay: true })
  const date = useEntryDay(form)
  const { busy, run } = useAction(logTag)
  const page = usePage()
  const { leaveAfter } = useTimers()
  onReady(() => prefetchPages([successPage]))

  /** The reading is stored before the dialog opens, because the user may leave the app to call a doctor. */
  function save({ values, listed, verdict: { level, levelType }, shown, alert }: Reading<List>) {
    const isOfToday = date.value === todayText()
    const isFirstOfToday = isOfToday && !readCheckins(list).some(other => other.date === date.value)
    const address = successAddress({
      type: list,
      ...shown,
      unit,
      status: level,
      levelType,
      points: String(isFirstOfToday ? points : 0),
      date: isOfToday && hasTime ? localDateTimeText() : date.value,
    })
    return run({
      send: () => recordCheckin(list, { ...values, ...listed, date: date.value } as ListEntries[List], values),
      failed: '保存失败',
      done: () => forgetDraft(form),
      leave: async () => {
        if (alert && levelType === 'danger') await showAlert(alert)
        await showSuccess(address)
      },
    })
  }

  /** Where the success page can't be opened, a toast says that the reading is saved. */
  async function showSuccess(address: Address) {
    if (topPage() === page) await redirectTo(address).catch((error: unknown) => console.warn(logTag, error))
    if (topPage() === page) toast('保存成功', { icon: 'success' })
    await leaveAfter(1200, pressBack)
  }

  return { form, date, busy, save }
}

function showAlert({ title, urgent, lines }: Alert) {
  // A toast about an earlier attempt to save would cover the emergency advice.
  hideToast()
  return dialog({ title, urgent, text: lines.join('\n'), confirm: '我知道了', cancel: false }).catch((error: unknown) =>
    console.warn('[reading] no dialog', error),
  )
}
