/*
 * Answers the prediction request from the requesting person's own state, and says "not in a
 * period" when nothing is stored. When two states are merged, the prediction of `into` wins and
 * `from` only fills a gap.
 */
import type { PeriodPrediction } from '@/services/period'
import { reply, requireOwnOpenid } from '../http'
import { defineSubject } from '../subject'

declare module '../store' {
  interface PersonState {
    periods: { period: PeriodPrediction | undefined }
  }
}

export default defineSubject('periods', {
  initialState: () => ({ period: undefined }),
  merge: (from, into) => ({ period: into.period ?? from.period }),

  routes(api) {
    api.get('/period/predict', ctx => {
      requireOwnOpenid(ctx.var.person, ctx.req.query('openid'))
      return reply<PeriodPrediction>(ctx, ctx.var.person.period ?? { isInPeriod: false })
    })
  },
})
