import { ref, shallowRef } from 'vue'

export type LoadState = 'loading' | 'ready' | 'failed'

/**
 * Data that can be reloaded. Only the newest request changes it. A load fails when `fetch` rejects or
 * returns null or undefined; the previous data then stays.
 * `first` is shown until a response arrives, such as an empty list or what the device has.
 */
export function useLoad<T>(fetch: () => Promise<T | null | undefined>, first: T) {
  const state = ref<LoadState>('loading')
  const data = shallowRef(first)
  let requests = 0

  async function load(): Promise<void> {
    const request = ++requests
    state.value = 'loading'
    const result = await fetch().catch((error: unknown) => console.warn('[load]', error))
    if (request !== requests) return
    const hasFailed = result === null || result === undefined
    if (!hasFailed) data.value = result
    state.value = hasFailed ? 'failed' : 'ready'
  }

  return { state, data, load }
}
