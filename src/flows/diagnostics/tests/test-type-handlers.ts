import { VersionCompareResult } from '#cloud'
import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import { DeviceResponseCodes, VantrelEmitter } from '#native'
import { DeviceQueryField, debugLog, isRecord, TestResultCode, testResultText } from '#shared'
import type { TestData } from '../diagnostics-document.ts'
import { qualifyTestValue, type TestHandlerOutcome } from './qualify.ts'
import { runLibraryTest } from './run-library-test.ts'

const log = debugLog('qor:apps:diagnostics:testTypeHandlers')

/** Asks whatever runs for one attempt of a test to stop. */
export type CancellationEmitter = VantrelEmitter<unknown, { cancel: void }>

export function createCancellationEmitter(): CancellationEmitter {
  return new VantrelEmitter<unknown, { cancel: void }>([{ name: 'cancel', role: 'event', sticky: true }])
}

/** Switches the page between the two instructions of the running test. */
export type ViewEmitter = VantrelEmitter<unknown, { alternativeInstruction: boolean }>

export interface TestContext {
  /** The test's. */
  id: string
  cancellationEmitter?: CancellationEmitter | undefined
  viewEmitter?: ViewEmitter | undefined
  /** For tests that ask the customer something themselves. */
  toolkit: Pick<FlowToolkit, 'tx' | 'view' | 'views'>
}

/**
 * Runs one attempt of a test, whose texts are translated. Answers a `TestHandlerOutcome`, or the value of a test that only
 * measures.
 */
export type TestHandler = (device: Device, data: TestData, context: TestContext) => Promise<unknown>

const phone = (device: Device) => device.api.qorFramework.vantrel.api

const measures =
  (source: 'info' | 'settings'): TestHandler =>
  async (device, data, { id }) => {
    const { values } = await phone(device)
      .device[source].get('', [data.key ?? ''])
      .promise()
    const { value, errorCode } = readAnswer(values[0])
    return qualifyTestValue(value, errorCode, data, id)
  }

/** The phone's answer. What is no JSON text is the value as it stands. */
function readAnswer(answer: { value?: unknown; errorCode?: number | undefined } | undefined) {
  if (!answer) return { value: undefined, errorCode: DeviceResponseCodes.GeneralError }
  try {
    return { value: JSON.parse(String(answer.value)), errorCode: answer.errorCode || undefined }
  } catch {
    return answer
  }
}

/** A test of the phone's own. */
const execute: TestHandler = async (device, { testKey, params }, { cancellationEmitter }) => {
  const { control } = phone(device).device
  cancellationEmitter?.cancel(() => void control.execute(undefined, 'diagnosticsTestSkip').promise().catch(log))
  const parameters = [
    { key: 'testName', value: String(testKey) },
    { key: 'params', value: params },
  ]
  const { result } = await control.execute(undefined, 'diagnosticsTestRun', parameters).promise()
  const { errorCode, value } = result ?? {}
  if (value || !errorCode) return value
  return errorCode === DeviceResponseCodes.NotSupported ? { result: 'notSupported', metaData: {} } : undefined
}

/** A test of the library, on whichever page offers to run it. One that can't be run counts as skipped. */
const testLibrary: TestHandler = async (device, { name = '', params }, { cancellationEmitter }) => {
  const run = runLibraryTest(device, { name, params })
  cancellationEmitter?.cancel(() => {
    log('calling skip notification for: %s', name)
    run.callAbort(null)
    run.callTestNotification({ name: 'testNotification', data: { name: 'skip', id: 0, data: '' } })
  })
  const results = await run.promise().catch((error: unknown) => {
    log('testLibrary Test Error: %j, Returning result Skipped for %s', error, name)
    return []
  })
  const outcome: TestHandlerOutcome = {
    result: testResultText[results[0]?.result ?? TestResultCode.Skipped],
    metaData: {},
  }
  return outcome
}

const skipped: TestHandlerOutcome = { result: testResultText[TestResultCode.Skipped], metaData: {} }

/** Whether newer software is there. While nobody can say, the test is skipped. */
const softwareVersion: TestHandler = async (device, data, { id }) => {
  const { SoftwareVersionCompare } = DeviceQueryField
  const { [SoftwareVersionCompare]: comparison } = await device.query([SoftwareVersionCompare])
  if (!comparison || comparison === VersionCompareResult.Error) return skipped
  return qualifyTestValue(comparison === VersionCompareResult.Lower, undefined, data, id)
}

/** One call of an API object that configuration names. */
const callsApi =
  (findApi: (device: Device, name: string) => unknown, takesArguments: boolean): TestHandler =>
  async (device, { api = '', fn = '', args = [] }) => {
    let answer: unknown
    try {
      const owner = findApi(device, api) as Record<string, (...values: unknown[]) => unknown>
      answer = owner[fn]?.(...(takesArguments ? args : []))
    } catch (error) {
      log('%s.%s failed: %O', api, fn, error)
      return undefined
    }
    return isEmitter(answer) ? answer.promise() : answer
  }

const isEmitter = (answer: unknown): answer is { promise(): Promise<unknown> } =>
  typeof (answer as { promise?: unknown } | undefined)?.promise === 'function'

const callsCloud = callsApi((device, name) => Reflect.get(device.api.qorCloud, name), false)

/** Nothing where the cloud can't be reached. Some of its answers tell themselves that it has no answer. */
const vantrelCloud: TestHandler = async (...attempt) => {
  const answer = await callsCloud(...attempt).catch(() => undefined)
  return isRecord(answer) && answer.status === false ? skipped : answer
}

/** What runs the tests of each type. */
export const testTypeHandlers: Readonly<Record<string, TestHandler>> = {
  info: measures('info'),
  settings: measures('settings'),
  officialVersion: softwareVersion,
  execute,
  testLibrary,
  vantrel: callsApi((device, name) => Reflect.get(phone(device), name), true),
  vantrelCloud,
  // With a person beside the phone, who says what a television shows.
  textInput: async (...attempt) => (await import('./hdmi/hdmi-tests.ts')).textInput(...attempt),
  promptInput: async (...attempt) => (await import('./hdmi/hdmi-tests.ts')).promptInput(...attempt),
  networkCheck: async (...attempt) => (await import('./hdmi/network-check.ts')).networkCheck(...attempt),
}
