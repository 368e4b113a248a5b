import type { PageModules } from '@/services/pageModules'
import { reply } from '../http'
import { defineSubject } from '../subject'

/** Nothing is hidden or renamed here: pages show every block with their own texts. */
export default defineSubject('pageModules', {
  routes(api) {
    api.get('/page-modules', ctx => reply<PageModules>(ctx, {}))
  },
})
