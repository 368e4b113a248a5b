import { textOf, type Fields } from '@/lib/json'
import { apiClient, isAnswer, replyData, replyList, type ListData } from '@/services/http'

/** The six kinds of record, as the server's paths name them. */
export type MedicalKind =
  'visit-record' | 'check-record' | 'prescription' | 'medication' | 'hospitalization' | 'physical-exam'

/** A record as the server keeps it; each kind has its own fields. */
export interface MedicalRow extends Fields {
  id: string
}

const silent = { silent: true }
const notFound = 404

const idOf = (row: Fields) => textOf(row._id) || textOf(row.id)

/** The calls for one kind. Each gives undefined when it has failed, and "gone" when the server has no such record. */
export function medicalRecords(kind: MedicalKind) {
  const path = `/health-record/${kind}`
  return {
    async list(): Promise<MedicalRow[] | undefined> {
      const rows = replyList(await apiClient.get<ListData<Fields>>(`${path}/list?page=1&pageSize=100`, silent))
      return rows?.map(row => ({ ...row, id: idOf(row) })).filter(({ id }) => id)
    },

    async get(id: string): Promise<MedicalRow | 'gone' | undefined> {
      const reply = await apiClient.get<Fields>(`${path}/${encodeURIComponent(id)}`, silent)
      const row = replyData(reply)
      return reply?.code === notFound ? 'gone' : row && { ...row, id }
    },

    /** Gives the new record's id. Repeating the call with the same key and body doesn't add a second record. */
    async add(body: Fields, idempotencyKey: string): Promise<{ id: string } | 'refused' | undefined> {
      const reply = await apiClient.post<Fields>(`${path}/add`, body, { ...silent, idempotencyKey })
      if (reply?.code === 0) return { id: idOf(replyData(reply) ?? {}) }
      return isAnswer(reply) ? 'refused' : undefined
    },

    async update(id: string, body: Fields): Promise<'done' | 'gone' | undefined> {
      const reply = await apiClient.post(`${path}/update/${encodeURIComponent(id)}`, body, silent)
      if (reply?.code === 0) return 'done'
      return reply?.code === notFound ? 'gone' : undefined
    },

    async delete(id: string): Promise<'done' | undefined> {
      const reply = await apiClient.post(`${path}/delete/${encodeURIComponent(id)}`, {}, silent)
      return reply?.code === 0 ? 'done' : undefined
    },
  }
}
