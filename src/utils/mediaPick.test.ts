/*
 * Runs the handler for failed photo picks against mocked device and overlay modules, so no real
 * permission or dialog is involved. Each table row sets the error text, the sources and the
 * permission state, and expects either a dialog title or no dialog. The settings may open only
 * after the dialog was confirmed.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openAppSettings, permission, type Permission } from '@/kit/device'
import { dialog } from '@/kit/overlay'
import { handleMediaPickFail } from '@/utils/mediaPick'

vi.mock('@/kit/device', () => ({ permission: vi.fn(), openAppSettings: vi.fn(async () => undefined) }))
vi.mock('@/kit/overlay', () => ({ dialog: vi.fn() }))

beforeEach(() => {
  // Forgets the recorded calls but keeps the factory's `openAppSettings`, whose promise the
  // handler needs to attach its `catch`.
  vi.clearAllMocks()
})

type Sources = Parameters<typeof handleMediaPickFail>[1]

it.each<[string, Sources, Permission, string | undefined]>([
  ['chooseImage:fail cancel', ['camera'], 'refused', undefined],
  ['chooseImage:fail', ['album', 'camera'], 'refused', '需要相机权限'],
  ['chooseImage:fail camera', ['album'], 'refused', '需要相册权限'],
  ['chooseImage:fail Camera denied', undefined, 'refused', '需要相机权限'],
  ['chooseImage:fail', undefined, 'refused', '需要相册权限'],
  ['chooseImage:fail', ['camera'], 'unasked', undefined],
])('"%s" from %j with permission %s asks: %s', async (errMsg, sources, state, title) => {
  vi.mocked(permission).mockResolvedValue(state)
  vi.mocked(dialog).mockResolvedValue({ answer: 'confirm', text: '' })
  await handleMediaPickFail({ errMsg }, sources)
  // Without a dialog `lastCall` is undefined, which matches the rows that expect no title.
  expect(vi.mocked(dialog).mock.lastCall?.[0].title).toBe(title)
  expect(openAppSettings).toHaveBeenCalledTimes(title ? 1 : 0)
})

it('"暂不" does not open the settings', async () => {
  vi.mocked(permission).mockResolvedValue('refused')
  vi.mocked(dialog).mockResolvedValue({ answer: 'cancel', text: '' })
  await handleMediaPickFail({ errMsg: 'fail' })
  expect(openAppSettings).not.toHaveBeenCalled()
})
