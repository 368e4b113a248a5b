import { ref, shallowRef } from 'vue'
import type { Reply } from '@/services/http'

/**
 * Something that comes from the server and can be asked for again. Only the newest request changes it, and after a
 * failure what was there stays. `none` stands for it until then.
 */
export function useLoad<T>(fetch: () => Reply<T>, none: T) {
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  const data = shallowRef(none)
  let newest = 0

  async function load() {
    const mine = ++newest
    state.value = 'loading'
    const reply = await fetch()
    if (mine !== newest) return
    const fits = reply?.code === 0 && Array.isArray(reply.data ?? none) === Array.isArray(none)
    if (fits) data.value = reply.data ?? none
    state.value = fits ? 'ready' : 'failed'
  }

  return { state, data, load }
}
