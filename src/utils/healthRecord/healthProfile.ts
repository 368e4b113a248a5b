/*
 * Derives the health profile afresh from the current record at each call.
 */
import { profileOf } from '@/health/profile/profile'
import type { HealthProfile } from '@/health/profile/types'
import { getHealthRecord } from './record'

export const getUserHealthProfile = (): HealthProfile => profileOf(getHealthRecord())
