/** One field of a form. Every value is stored as a string. */
export interface FieldDescription<Name extends string = string> {
  name: Name
  label: string
  /**
   * A short text beside its label (the default), one line or several below it, a number, a phone number, choice
   * buttons, a list in a sheet, a switch, a birthday, or any day. An optional day can be cleared again.
   */
  control?: 'text' | 'line' | 'lines' | 'decimal' | 'phone' | 'buttons' | 'select' | 'switch' | 'birthday' | 'date'
  required?: boolean
  placeholder?: string
  unit?: string
  /** The maximum length of a text or phone number. */
  max?: number
  /** What can be chosen; for a switch, its words for off and on. */
  options?: readonly string[]
}

/** The value of a switch that is on. One that is off is empty. */
export const switchedOn = 'on'
