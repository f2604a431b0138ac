import { setMaxListeners } from 'node:events'
import { afterAll, afterEach, vi } from 'vitest'

// On a busy machine, what a test waits for may take seconds.
const patience = 30_000
const { waitFor } = vi
vi.waitFor = (check, options = patience) => waitFor(check, options)

// A journey has many things to put back at its end. None of them stays behind.
setMaxListeners(50)

// Test files share their modules and their page, so each leaves the world as it found it.
afterEach(() => void vi.useRealTimers())
afterAll(() => void vi.unstubAllGlobals())
afterAll(() => void vi.unstubAllEnvs())
afterAll(() => vi.dynamicImportSettled())

if ('document' in globalThis) {
  // Nothing has a size here.
  globalThis.ResizeObserver ??= class {
    observe() {}
    unobserve() {}
    disconnect() {}
  }
  const { cleanup, configure } = await import('@testing-library/react')
  configure({ asyncUtilTimeout: patience })
  afterEach(cleanup)
  afterAll(async () => {
    // Pages that add to the history step back in it, a moment after they are gone.
    if (history.state?.stepsAdded) await new Promise(resolve => setTimeout(resolve, 500))
    history.replaceState(null, '', '/')
  })
}

// It needs a canvas as soon as it loads.
vi.mock('lottie-web/build/player/lottie_light', () => ({ default: {} }))
