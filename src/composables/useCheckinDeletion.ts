import { confirmed, hideLoading, showLoading, toast } from '@/kit/overlay'
import { settled } from '@/kit/storage'
import { deleteCheckin, type ShownCheckin } from '@/services/checkinDeletion'
import type { ListKind } from '@/utils/healthRecord/checkinKinds'
import { textOf } from '@/utils/json'
import { Refusal } from '@/utils/refusal'

const question = {
  title: '确认删除',
  text: '确定要删除这条记录吗？删除后无法恢复。',
  confirm: '删除',
  confirmColor: 'var(--danger-text)',
}

/** Asks, deletes one check-in on the server and on the phone, and tells how it went. */
export function useCheckinDeletion(list: ListKind, done: () => void) {
  let busy = false

  /** `what` names it where that isn't plain, such as a record that stands for several meals. */
  return async function deleteRecord(checkin: ShownCheckin, what = '') {
    if (textOf(checkin.id).startsWith('werun_')) return toast('微信运动记录不可删除')
    if (busy) return
    busy = true
    try {
      const text = [what, question.text].filter(Boolean).join('\n')
      if (!(await confirmed({ ...question, text }))) return
      showLoading('删除中')
      await deleteCheckin(list, checkin)
      await settled()
      toast('删除成功')
      done()
    } catch (error) {
      if (!(error instanceof Refusal)) console.error('[checkin-delete]', error)
      toast(error instanceof Refusal ? error.message : '删除失败')
    } finally {
      hideLoading()
      busy = false
    }
  }
}
