let changes = 0

/** Grows when something was deleted or replaced on the server. An answer from before may still have what is gone. */
export const changeCount = () => changes

export const noteChange = <T>(change: Promise<T>): Promise<T> => change.finally(() => changes++)

/** Asks again when something was deleted or replaced meanwhile. */
export async function askUndisturbed<T>(ask: () => Promise<T>): Promise<T> {
  const before = changes
  const answer = await ask()
  return before === changes ? answer : askUndisturbed(ask)
}
