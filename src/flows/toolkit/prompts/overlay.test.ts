import { expect, test } from 'vitest'
import { createOverlay } from './overlay.ts'

test('Back is for what lies over a page until all of it is gone, however it ended', async () => {
  const overlay = createOverlay()
  const failing = overlay.run(() => Promise.reject(new Error('lost')))
  let close = () => {}
  const open = overlay.run(() => new Promise<void>(resolve => (close = resolve)))
  await expect(failing).rejects.toThrow('lost')
  await new Promise(resolve => setTimeout(resolve))
  expect(overlay.isOpen).toBe(true)
  close()
  await open
  expect(overlay.isOpen, 'for the press that closed it').toBe(true)
  await expect.poll(() => overlay.isOpen).toBe(false)
})
