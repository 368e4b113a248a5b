import { toast, type DialogOptions } from '@/kit/overlay'
import { useAction } from './useAction'

interface Deletion {
  question: string
  confirm?: string
  remove: () => Promise<void>
  deleted: string
  icon?: 'success'
}

export const deletionQuestion = (text: string, confirm = '删除'): DialogOptions => ({
  title: '确认删除',
  text,
  confirm,
  confirmColor: 'var(--danger-text)',
})

/** Deletes after the question "确认删除". `changed` is also called after a failure, because some rows may be deleted. */
export function useDeletion(changed: () => unknown) {
  const { run } = useAction('[delete]')
  return ({ question, confirm, remove, deleted, icon }: Deletion) =>
    run({
      confirm: deletionQuestion(question, confirm),
      busyText: '删除中',
      send: () => remove().finally(() => void changed()),
      failed: '删除失败',
      done: () => toast(deleted, { icon }),
    })
}
