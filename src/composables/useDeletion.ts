import { toast } from '@/kit/overlay'
import { useAction } from './useAction'

interface Deletion {
  question: string
  confirm?: string
  remove: () => Promise<void>
  deleted: string
  icon?: 'success'
}

/** Deletes after the question "确认删除". `changed` is also called after a failure, because some rows may be deleted. */
export function useDeletion(changed: () => unknown) {
  const { run } = useAction('[delete]')
  return ({ question, confirm = '删除', remove, deleted, icon }: Deletion) =>
    run({
      confirm: { title: '确认删除', text: question, confirm, confirmColor: 'var(--danger-text)' },
      busyText: '删除中',
      send: () => remove().finally(() => void changed()),
      failed: '删除失败',
      done: () => toast(deleted, { icon }),
    })
}
