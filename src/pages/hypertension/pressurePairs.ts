import type { HypertensionStats } from '@/services/chronic/hypertension'

/** The server's statistics as the report and the trend write them. */
export const pressurePairs = (stats: HypertensionStats) => ({
  average: `${stats.avgSystolic}/${stats.avgDiastolic}`,
  highest: `${stats.maxSystolic}/${stats.maxDiastolic}`,
  lowest: `${stats.minSystolic}/${stats.minDiastolic}`,
  onTarget: `${stats.normalCount}/${stats.totalCount}`,
})
