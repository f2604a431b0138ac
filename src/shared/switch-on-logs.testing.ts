import createDebug from 'debug'
import { onTestFinished, vi } from 'vitest'

/** Has the modules that the test imports from here on write the developer logs of these namespaces. */
export function switchOnLogs(namespaces: string): void {
  vi.stubGlobal('localStorage', { debug: namespaces })
  vi.resetModules()
  onTestFinished(() => {
    createDebug.disable()
    vi.unstubAllGlobals()
    vi.resetModules()
  })
}
