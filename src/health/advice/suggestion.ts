/** Advice for one person, ready to be shown. */
export interface Suggestion {
  /** Tags that describe the person. */
  profile: string[]
  warning: string
  /** Single values, such as how long to sleep; an empty one isn't shown. */
  figures: { label: string; value: string }[]
  /** Lists; an empty one isn't shown. An `inline` list is shown as one line of words. */
  sections: { title: string; lines: readonly string[]; inline?: true }[]
}
