/*
 * Checks saving and reading a medical history through a started back end, and the joining of two
 * histories by calling merge directly.
 */
import { expect, it } from 'vitest'
import type { ServerArchive } from '@/services/healthArchive'
import { chenHao, zhouMin } from '../people'
import { startBackEnd } from '../testClient'
import medicalHistory from './medicalHistory'

const path = '/health-record/medical-history'
const body = { diseases: ['痛风'], disease_status: { 痛风: { stage: 'acute' } }, allergy_history: '海鲜' }

it('gives a saved history to its owner only, also in the archive, and keeps it after a malformed save', async () => {
  const { send, signIn } = startBackEnd()
  const { token } = await signIn('13912345678')
  await send(`${path}/save`, { body, token })
  // Each fault is laid over an otherwise valid body, so the refusal can't come from another field.
  // The reads after the loop show that none of them overwrote the saved history.
  for (const wrong of [
    { diseases: '痛风' },
    { diseases: [{}] },
    { disease_status: { 痛风: 1 } },
    { family_history: {} },
  ]) {
    expect((await send(`${path}/save`, { body: { ...body, ...wrong }, token })).status).toBe(400)
  }
  expect((await send(path, { token })).data).toMatchObject(body)
  expect((await send<ServerArchive>('/health-record/full', { token })).data?.medicalHistory).toMatchObject(body)

  const other = await signIn('13912345679')
  // A new account starts with no diseases and null for the allergies, and asking for a member that
  // isn't its own gives 403.
  expect((await send(path, other)).data).toMatchObject({ diseases: [], allergy_history: null })
  expect((await send(`${path}?memberId=999`, other)).status).toBe(403)
})

it('loses no disease, allergy or operation when two accounts are joined', () => {
  const { store } = startBackEnd()
  const into = chenHao(store)
  // '无' and the no to operations stand on the kept side to show that both give way to what the
  // other account knows. The allergies are joined, the kept account's first.
  Object.assign(into.medicalHistory, { diseases: ['无'], allergy_history: '海鲜', surgery_history: '{"has":false}' })
  expect(medicalHistory.merge?.(zhouMin(store), into, store)).toMatchObject({
    medicalHistory: {
      diseases: ['高血压', '高血脂', '过敏史'],
      allergy_history: '海鲜、青霉素',
      surgery_history: expect.stringMatching(/"has":true.*阑尾切除术/),
      trauma_history: expect.stringContaining('韧带拉伤'),
      family_history: expect.stringContaining('父亲有高血压'),
    },
  })
})
