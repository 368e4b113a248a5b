/** Applies `clean` to the text of an input, writes the result back to the input and returns it. */
export function keepTyped({ target }: Event, clean: (text: string) => string): string {
  const field = target as HTMLInputElement
  const kept = clean(field.value)
  if (field.value !== kept) field.value = kept
  return kept
}
