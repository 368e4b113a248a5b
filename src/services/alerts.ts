/*
 * Fetches health alerts and the unread count in one GET request marked silent.
 */
import { apiClient } from '@/services/http'

export interface HealthAlert {
  alert_type: string
  severity: 'danger' | 'warning' | 'info'
}

export interface HealthAlerts {
  list: HealthAlert[]
  unread: number
}

export const fetchHealthAlerts = () => apiClient.get<HealthAlerts>('/health/alerts', { silent: true })
