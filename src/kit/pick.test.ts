/*
 * Checks the file pickers without a system dialog: the input's click is replaced by one that
 * supplies files or cancels at once. The real code still creates the input, reads the result and
 * removes the element, which the tests confirm.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { readFile } from './files'
import { pickFiles, pickImages } from './pick'

const file = (name: string) => new File([name], name, { type: 'image/png' })

/** Makes the system's picker return these files, or be cancelled. */
function answerWith(files: File[] | 'cancel') {
  // Returned before the picker runs and filled in by the click, so read it only after the pick has
  // settled.
  const asked = { capture: false, multiple: false, accept: '' }
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    Object.assign(asked, { capture: this.hasAttribute('capture'), multiple: this.multiple, accept: this.accept })
    // An input's own files property accepts only a FileList, so an array has to be defined over
    // it.
    if (files !== 'cancel') Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event(files === 'cancel' ? 'cancel' : 'change'))
  })
  return asked
}

beforeEach(() => vi.restoreAllMocks())

it('returns at most the requested number of pictures, readable by their addresses', async () => {
  const asked = answerWith([file('a'), file('b'), file('c')])
  const picked = await pickImages({ count: 2 })
  expect(await Promise.all(picked.map(async address => (await readFile(address)).text()))).toEqual(['a', 'b'])
  expect(asked).toEqual({ capture: false, multiple: true, accept: 'image/*' })
  expect(document.querySelector('input')).toBeNull()
})

it('opens the camera when only that is allowed', async () => {
  const asked = answerWith([file('a')])
  await pickImages({ count: 1, sources: ['camera'] })
  expect(asked).toEqual({ capture: true, multiple: false, accept: 'image/*' })
})

it('rejects when the user cancels', async () => {
  answerWith('cancel')
  await expect(pickFiles({ accept: '.pdf' })).rejects.toMatchObject({ errMsg: expect.stringContaining('cancel') })
  expect(document.querySelector('input')).toBeNull()
})
