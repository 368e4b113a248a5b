import { apiClient } from '@/services/http'

/** A block of a page that the server shows or hides, with texts and settings of its own. */
export interface PageModule {
  visible?: boolean
  config?: Record<string, unknown>
}

export type PageModules = Record<string, PageModule>

export const fetchPageModules = (page: 'services' | 'mine' | 'progress') =>
  apiClient.get<PageModules>(`/page-modules?page=${encodeURIComponent(page)}`)
