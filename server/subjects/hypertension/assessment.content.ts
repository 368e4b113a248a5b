/*
 * Holds the texts shown after a blood pressure reading, from the most urgent to none. The steps
 * are ordered by severity, and a reading of 170/110 also meets the limits of the milder steps, so
 * the highest has to come first. One of the two values is enough to reach a step: 170/110 counts
 * as an emergency by its diastolic value alone.
 */
import type { Scale } from '@/health/levels'
import { eitherLow, reaches, type Pressure } from '@/health/pressure/levels'
import type { PressureAssessment } from '@/services/chronic/hypertension'

/**
 * Shared by the two yellow steps; the red ones give their own, more urgent instruction.
 */
const restAndRepeat = '请静坐休息5分钟后再测一次。'
/**
 * Shared by both red steps, so the signs that call for an ambulance read the same in each.
 */
const emergencySigns = '如有胸痛、气促、剧烈头痛、视物模糊、说话不清或肢体无力，请立即拨打120。'

/** What is said about a reading that has just been recorded; nothing about one in the target range. */
export const assessments: Scale<Pressure, PressureAssessment | null> = {
  steps: [
    [
      reaches(180, 110),
      {
        tier: 'red',
        emergency: true,
        title: '血压很高',
        advice: {
          meaning: '这次血压达到高血压3级。',
          immediate: '请先坐下或半卧休息，不要自行加药。',
          retest: '5分钟后再测一次；如果仍然这么高，请今天就医。',
          escalate: emergencySigns,
        },
      },
    ],
    [
      reaches(160, 100),
      {
        tier: 'red',
        title: '血压明显偏高',
        advice: {
          meaning: '这次血压达到高血压2级。',
          immediate: '请先坐下休息，不要自行加药。',
          retest: '5分钟后再测一次；如果仍然偏高，请尽快就医。',
          escalate: emergencySigns,
        },
      },
    ],
    [
      reaches(140, 90),
      {
        tier: 'yellow',
        title: '血压偏高',
        advice: {
          meaning: '这次血压达到高血压1级，单独一次偏高还不能说明问题。',
          retest: restAndRepeat,
          lifestyle: '少吃盐，按时服药，保证睡眠；连续几天偏高请咨询医生。',
        },
      },
    ],
    [
      eitherLow,
      {
        tier: 'yellow',
        title: '血压偏低',
        advice: {
          meaning: '这次血压低于正常范围。',
          retest: restAndRepeat,
          lifestyle: '起身慢一些，适量喝水；如有头晕、乏力，或正在服用降压药，请尽快咨询医生。',
        },
      },
    ],
  ],
  otherwise: null,
}
