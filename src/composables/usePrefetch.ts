import type { PagePath } from '@/kit/address'
import { whenIdle } from '@/kit/idle'
import { prefetchPages } from '@/kit/navigator'

/** Loads the code of the pages that this one leads to, once it is painted. */
export const usePrefetch = (paths: readonly PagePath[]) => whenIdle(() => void prefetchPages(paths))
