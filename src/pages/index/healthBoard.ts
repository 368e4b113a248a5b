import { firstThatHolds, type Body } from './body'
import { interpretations, metrics, motivations, noReading, type Metric, type Reading } from './healthBoard.content'

export type MetricItem = Omit<Metric, 'read'> & Reading

interface HealthBoard {
  healthDataGrid: MetricItem[]
  healthInterpretation: string
  dailyMotivation: string
}

export const buildHealthBoard = (body: Body): HealthBoard => ({
  healthDataGrid:
    body.weight > 0 ? metrics.map(({ read, ...metric }) => ({ ...metric, ...(read(body) || noReading) })) : [],
  healthInterpretation: firstThatHolds(interpretations, body) ?? '填写身高体重后，即可获取完整的健康解读。',
  dailyMotivation: firstThatHolds(motivations, body) ?? '',
})
