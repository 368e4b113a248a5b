/*
 * Answers with the person's stored period prediction, or with `isInPeriod: false` if there is
 * none.
 */
import type { PeriodPrediction } from '@/services/period'
import { answer, refuseOthers, type Api } from './reply'

export function periodRoutes(api: Api): void {
  api.get('/period/predict', call => {
    refuseOthers(call.var.person, call.req.query('openid'))
    return answer<PeriodPrediction>(call, call.var.person.period ?? { isInPeriod: false })
  })
}
