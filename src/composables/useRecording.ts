import { ref } from 'vue'
import type { Address } from '@/kit/address'
import { pressBack, redirectTo } from '@/kit/navigator'
import { toast } from '@/kit/overlay'
import { usePage, useTimers } from '@/kit/page'
import { topPage } from '@/kit/runtime'
import { useFamilyStore } from '@/stores/family'
import { readCheckinList, writeCheckinList, type ListEntries, type ListEntry } from '@/utils/checkinLists'
import { saveCheckinData, type CheckinValues } from '@/utils/healthRecord'
import { kindOfList, type ListKind } from '@/utils/healthRecord/checkinKinds'
import { saveOnDevice } from '@/utils/saveOnDevice'

interface Recording<List extends ListKind> {
  list: List
  /** Its id is also that of its copy in the health record. */
  entry: ListEntries[List] & Required<Pick<ListEntry, 'id'>>
  /** What the health record keeps and uploads. */
  values: CheckinValues
  /** Puts the entry into the list; in front when not given. */
  place?: (entries: ListEntries[List][], entry: ListEntries[List]) => ListEntries[List][]
  saved?: string
  failed?: string
  /** What follows at once, such as the end of the draft. */
  done?: () => void
  /** Goes back after so many milliseconds. Without it the page stays. */
  leaveAfter?: number
  /** Yields the address of a page that takes this one's place and tells of the save, so that no toast has to. */
  resultPage?: () => Promise<Address>
}

/** Keeps what a person has recorded, one entry a tap: in its list and in the health record, which uploads it. */
export function useRecording(tag: string) {
  const busy = ref(false)
  let isLeaving = false
  const page = usePage()
  const { leaveAfter } = useTimers()

  function keep<List extends ListKind>({ list, entry, values, place }: Recording<List>) {
    const entries = readCheckinList(list)
    writeCheckinList(list, place ? place(entries, entry) : [entry, ...entries])
    const memberId = useFamilyStore().targetMemberId ?? ''
    const copied = saveCheckinData(kindOfList(list).kind, { memberId, ...values, id: entry.id, date: entry.date })
    if (!copied) console.error(`${tag} 同步健康档案失败:`, entry.id)
  }

  async function record<List extends ListKind>(recording: Recording<List>) {
    if (busy.value || isLeaving) return
    busy.value = true
    try {
      if (!(await saveOnDevice(() => keep(recording)))) return
      recording.done?.()
      void moveOn(recording)
    } catch (error) {
      const failed = recording.failed ?? '保存失败'
      console.error(`${tag} ${failed}:`, error)
      toast(failed)
    } finally {
      busy.value = false
    }
  }

  /** Until it is left the page stands there as it was saved, and a second tap does nothing. */
  async function moveOn<List extends ListKind>({ saved = '保存成功', leaveAfter: delay, resultPage }: Recording<List>) {
    isLeaving = true
    if (resultPage) await replaceBy(resultPage)
    // Where the result can't be opened, the entry is saved all the same.
    if (!resultPage || topPage() === page) toast(saved, { icon: 'success' })
    if (delay) await leaveAfter(delay, pressBack)
    isLeaving = false
  }

  async function replaceBy(resultPage: () => Promise<Address>) {
    try {
      const address = await resultPage()
      if (topPage() === page) await redirectTo(address)
    } catch (error) {
      console.warn(`${tag} no result page`, error)
    }
  }

  return { busy, record }
}
