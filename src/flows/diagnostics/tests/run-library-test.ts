import type { Device } from '#device'
import type { LibraryTest } from '#native/services'
import { testPage } from '../../flow-registry.ts'

/** Runs a test of the library on whichever page offers that. The phone waits for one whose code is still on its way. */
export function runLibraryTest(device: Device, test: LibraryTest, meta = {}) {
  testPage.offer()
  return device.api.qorFramework.vantrel.api.diagnostics.runDiagnosticsLibraryTests([test], meta)
}
