import type { ChronicCategory } from '@/health/chronic/diseases'

/** What differs between the medicine pages of the three diseases. */
export interface MedsDescription {
  category: ChronicCategory
  placeholders: { name: string; dosage: string }
}
