export type Value = string | number

/** A string that is both value and label, or a value with its label. */
export type Option<Kind extends Value = string> = string | { value: Kind; label: string }

export const valueOf = <Kind extends Value>(option: Option<Kind>) =>
  typeof option === 'string' ? option : option.value

export const labelOf = (option: Option<Value>) => (typeof option === 'string' ? option : option.label)
