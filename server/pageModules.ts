import type { PageModules } from '@/services/pageModules'
import { answer, type Api } from './reply'

/** Nothing is hidden or renamed here: pages show every block with their own texts. */
export function pageModuleRoutes(api: Api): void {
  api.get('/page-modules', call => answer<PageModules>(call, {}))
}
