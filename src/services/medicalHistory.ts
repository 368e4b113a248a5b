import type { MedicalHistory } from '@/health/history/types'
import { isFilled } from '@/lib/json'
import { trackChange } from '@/services/changes'
import { apiClient, replyData } from '@/services/http'
import { fromRow, toRow, type MedicalHistoryRow } from '@/services/medicalHistory/row'

export type { MedicalHistoryRow }

const path = '/health-record/medical-history'

/** One's own history, or a member's. It has no entries if none was ever saved, and is undefined after a failure. */
export async function fetchMedicalHistory(memberId?: number | string): Promise<MedicalHistory | undefined> {
  const query = memberId ? `?memberId=${encodeURIComponent(memberId)}` : ''
  const reply = await apiClient.get<MedicalHistoryRow>(path + query, { silent: true })
  const row = reply?.code === 0 && !isFilled(reply.data) ? {} : replyData(reply)
  return row && fromRow(row)
}

/** Replaces the signed-in person's whole history. Returns whether the server accepted it. */
export async function sendMedicalHistory(history: MedicalHistory): Promise<boolean> {
  // A late retry could undo a newer save.
  const reply = await trackChange(apiClient.post(`${path}/save`, toRow(history), { silent: true, maxRetries: 0 }))
  return reply?.code === 0
}
