const inFlight = new Map<string, Promise<unknown>>()

/** Calls with the same key share one promise while it is pending. */
export function shareInFlight<T>(key: string, start: () => Promise<T>): Promise<T> {
  const running = inFlight.get(key)
  if (running) return running as Promise<T>
  const request = start().finally(() => inFlight.delete(key))
  inFlight.set(key, request)
  return request
}
