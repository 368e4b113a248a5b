import { firstThatHolds, type Body } from './body'
import { interpretations, metrics, motivations, noReading, type Reading } from './healthBoard.content'

export interface MetricItem extends Reading {
  key: string
  name: string
  icon: string
  source: string
}

export interface HealthBoard {
  healthDataGrid: MetricItem[]
  healthInterpretation: string
  dailyMotivation: string
}

export const buildHealthBoard = (body: Body): HealthBoard => ({
  healthDataGrid: body.weight > 0 ? metrics.map(metric => readMetric(metric, body)) : [],
  healthInterpretation: firstThatHolds(interpretations, body) ?? '填写身高体重后，即可获取完整的健康解读。',
  dailyMotivation: firstThatHolds(motivations, body) ?? '',
})

const readMetric = ({ key, name, icon, source, read }: (typeof metrics)[number], body: Body): MetricItem => ({
  key,
  name,
  icon,
  source,
  ...(read(body) || noReading),
})
