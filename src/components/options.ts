/** Something to choose: a text that is its own value, or a value with the text that stands for it. */
export type Option = string | { value: string; label: string }

export const valueOf = (option: Option) => (typeof option === 'string' ? option : option.value)

export const labelOf = (option: Option) => (typeof option === 'string' ? option : option.label)
