const inFlight = new Map<string, Promise<unknown>>()

/** Callers that ask for the same thing while it is on its way get the same answer. */
export function shareInFlight<T>(key: string, start: () => Promise<T>): Promise<T> {
  const running = inFlight.get(key)
  if (running) return running as Promise<T>
  const request = start().finally(() => inFlight.delete(key))
  inFlight.set(key, request)
  return request
}
