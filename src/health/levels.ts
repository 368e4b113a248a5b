export type LevelType = 'normal' | 'warning' | 'danger'

/** What a reading means: the text shown, and its severity. */
export interface Level<Type extends string = LevelType> {
  level: string
  levelType: Type
}

export const levelOf = <Type extends string>(level: string, levelType: Type): Level<Type> => ({ level, levelType })

/** A table of bands, run by `judge`. NaN fails every comparison, so it gets `otherwise`. */
export interface Scale<Reading, Verdict = Level> {
  steps: readonly (readonly [holds: (reading: Reading) => boolean, verdict: Verdict])[]
  otherwise: Verdict
}

/** The verdict of the first step that matches. */
export function judge<Reading, Verdict>({ steps, otherwise }: Scale<Reading, Verdict>, reading: Reading): Verdict {
  return steps.find(([holds]) => holds(reading))?.[1] ?? otherwise
}

export const below = (limit: number) => (value: number) => value < limit
export const from = (limit: number) => (value: number) => value >= limit
export const above = (limit: number) => (value: number) => value > limit
export const upTo = (limit: number) => (value: number) => value <= limit

/** Adult limits don't apply to children. An unknown age counts as adult. */
export const isMinorAge = (age?: number | null) => typeof age === 'number' && age > 0 && age < 18
