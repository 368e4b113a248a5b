/** One field of a form. Every value is stored as a string. */
export interface FieldDescription<Name extends string = string> {
  name: Name
  label: string
  /**
   * One-line text (the default), multi-line text, a number, a phone number, choice buttons, a list in a sheet, or a
   * date.
   */
  control?: 'text' | 'lines' | 'decimal' | 'phone' | 'buttons' | 'select' | 'birthday'
  required?: boolean
  placeholder?: string
  unit?: string
  /** The maximum length of a text or phone number. */
  max?: number
  options?: readonly string[]
}
