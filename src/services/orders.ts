import { apiClient } from '@/services/http'

/** An order or a bookable item, passed on unchanged. The page that shows it defines its fields. */
export type OrderRow = Record<string, unknown>

const silent = { silent: true }

export const fetchServiceItems = (serviceId: string) =>
  apiClient.get<OrderRow[]>(`/services/${encodeURIComponent(serviceId)}/items`)

export const fetchOrders = (openid: string) => apiClient.get<OrderRow[]>(`/orders/${encodeURIComponent(openid)}`)

export const getOrder = (orderId: number | string) => apiClient.get<OrderRow>(`/order/${encodeURIComponent(orderId)}`)

export const fetchOrdersQuiet = (openid: string) =>
  apiClient.get<OrderRow[]>(`/orders/${encodeURIComponent(openid)}`, silent)

export const fetchShopOrdersQuiet = (openid: string) =>
  apiClient.get<OrderRow[] | { list: OrderRow[] }>(`/shop/orders?openid=${encodeURIComponent(openid)}`, silent)
