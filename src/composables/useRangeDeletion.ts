/*
 * Offers three ranges of records in a menu and deletes the chosen one after a question. Two
 * actions are nested: the outer one locks the menu until everything is over, and the one inside
 * `useDeletion` asks, deletes and reports. Each has its own lock, so the outer doesn't block the
 * inner.
 */
import { actionSheet } from '@/kit/overlay'
import { removeCheckinsInRange, type DeleteRange, type ListKind } from '@/services/checkins'
import { useAction } from './useAction'
import { useDeletion } from './useDeletion'

interface Choice {
  item: string
  range: DeleteRange
  question: string
  confirm?: string
  deleted: string
}

const choicesFor = (name: string): Choice[] => [
  {
    item: '删除所有记录',
    range: { mode: 'all' },
    question: `确定要删除所有${name}记录吗？删除后无法恢复。`,
    confirm: '全部删除',
    deleted: '已删除所有记录',
  },
  {
    item: '删除最近7天',
    range: { mode: 'recent', days: 7 },
    question: `确定要删除最近7天的${name}记录吗？`,
    deleted: '已删除最近7天记录',
  },
  {
    item: '删除30天前的记录',
    range: { mode: 'before', days: 30 },
    question: '确定要删除30天前的历史记录吗？',
    deleted: '已清理旧记录',
  },
]

/** The "管理" action below a record list. `name` names the records in its dialogs, such as 血糖. */
export function useRangeDeletion(list: ListKind, name: string, changed: () => unknown) {
  const choices = choicesFor(name)
  const askAndDelete = useDeletion(changed)
  const { run } = useAction()

  async function chooseAndDelete() {
    // A closed menu gives -1 and so no choice. `??` keeps index 0, the first item, which `||`
    // would lose.
    const choice = choices[(await actionSheet(choices.map(({ item }) => item))) ?? -1]
    if (choice)
      await askAndDelete({ ...choice, remove: () => removeCheckinsInRange(list, choice.range), icon: 'success' })
  }
  return () => run({ send: chooseAndDelete })
}
