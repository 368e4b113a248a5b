import { ref } from 'vue'
import { whenIdle } from '@/kit/idle'

/** Becomes true once a page's first screen is painted. A long page builds the rest only then. */
export function useFirstPaint() {
  const isPainted = ref(false)
  whenIdle(() => (isPainted.value = true))
  return isPainted
}
