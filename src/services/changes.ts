let changes = 0

export const changeCount = () => changes

/** Marks a request that deletes or replaces something on the server. */
export const trackChange = <T>(request: Promise<T>): Promise<T> => request.finally(() => changes++)

/** Fetches again if such a request has ended meanwhile: the first response may still contain what is gone. */
export async function refetchIfChanged<T>(fetch: () => Promise<T>): Promise<T> {
  const before = changes
  const response = await fetch()
  return before === changes ? response : refetchIfChanged(fetch)
}
