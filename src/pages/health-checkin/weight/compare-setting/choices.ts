import type { DayRange } from '@/lib/periods'
import type { Weight } from '@/services/checkins'

export type Mode = 'first' | 'last' | 'max' | 'custom'

export const modes: readonly { mode: Mode; title: string }[] = [
  { mode: 'first', title: '对比首次' },
  { mode: 'last', title: '对比上次' },
  { mode: 'max', title: '对比最重' },
  { mode: 'custom', title: '自定义时间' },
]

/** The weight that the newest is compared with. `weights` are newest first; of equally heavy ones the newest counts. */
export function comparedWeight(weights: readonly Weight[], mode: Exclude<Mode, 'custom'>): Weight | undefined {
  if (mode === 'first') return weights.at(-1)
  if (mode === 'last') return weights[1]
  const heaviest = Math.max(...weights.map(({ weight }) => weight))
  return weights.find(({ weight }) => weight === heaviest)
}

/** The second day completes the pair, in either order. A third begins a new one. A day not yet picked is empty. */
export function withDay({ start, end }: DayRange, day: string): DayRange {
  if (!start || end) return { start: day, end: '' }
  return day < start ? { start: day, end: start } : { start, end: day }
}
