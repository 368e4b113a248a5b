export type LevelType = 'normal' | 'warning' | 'danger'

/** What a reading means: the words, and how much attention they ask for. */
export interface Level<Type extends string = LevelType> {
  level: string
  levelType: Type
}

export const levelOf = <Type extends string>(level: string, levelType: Type): Level<Type> => ({ level, levelType })

/** A rule as a table. What is no number passes no test, so it ends at `otherwise`. */
export interface Scale<Reading, Verdict = Level> {
  steps: readonly (readonly [holds: (reading: Reading) => boolean, verdict: Verdict])[]
  otherwise: Verdict
}

/** The verdict of the first step that holds. */
export function judge<Reading, Verdict>({ steps, otherwise }: Scale<Reading, Verdict>, reading: Reading): Verdict {
  return steps.find(([holds]) => holds(reading))?.[1] ?? otherwise
}

export const below = (limit: number) => (value: number) => value < limit
export const from = (limit: number) => (value: number) => value >= limit
export const above = (limit: number) => (value: number) => value > limit

/** The limits for adults don't hold for children. Without an age nobody is one. */
export const isMinorAge = (age?: number | null) => typeof age === 'number' && age > 0 && age < 18
