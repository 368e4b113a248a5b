import { askSubscription } from '@/kit/device'
import { DeviceError } from '@/kit/error'
import { parseJSONSafe } from '@/lib/json'
import { apiClient } from '@/services/http'
import { subscribeTemplates } from '@/settings'

interface Scene {
  scene: string
  templateId: string
}

interface AskOptions {
  /** No warning in the log when the prompt can't be shown. */
  silent?: boolean
}

/** The person's answer by template id; "accept" means that they agreed. */
type Answers = Record<string, string>

export type SubscribeResult =
  | { subscribed: true }
  | { subscribed: false; rejected: true }
  | { subscribed: false; error: string }
  | { skipped: true; reason: 'template_not_found' }

export type SubscribeManyResult = Answers | { subscribed: false } | { skipped: true }

const sceneKeys = [
  'checkin_reminder',
  'steps_reminder',
  'health_report_ready',
  'medication_reminder',
  'period_reminder',
  'health_plan_notify',
  'gene_report_ready',
  'order_paid_success',
  'order_shipped',
  'health_alert',
  'amb_follow_remind',
]

const templates = parseJSONSafe(subscribeTemplates, {}) as Record<string, string>

/** What the app may send a message about, once the person has agreed to its template. */
export const subscriptionScenes: ReadonlyMap<string, Scene> = new Map(
  sceneKeys.map(scene => [scene, { scene, templateId: templates[scene] ?? '' }]),
)

const scenesOf = (keys: string[]) => keys.flatMap(key => subscriptionScenes.get(key) ?? [])

export const reportSubscription = (scene: string, templateId: string) =>
  apiClient.post('/message/subscribe', { scene, templateId }, { silent: true })

/** Shows one prompt for all scenes and reports the accepted ones. Rejects when the prompt can't be shown. */
async function showSubscribePrompt(scenes: Scene[]): Promise<Answers> {
  const answers = await askSubscription(scenes.map(({ templateId }) => templateId))
  for (const { scene, templateId } of scenes) {
    if (answers[templateId] === 'accept') void reportSubscription(scene, templateId)
  }
  return answers
}

const errorText = (error: unknown) => (error instanceof DeviceError && error.errMsg) || 'fail'

export async function requestSubscribe(key: string, { silent }: AskOptions = {}): Promise<SubscribeResult> {
  const scene = subscriptionScenes.get(key)
  if (!scene) return { skipped: true, reason: 'template_not_found' }
  try {
    const answers = await showSubscribePrompt([scene])
    return answers[scene.templateId] === 'accept' ? { subscribed: true } : { subscribed: false, rejected: true }
  } catch (error) {
    if (!silent) console.warn('[subscribe]', errorText(error))
    return { subscribed: false, error: errorText(error) }
  }
}

async function requestScenes(scenes: Scene[], label: string, silent = false): Promise<SubscribeManyResult> {
  if (!scenes.length) return { skipped: true }
  try {
    return await showSubscribePrompt(scenes)
  } catch (error) {
    if (!silent) console.warn(`[subscribe] ${label}:`, errorText(error))
    return { subscribed: false }
  }
}

export const requestOrderSubscriptions = ({ silent }: AskOptions = {}) =>
  requestScenes(scenesOf(['order_paid_success', 'order_shipped']), 'order messages', silent)

export const requestMany = (keys: string[], { silent }: AskOptions = {}) =>
  requestScenes(scenesOf(keys), 'requestMany', silent)

/** Shows the prompt after an action, by default for health-plan notices. Rejects when it can't be shown. */
export async function askSubscribeConsent(key = 'health_plan_notify'): Promise<void> {
  await showSubscribePrompt(scenesOf([key]))
}
