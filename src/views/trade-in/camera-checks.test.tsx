/*
 * Tests the camera views against a stubbed `navigator`, so that `getUserMedia` can refuse or hand
 * over streams on demand. One test compares how two views word the same failure, the other follows
 * the scanner from a refusal through a retry to a stream that dies.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { RearCasing } from './rear-casing.tsx'
import { ScanCode } from './scan-code.tsx'
import { ScreenDamageDetector } from './screen-damage-detector.tsx'

afterEach(cleanup)

test('at the back of a phone the camera itself says why it failed, and its own settings win over all others', async () => {
  const getUserMedia = vi.fn().mockRejectedValue(new Error('The lens is shut'))
  vi.stubGlobal('navigator', { ...navigator, userAgent: '', mediaDevices: { getUserMedia } })
  // This worker takes listeners but never sends a message, so nothing but the camera's refusal can
  // decide what is shown.
  vi.stubGlobal('Worker', class extends EventTarget {})
  const constraints = { video: { height: 480 } }
  const input = {
    strings: { error_question: 'That failed', error_question_retry: 'Again', error_question_fail: 'Without' },
    actions: [{ actionType: 'manualFail', caption: 'Leave' }],
    cameraSettings: { mediaStreamConstraints: constraints },
  }
  const own = { done: vi.fn(), event: vi.fn() }
  render(<RearCasing {...input} {...own} />)
  await screen.findByText('The lens is shut')
  // The buttons made from the strings come first, then those from `actions`.
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['Again', 'Without', 'Leave'])
  expect(getUserMedia).toHaveBeenCalledWith(constraints)
  // Without this the first view would stay in the document, and the last check would still find
  // its message.
  cleanup()
  render(<ScreenDamageDetector {...input} {...own} />)
  await screen.findByText('That failed')
  expect(screen.queryByText('The lens is shut')).toBeNull()
})

test('a camera that another app has is tried again, and opened anew where it was taken away', async () => {
  const stream = () => ({ active: true, getTracks: () => [] })
  const [first, second] = [stream(), stream()]
  // The first call fails, the second gives `first`, and every later one gives `second`.
  const getUserMedia = vi.fn().mockRejectedValueOnce(new Error('in use')).mockResolvedValueOnce(first)
  getUserMedia.mockResolvedValue(second)
  vi.stubGlobal('navigator', { ...navigator, userAgent: '', mediaDevices: { getUserMedia } })
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const { container } = render(<ScanCode done={vi.fn()} event={vi.fn()} />)
  fireEvent.click(await screen.findByRole('button', { name: 'Try again' }))
  expect(screen.queryByRole('alert')).toBeNull()
  const shown = () => container.querySelector('video')?.srcObject
  await vi.waitFor(() => expect(shown()).toBe(first))
  // The scanner notices this only at its next look, up to 300 ms later by default, hence the
  // waiting.
  first.active = false
  await vi.waitFor(() => expect(shown()).toBe(second))
})
