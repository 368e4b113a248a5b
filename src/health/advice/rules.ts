/** One row of a table of advice: what it adds to which part, and for whom. Without `when` it is for everybody. */
export interface AdviceRule<Person, Part extends string> {
  when?: (person: Person) => boolean
  add: { [Name in Part]?: readonly string[] }
  /** Goes before the lines of earlier rules. */
  first?: true
}

/** Collects the lines of all rules that match the person, part by part, in the table's order. */
export function gatherAdvice<Person, Part extends string>(
  person: Person,
  parts: readonly Part[],
  rules: readonly AdviceRule<Person, Part>[],
): Record<Part, string[]> {
  const matching = rules.filter(({ when }) => !when || when(person))
  const gather = (part: Part) =>
    matching.reduce<string[]>((lines, { add, first }) => {
      const added = add[part] ?? []
      return first ? [...added, ...lines] : [...lines, ...added]
    }, [])
  return Object.fromEntries(parts.map(part => [part, gather(part)])) as Record<Part, string[]>
}
