import { expect, test, vi } from 'vitest'
import {
  answer,
  failure,
  fakeApis,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { otgTransfer } from './otg-transfer-flow.ts'

const phones = {
  source_device: { meid_or_imei: '11' },
  target_device: { meid_or_imei: '22', serial_number: 'target' },
}
const files = {
  storeId: 'S1',
  sourceDevice: { filePath: 'C:\\apps\\old.apk' },
  targetDevice: { filePath: '/apps/new.apk' },
}
const verified = { transaction_type: 'verify_files_exist', transaction_specific_info: { process_info: files } }

function stationReport({ result = 'Success', details = phones as object, inside = true } = {}) {
  const transfer = { transaction_type: 'Transfer', transaction_specific_info: { transfer_specific_info: details } }
  const machine = { transaction_type: 'Standalone_Transfer_Machine', subs: [transfer] }
  const check = inside ? { transaction_type: 'Transfer_Fennoch', subs: [verified] } : verified
  const process = { transaction_type: 'New_Device_Process', transaction_result: result, subs: [check, machine] }
  return { subs: [{ transaction_type: 'new_device_wrapper', transaction_id: 'T1', subs: [process] }] }
}

/** A station with a phone on each port, but for what the test says. */
async function start({
  labels = ['source', 'target'],
  imeis = { source: '11', target: '22' } as Record<string, string>,
  serialNumbers = { source: 'source', target: 'target' } as Record<string, string>,
  app = {},
  dataStore = { namespace: 'transfer' } as object | undefined,
} = {}) {
  const written: Record<string, string[]> = { source: [], target: [] }
  const devices = labels.map(portLabel => {
    const setByKey = (key: string, value: string) => {
      written[portLabel]?.push(`${key}=${value}`)
      return answer(undefined)
    }
    const device = testDevice(
      { IMEI: imeis[portLabel] },
      { dataStore: { databaseStorage: () => ({ setByKey }) } },
      { portLabel, properties: { serialNumber: serialNumbers[portLabel] } },
    )
    Object.assign(device.api.qorFramework, { ensureFrameworkReady: () => answer(true), ...Reflect.get(app, portLabel) })
    return device
  })
  const tabId = 'new phones'
  fakePhone({ documents: { 'flows/retailDockyra': {} } })
  fakeApis({
    configuration: { getStore: () => answer({}), fetchStore: () => answer({}) },
    host: { getFrameworkInfo: () => answer({ frameworkId: 'framework' }) },
    deviceManager: { getDevicesList: (_, kitId) => (kitId === tabId ? devices : []) },
  })
  const { logger, records } = testLogger()
  const input = { logger, dataStore, ensureFramework: { postDelay: 0 }, tabId }
  const journey = runFlow(otgTransfer, await journeyInput(input as never))
  return { journey, records, written, end: () => records.findLast(({ type }) => type === 'journey_end')?.data }
}

test('both phones learn who they are once the station has moved the content', async () => {
  const { journey, records, written, end } = await start()
  ;(await journey.sees('LegacyProcessHost')).done({ report: stationReport() })
  expect(await journey.result).toEqual({})
  expect(end()).toMatchObject({ reason: 'Completed' })
  expect(journey.events.at(-1)).toEqual(['status', expect.objectContaining({ status: 'done' })])
  expect(written).toEqual({
    source: ['imei=11', 'isSourceDevice=1', 'store_code=S1', 'legacyTransactionId=T1'],
    target: ['imei=22', 'isSourceDevice=0', 'store_code=S1', 'legacyTransactionId=T1'],
  })
  expect(
    records.filter(({ type }) => type === 'ensure_fwready_end').map(({ data }) => Object(data).sideLoadApp),
  ).toEqual(['old.apk', 'new.apk'])
})

test.each([
  ['CONFIGURATION_ERROR', { dataStore: {} }, undefined],
  ['DEVICE_DISCONNECTED', { labels: ['source'] }, stationReport({ inside: false })],
  ['DEVICE_MISMATCH', { imeis: { source: '11', target: '33' } }, stationReport()],
  ['DEVICE_MISMATCH', { imeis: {}, serialNumbers: { target: 'another' } }, stationReport()],
  ['DEVICE_MISMATCH', {}, stationReport({ details: { source_device: phones.source_device } })],
  [
    'FRAMEWORK_ERROR',
    { app: { source: { ensureFrameworkReady: () => failure(new Error('no app')) } } },
    stationReport(),
  ],
])('%s is told, and ends the journey', async (name, station, report) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { journey, end } = await start(station)
  if (report) (await journey.sees('LegacyProcessHost')).done({ report })
  const prompt = await journey.sees('PromptError')
  expect(prompt.input).toMatchObject({ errorCode: 401, description: name, options: [{ id: 'abort' }] })
  prompt.done({ optionSelected: 'cancel' })
  await journey.result
  expect(end()).toMatchObject({ reason: 'Error' })
})

test('a clerk who goes back need not wait for an app that nobody opens', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { journey, end } = await start({
    app: { target: { ensureFrameworkReady: () => answer(new Promise(() => {})) } },
  })
  ;(await journey.sees('LegacyProcessHost')).done({ report: stationReport() })
  await vi.waitFor(() => {
    journey.notify('back', undefined)
    expect(journey.shows()).toContain('PromptError')
  })
  ;(await journey.sees('PromptError')).done({ optionSelected: 'cancel' })
  await journey.result
  expect(end()).toMatchObject({ reason: 'Error' })
})

test('phones that keep their IMEI to themselves, also from the station, still learn the rest', async () => {
  const details = { source_device: { make: 'Tarnholm' }, target_device: phones.target_device }
  const { journey, written } = await start({ imeis: {} })
  ;(await journey.sees('LegacyProcessHost')).done({ report: stationReport({ details }) })
  await journey.result
  expect(written).toEqual({
    source: ['isSourceDevice=1', 'store_code=S1', 'legacyTransactionId=T1'],
    target: ['imei=22', 'isSourceDevice=0', 'store_code=S1', 'legacyTransactionId=T1'],
  })
})

test('a transfer that was not completed ends without a word', async () => {
  const { journey, end, written } = await start()
  ;(await journey.sees('LegacyProcessHost')).done({ report: stationReport({ result: 'Canceled' }) })
  await journey.result
  expect(end()).toMatchObject({ reason: 'Error' })
  expect(written.source).toEqual([])
})
