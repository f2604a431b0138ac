import { afterAll, afterEach, vi } from 'vitest'

// Test files share their modules and their page, so each leaves the world as it found it.
afterEach(() => void vi.useRealTimers())
afterAll(() => void vi.unstubAllGlobals())

if ('document' in globalThis) {
  const { cleanup } = await import('@testing-library/react')
  afterEach(cleanup)
  afterAll(async () => {
    // Steps back in the history take a moment.
    await new Promise(resolve => setTimeout(resolve))
    history.replaceState(null, '', '/')
  })
}

// It needs a canvas as soon as it loads.
vi.mock('lottie-web/build/player/lottie_light', () => ({ default: {} }))
