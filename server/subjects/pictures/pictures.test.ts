/*
 * Uploads files as a signed-in user of a fresh back end, and checks that a picture comes back byte
 * for byte and other content is refused.
 */
import { describe, expect, it } from 'vitest'
import { startBackEnd } from '../../testClient'

const phone = '13912345678'

describe('uploaded pictures', () => {
  // Eight bytes of PNG signature, then filler. 0xff is not valid UTF-8, so storing the bytes as
  // text would change them and fail the test.
  const png = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1, 2, 3, 0xff])
  const form = (bytes: Uint8Array<ArrayBuffer>, name: string) => {
    const data = new FormData()
    data.append('file', new Blob([bytes], { type: 'image/png' }), name)
    return data
  }

  it('are served back unchanged', async () => {
    const { app, send, signIn } = startBackEnd()
    const { token } = await signIn(phone)
    const { data } = await send<{ url: string }>('/upload/image', { body: form(png, 'photo'), token })
    // Goes to `app` directly, because `send` would put `/api` before the path and parse the answer
    // as JSON.
    const response = await app.request(data?.url ?? '')
    expect(response.headers.get('Content-Type')).toBe('image/png')
    expect(new Uint8Array(await response.arrayBuffer())).toEqual(png)
  })

  it('are rejected if the content is no picture, whatever the file name', async () => {
    const { send, signIn } = startBackEnd()
    const { token } = await signIn(phone)
    const page = new TextEncoder().encode('<html><script>')
    expect(await send('/upload/image', { body: form(page, 'photo.png'), token })).toMatchObject({ code: 415 })
    expect(await send('/upload/image', { body: { file: 'x' }, token })).toMatchObject({ code: 400 })
  })
})
