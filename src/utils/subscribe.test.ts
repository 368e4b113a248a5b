import { beforeEach, expect, it, vi } from 'vitest'
import { askSubscription } from '@/kit/device'
import { DeviceError } from '@/kit/error'
import { apiClient } from '@/services/http'
import { askSubscribeConsent, requestMany, requestOrderSubscriptions, requestSubscribe } from '@/utils/subscribe'

vi.mock('@/kit/device', () => ({ askSubscription: vi.fn() }))
vi.mock('@/settings', async original => ({
  ...(await original<typeof import('@/settings')>()),
  subscribeTemplates: '{"checkin_reminder":"t-checkin","order_paid_success":"t-paid","order_shipped":"t-shipped"}',
}))

const ask = vi.mocked(askSubscription)
const report = vi.spyOn(apiClient, 'post').mockResolvedValue(null)
const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined)
const reported = () => report.mock.calls.map(([path, body]) => [path, body])

beforeEach(() => {
  vi.clearAllMocks()
})

it.each([
  ['accept', { subscribed: true }, 1],
  ['reject', { subscribed: false, rejected: true }, 0],
])('one scene answered with "%s"', async (answer, result, reports) => {
  ask.mockResolvedValue({ 't-checkin': answer })
  expect(await requestSubscribe('checkin_reminder')).toEqual(result)
  expect(report).toHaveBeenCalledTimes(reports)
})

it('reports only the order messages that were accepted', async () => {
  const answers = { 't-paid': 'accept', 't-shipped': 'reject' }
  ask.mockResolvedValue(answers)
  expect(await requestOrderSubscriptions()).toEqual(answers)
  expect(ask).toHaveBeenCalledExactlyOnceWith(['t-paid', 't-shipped'])
  expect(reported()).toEqual([['/message/subscribe', { scene: 'order_paid_success', templateId: 't-paid' }]])
})

it('asks for known scenes only', async () => {
  ask.mockResolvedValue({})
  expect(await requestSubscribe('pay_success')).toEqual({ skipped: true, reason: 'template_not_found' })
  expect(await requestMany(['order_status_change', 'pay_success'])).toEqual({ skipped: true })
  expect(ask).not.toHaveBeenCalled()
  await requestMany(['pay_success', 'checkin_reminder'])
  expect(ask).toHaveBeenCalledExactlyOnceWith(['t-checkin'])
})

it('handles a device that can’t show the prompt', async () => {
  const errMsg = 'requestSubscribeMessage:fail unsupported platform'
  ask.mockRejectedValue(new DeviceError(errMsg))
  expect(await requestSubscribe('checkin_reminder', { silent: true })).toEqual({ subscribed: false, error: errMsg })
  expect(await requestOrderSubscriptions({ silent: true })).toEqual({ subscribed: false })
  expect(warn).not.toHaveBeenCalled()
  expect(await requestMany(['checkin_reminder'])).toEqual({ subscribed: false })
  expect(warn).toHaveBeenCalledExactlyOnceWith('[subscribe] requestMany:', errMsg)
  await expect(askSubscribeConsent('checkin_reminder')).rejects.toThrow(errMsg)
})
