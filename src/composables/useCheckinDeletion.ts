import { confirmed, showLoading, toast } from '@/kit/overlay'
import { settled } from '@/kit/storage'
import { deleteCheckin, type ShownCheckin } from '@/services/checkinDeletion'
import type { ListKind } from '@/utils/healthRecord/checkinKinds'
import { textOf } from '@/lib/json'
import { Refusal } from '@/utils/refusal'

interface Deletion {
  question: string
  confirm?: string
  /** Throws a `Refusal` to tell why something stays. */
  work: () => Promise<unknown>
  deleted: string
  icon?: 'success'
}

/** Asks, deletes and tells how it went, one at a time. `changed` follows a failure too: a part may be gone. */
export function useDeletion(changed: () => void) {
  let busy = false

  async function carryOut({ work, deleted, icon }: Deletion) {
    showLoading('删除中')
    try {
      await work()
      await settled()
      toast(deleted, { icon })
    } catch (error) {
      if (!(error instanceof Refusal)) console.error('[checkin-delete]', error)
      toast(error instanceof Refusal ? error.message : '删除失败')
    }
    changed()
  }

  return async function askAndDelete(deletion: Deletion) {
    if (busy) return
    busy = true
    const { question: text, confirm = '删除' } = deletion
    try {
      if (await confirmed({ title: '确认删除', text, confirm, confirmColor: 'var(--danger-text)' }))
        await carryOut(deletion)
    } catch (error) {
      console.warn('[checkin-delete] could not ask', error)
    } finally {
      busy = false
    }
  }
}

/** The same for one check-in of the hub. */
export function useCheckinDeletion(list: ListKind, changed: () => void) {
  const askAndDelete = useDeletion(changed)

  /** `what` names it where that isn't plain, such as a record that stands for several meals. */
  return async function deleteRecord(checkin: ShownCheckin, what = '') {
    if (textOf(checkin.id).startsWith('werun_')) return toast('微信运动记录不可删除')
    await askAndDelete({
      question: [what, '确定要删除这条记录吗？删除后无法恢复。'].filter(Boolean).join('\n'),
      work: () => deleteCheckin(list, checkin),
      deleted: '删除成功',
    })
  }
}
