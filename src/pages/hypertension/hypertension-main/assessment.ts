import { dialog, hideToast, type DialogOptions } from '@/kit/overlay'
import { enqueue } from '@/kit/runtime'
import type { PressureAssessment } from '@/services/chronic/hypertension'
import { askSubscribeConsent } from '@/utils/subscribe'

const reminder = '我们会在明天、后天温和提醒您复测上传，复测正常会自动取消。'

function dialogOf({ tier, emergency, title, advice }: PressureAssessment): DialogOptions {
  const { meaning, immediate, retest, escalate, lifestyle } = advice ?? {}
  const isRed = tier === 'red'
  const parts = isRed ? [meaning, immediate, retest, escalate] : [meaning, retest, lifestyle, reminder]
  const lines = parts.flatMap(line => line || [])
  return {
    ...(emergency ? { title: '请优先处理', urgent: lines } : { title: title || '健康提示', text: lines.join('\n') }),
    confirm: '知道了',
    confirmColor: isRed ? 'var(--danger-text)' : undefined,
    cancel: false,
  }
}

/** If the user leaves the page meanwhile, the dialog opens over the page they went to. */
export async function showAssessment(assessment: PressureAssessment, wait: (ms: number) => Promise<unknown>) {
  askSubscribeConsent().catch(() => undefined)
  await wait(600)
  // A dialog is closed with the page that is on top when it opens, so a navigation must end first.
  await enqueue(hideToast)
  await dialog(dialogOf(assessment))
}
