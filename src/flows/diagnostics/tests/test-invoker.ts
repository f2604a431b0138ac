import type { Device } from '#device'
import type { CameraCheckParams, CameraToolkit } from '../camera/camera-checks.ts'
import { runLibraryTest } from './run-library-test.ts'
import { translateTexts } from './translate-texts.ts'

type Params = Record<string, unknown>
type OnTestEvent = (name: string, data: unknown) => void

/** How a check through the camera ended. */
export interface CameraCheckResult {
  passed: boolean
  data: object
}

export type TestInvoker = ReturnType<typeof createTestInvoker>

/**
 * Runs single tests on a phone for journeys other than the diagnostics, each with its texts translated.
 *
 *     const invoker = createTestInvoker(device, toolkit)
 *     const { result } = await invoker.runDTLTest('DeadPixels', params)
 */
export function createTestInvoker(device: Device, toolkit: CameraToolkit) {
  const translated = <Given extends object>(params: Given) => translateTexts(params, toolkit.tx)

  /** Starts a test of the library. */
  function runDTLTestAndGetEmitter(name: string, params: Params = {}, onTestEvent?: OnTestEvent, meta: Params = {}) {
    const run = runLibraryTest(device, { name, params: translated(params) }, meta)
    if (onTestEvent) run.testEvent(event => onTestEvent(event.name, event.data))
    return run
  }

  const invoker = {
    runDTLTestAndGetEmitter,
    runDTLTest: async (...test: Parameters<typeof runDTLTestAndGetEmitter>) => {
      const [result] = await runDTLTestAndGetEmitter(...test).promise()
      if (!result) throw new Error(`The test "${test[0]}" gave no result`)
      return result
    },
    /** A test of the phone's own, whose `value` says how it went. */
    runLegacyTest: async (testName: string, params: Params = {}) => {
      const { control } = device.api.qorFramework.vantrel.api.device
      const parameters = [
        { key: 'testName', value: testName },
        { key: 'params', value: translated(params) },
      ]
      return (await control.execute(undefined, 'diagnosticsTestRun', parameters).promise()).result
    },
    /** "screenDamageDetector" or "rearCasing": another phone's camera looks at this one. */
    runZydTest: async (name: string, params: CameraCheckParams = {}): Promise<CameraCheckResult> => {
      const { cameraChecks, resultProcessors } = await import('../camera/camera-checks.ts')
      if (!Object.hasOwn(cameraChecks, name)) throw new Error(`There is no camera check "${name}"`)
      const check = name as keyof typeof cameraChecks
      const given = translated(params)
      const output = await cameraChecks[check]({ device, params: given, toolkit, invoker })
      return resultProcessors[check](given, output)
    },
  }
  return invoker
}
