import type { ChronicCategory } from '@/health/chronic/diseases'
import { textOf } from '@/lib/json'
import { apiClient, replyList, type ListData } from '@/services/http'

export interface ChronicMed {
  /** The server's id once it is known, else the client id. */
  id: string
  /** The time of adding in milliseconds; empty for a server row without one. */
  clientId: string
  name: string
  dosage: string
  /** Times of day, such as 08:00. */
  times: string[]
  notes?: string
  createdAt: string
  /** Only on a medicine that was added on this device, until the list is next loaded. */
  serverId?: number | string
}

export interface ChronicMedRow extends Partial<Omit<ChronicMed, 'id'>> {
  id: number | string
}

/** Names one list of medicines: each person has one for each disease. */
export interface MedsScope {
  openid: string
  category: ChronicCategory
}

export const normalizeChronicMed = (row: ChronicMedRow): ChronicMed => ({
  id: textOf(row.serverId) || textOf(row.id),
  clientId: textOf(row.clientId),
  name: textOf(row.name),
  dosage: textOf(row.dosage),
  times: Array.isArray(row.times) ? row.times.map(textOf) : [],
  notes: textOf(row.notes),
  createdAt: textOf(row.createdAt),
})

export const idsOf = ({ id, clientId }: ChronicMed) => [id, clientId].filter(Boolean)

const silent = { silent: true }

export async function getChronicMeds({ openid, category }: MedsScope): Promise<ChronicMed[] | undefined> {
  const path = `/chronic/meds?openid=${encodeURIComponent(openid)}&category=${category}`
  return replyList(await apiClient.get<ListData<ChronicMedRow>>(path, silent))?.map(normalizeChronicMed)
}

/** Safe to repeat: the server adds a client id only once. */
export const postChronicMedAdd = (scope: MedsScope, { clientId, name, dosage, times }: ChronicMed) =>
  apiClient.post<Pick<ChronicMedRow, 'id'>>('/chronic/meds/add', { ...scope, clientId, name, dosage, times }, silent)

/** `id` is the server's id or the client id. */
export const postChronicMedRemove = (scope: MedsScope, id: string) =>
  apiClient.post('/chronic/meds/remove', { ...scope, id }, silent)
