import { ref, shallowRef } from 'vue'

export type LoadState = 'loading' | 'ready' | 'failed'

/**
 * Data that can be loaded again and again. Only the newest request changes it. A load fails when `fetch` rejects or
 * returns null or undefined; what was there then stays.
 *
 * `first` is shown until a response arrives. As a function it reads the device, anew at the start of each load.
 */
export function useLoad<T>(fetch: () => Promise<T | null | undefined>, first: T | (() => T)) {
  const state = ref<LoadState>('loading')
  const data = shallowRef(first instanceof Function ? first() : first)
  let requests = 0

  async function load(): Promise<void> {
    const request = ++requests
    if (request > 1 && first instanceof Function) data.value = first()
    state.value = 'loading'
    const result = await fetch().catch((error: unknown) => console.warn('[load]', error))
    if (request !== requests) return
    const hasFailed = result === null || result === undefined
    if (!hasFailed) data.value = result
    state.value = hasFailed ? 'failed' : 'ready'
  }

  return { state, data, load }
}
