import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { SuggestionScreen } from '#shared'
import {
  answer,
  failure,
  fakeApis,
  packagedDocument,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { eventually } from '../home.testing.ts'
import { connectivityDocument } from './connectivity-document.ts'
import { connectivityTroubleshootingFlow } from './connectivity-troubleshooting-flow.ts'

interface Offline {
  /** What the phone tells of its connections, by setting. */
  settings?: Record<string, unknown>
  document?: object
  os?: 'android' | 'ios'
}

/** Starts the flow on a phone without a connection, which gets one when the test says so. */
function goOffline({ settings = {}, document, os = 'android' }: Offline = {}) {
  const phone: { isConnected?: boolean } = { isConnected: false }
  const execute = vi.fn(() => answer({}))
  const apis = {
    configuration: {
      fetchStore: (name: string) =>
        answer({ ...packagedDocument(name), ...(name === connectivityDocument.name && document) }),
    },
    connectivity: { setWifiState: vi.fn(async () => undefined) },
    device: {
      settings: {
        get: (_: unknown, [name = '']: string[]) =>
          name in settings ? answer({ values: [{ value: JSON.stringify(settings[name]) }] }) : failure('not told'),
      },
      info: { get: () => failure('not told') },
      control: { execute },
    },
    host: { getIdentifiers: () => answer({}) },
    net: { isConnected: () => (phone.isConnected === undefined ? failure('not told') : answer(phone.isConnected)) },
  }
  fakeApis(apis)
  const { logger, records } = testLogger()
  const device = testDevice({ OS: os }, apis)
  const flow = runFlow(connectivityTroubleshootingFlow, { version: '3.251.2', device, logger })
  return { ...flow, phone, execute, records, setWifiState: apis.connectivity.setWifiState }
}

beforeEach(() => void vi.useFakeTimers({ shouldAdvanceTime: true }))
afterEach(() => void vi.useRealTimers())

test('where the document has no help to offer, the app goes on without a connection', async () => {
  const app = goOffline({ document: { shouldRunFlow: false } })
  await app.result
  expect([app.told, app.records]).toEqual([[], []])
})

const carrierApn = { type: ['default', 'mms'], apn: 'kintavo', mmsc: 'm', mmsproxy: 'p' }
const withSim = { connectivitySimCardExistence: true, connectivityApnSettings: [carrierApn] }

test.for([
  ['insert_sim', 'done', undefined, {}],
  ['fix_apn', 'settings', 'suggestionApnScreen', { connectivityApnSettings: [{ ...carrierApn, type: 'default' }] }],
  ['turn_data_on', 'settings', 'suggestionDataUsageScreen', { connectivityDataStateQualification: false }],
  ['turn_on_data_roaming', 'settings', 'suggestionMobileNetworksScreen', {}],
] as const)('mobile data that does not work leads to "%s"', async ([problem, answered, screen, settings]) => {
  const app = goOffline({
    settings: screen ? { ...withSim, ...settings } : {},
    document: { apnSettings: [{ ...carrierApn, type: ['mms', 'default'] }] },
  })
  const page = await app.sees('TroubleshootConnectivity')
  expect(page.input.strings.title).toBe('no_connectivity_screen_title')
  page.event('buttonAction', { actionId: 'UseMobile' })
  const prompt = await app.sees('Prompt')
  expect(prompt.input.title).toBe(`no_connectivity_prompt_title_${problem}`)
  prompt.done({ optionSelected: answered })
  await app.sees('TroubleshootConnectivity')
  expect(app.execute.mock.calls).toEqual(screen ? [['', 'suggestionsHandler', { url: screen }]] : [])
  expect(app.records.slice(1).map(({ type }) => type)).toEqual([
    'troubleshoot_connectivity_start',
    'prompt_start',
    'prompt_action',
  ])
})

test('Wi-Fi that brings nothing says so, the care team is offered after it, and a connection ends all', async () => {
  const app = goOffline()
  const page = await app.sees('TroubleshootConnectivity')
  page.event('buttonAction', { actionId: 'UseWiFi' })
  await eventually(() => expect(app.setWifiState).toHaveBeenCalledWith(true))
  expect(page.input).toMatchObject({
    strings: { body: 'no_connectivity_screen_wifi_busy' },
    buttonArray: [{ state: 'disabled' }, { state: 'disabled' }],
  })
  await vi.advanceTimersByTimeAsync(2500)
  const next = await app.sees('TroubleshootConnectivity')
  expect(next.input.strings.body).toBe('no_connectivity_screen_wifi_failed')
  expect(next.input.buttonArray?.map(({ id }) => id)).toEqual(['UseWiFi', 'UseMobile', 'link'])

  app.phone.isConnected = undefined
  await vi.advanceTimersByTimeAsync(10_000)
  expect(app.shows(), 'while the phone can’t tell').toEqual(['TroubleshootConnectivity'])

  next.event('buttonAction', { actionId: 'UseWiFi' })
  app.phone.isConnected = true
  await vi.advanceTimersByTimeAsync(3000)
  await app.result
  app.phone.isConnected = false
  await vi.advanceTimersByTimeAsync(10_000)
  expect(app.shows()).toEqual([])
  expect(app.records.at(-1)?.type).toBe('connectivity_troubleshooting_connected_end')
  expect(app.told.at(-1)).toEqual(['connectivityTroubleshootingConnectedEnd', { connectivityStatus: [] }])
})

test.for([
  ['android', ['turnOffAirplane']],
  ['ios', []],
] as const)('airplane mode on %s', async ([os, buttons]) => {
  const app = goOffline({ os, settings: { connectivityAirplaneModeEnabled: true } })
  const page = await app.sees('TroubleshootConnectivity')
  expect(page.input.strings.title).toBe('no_connectivity_airplane_title')
  expect(page.input.buttonArray?.map(({ id }) => id)).toEqual(buttons)
  if (buttons.length > 0) {
    page.event('buttonAction', { actionId: 'turnOffAirplane' })
    await eventually(() =>
      expect(app.execute).toHaveBeenCalledWith('', 'suggestionsHandler', { url: SuggestionScreen.AirplaneModeScreen }),
    )
  }
})
