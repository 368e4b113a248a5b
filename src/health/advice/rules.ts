/** One row of a table of advice: what it adds to which part, and for whom. Without `when` it is for everybody. */
export interface AdviceRule<Person, Part extends string> {
  when?: (person: Person) => boolean
  add: { [Name in Part]?: readonly string[] }
  /** In front of what was gathered so far. */
  first?: true
}

/** Gathers what the rules that hold for a person add, part by part, in the order of the table. */
export function gatherAdvice<Person, Part extends string>(
  person: Person,
  parts: readonly Part[],
  rules: readonly AdviceRule<Person, Part>[],
): Record<Part, string[]> {
  const holding = rules.filter(({ when }) => !when || when(person))
  const gather = (part: Part) =>
    holding.reduce<string[]>((lines, { add, first }) => {
      const added = add[part] ?? []
      return first ? [...added, ...lines] : [...lines, ...added]
    }, [])
  return Object.fromEntries(parts.map(part => [part, gather(part)])) as Record<Part, string[]>
}
