import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { RearCasing } from './rear-casing.tsx'
import { ScreenDamageDetector } from './screen-damage-detector.tsx'

afterEach(cleanup)

test('at the back of a phone the camera itself says why it failed, and its own settings win over all others', async () => {
  const getUserMedia = vi.fn().mockRejectedValue(new Error('The lens is shut'))
  vi.stubGlobal('navigator', { ...navigator, userAgent: '', mediaDevices: { getUserMedia } })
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
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['Again', 'Without', 'Leave'])
  expect(getUserMedia).toHaveBeenCalledWith(constraints)
  cleanup()
  render(<ScreenDamageDetector {...input} {...own} />)
  await screen.findByText('That failed')
  expect(screen.queryByText('The lens is shut')).toBeNull()
})
