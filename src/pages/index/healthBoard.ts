/*
 * Turns one body measurement into the content of the board: a grid that stays empty unless the
 * weight is above 0, and two texts that judge picks from their tables. A metric whose read yields
 * nothing gets noReading's fields instead.
 */
import type { Body } from '@/health/body/metrics'
import { judge } from '@/health/levels'
import { interpretations, metrics, motivations, noReading, type Metric, type Reading } from './healthBoard.content'

export type MetricItem = Omit<Metric, 'read'> & Reading

interface HealthBoard {
  healthDataGrid: MetricItem[]
  healthInterpretation: string
  dailyMotivation: string
}

export const buildHealthBoard = (body: Body, { hasDanger = false } = {}): HealthBoard => ({
  healthDataGrid:
    body.weight > 0 ? metrics.map(({ read, ...metric }) => ({ ...metric, ...(read(body) || noReading) })) : [],
  healthInterpretation: judge(interpretations, body)(body, hasDanger),
  dailyMotivation: judge(motivations, body)(body, hasDanger),
})
