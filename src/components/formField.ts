/** One question of a form. Everything that is asked is kept as text. */
export interface FieldDescription<Name extends string = string> {
  name: Name
  label: string
  /** A text to type (the default), one of some lines, a number, a phone number, one of a few as buttons, one of a list, or a birthday. */
  control?: 'text' | 'lines' | 'decimal' | 'phone' | 'buttons' | 'select' | 'birthday'
  required?: boolean
  placeholder?: string
  unit?: string
  /** The longest text or phone number. */
  max?: number
  options?: readonly string[]
}
