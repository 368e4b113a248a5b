export type Value = string | number

/** Something to choose: a text that is its own value, or a value with the text that stands for it. */
export type Option<Kind extends Value = string> = string | { value: Kind; label: string }

export const valueOf = <Kind extends Value>(option: Option<Kind>) =>
  typeof option === 'string' ? option : option.value

export const labelOf = (option: Option<Value>) => (typeof option === 'string' ? option : option.label)
