import { expect, test, vi } from 'vitest'
import { deferred, RemoteConnectionMethod as Method } from '#shared'
import { testPage } from '../../flow-registry.ts'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { answer, fakeApis, fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { fakeRelay } from '../relay/relay.testing.ts'
import { connectFromDevice } from './connect-from-device-flow.ts'

/** One for all tests: the line that it belongs to outlasts the journeys. */
const relay = fakeRelay()

const document = {
  strings: {},
  connectionSelection: { connectionMethods: [{ type: Method.ShowCode }, { type: Method.EnterCode }] },
  connectionMethods: {
    showCode: { timeoutDuration: 1, resetCodeCaption: "New in ${time === 1 ? 'a second' : time + ' seconds'}$" },
    enterCode: { validationErrorCaption: 'wrong', manyAttemptsErrorCaption: 'wrong again' },
  },
  viewDisconnectionPrompt: { title: 'Sure?', options: [{ id: 'yes' }, { id: 'no' }] },
}

async function openHelp(differences = {}) {
  const documents = { 'flows/mobile-dockyra/connectFromDevice': { connectStatus: {}, ...document, ...differences } }
  fakePhone({ documents: { ...documents, relay: {} } })
  fakeApis({ relay: relay as never, net: { isConnected: () => answer(relay.isReached) } })
  vi.stubGlobal('location', { origin: 'https://app.example' })
  return runFlow(connectFromDevice, await journeyInput({ device: testDevice({ OS: 'Android' }) }))
}

const openRooms = () => [...relay.open.keys()]

test('one code at a time lets one expert in, until the customer or the expert ends it', async () => {
  const offerTests = vi.spyOn(testPage, 'offer')
  const help = await openHelp()
  ;(await help.sees('ConnectionMethods')).event('connectionMethodSelected', Method.ShowCode)
  const page = await help.sees('ConnectFromDevice')
  await vi.waitFor(() => expect(page.input.data?.code).toBe('100000001'))
  await vi.waitFor(() => expect(String(page.input.data?.codeResetCaption)).toBe('New in a second'))
  await vi.waitFor(() => expect(page.input.data?.code).toBe('100000002'), 3000)
  expect(openRooms()).toEqual(['100000002'])

  relay.greet('100000001')
  relay.greet('555555555')
  relay.greet('100000002')
  await vi.waitFor(() => expect(page.input.connectionState).toBe('connected'))
  expect(offerTests).toHaveBeenCalled()
  page.event('disconnect')
  ;(await help.sees('Prompt')).done({ optionSelected: 'no' })
  help.notify('back')
  expect(openRooms()).toEqual(['100000002'])
  ;(await help.sees('Prompt')).done({ optionSelected: 'yes' })
  const methods = await help.sees('ConnectionMethods')
  expect(methods.input.connectionState).toBe('pending')
  expect(openRooms()).toEqual([])

  methods.event('connectionMethodSelected', Method.ShowCode)
  const again = await help.sees('ConnectFromDevice')
  await vi.waitFor(() => expect(again.input.data?.code).toBeTruthy())
  relay.greet(openRooms()[0] ?? '')
  await vi.waitFor(() => expect(again.input.connectionState).toBe('connected'))
  // The customer goes elsewhere in the app and comes back.
  help.cancel()
  const later = await openHelp()
  const laterPage = await later.sees('ConnectFromDevice')
  expect(laterPage.input.connectionState).toBe('connected')
  laterPage.event('disconnect')
  await later.sees('Prompt')
  relay.open.get(openRooms()[0] ?? '')?.callDisconnected()
  expect((await later.sees('ConnectionMethods')).input.connectionState).toBe('connectionError')
  expect(later.shows()).toEqual(['ConnectionMethods'])
  later.notify('back')
  expect(await later.result).toEqual({})
})

test('a wrong code can be corrected, and leaving closes every room', async () => {
  const help = await openHelp()
  ;(await help.sees('ConnectionMethods')).event('connectionMethodSelected', Method.EnterCode)
  const page = await help.sees('ConnectFromDevice')
  for (const errorCaption of ['wrong', 'wrong', 'wrong', 'wrong again']) {
    page.event('enterCode', '123456789')
    await vi.waitFor(() => expect(page.input.data?.input?.disabled).toBe(true))
    await vi.waitFor(() => expect(page.input.data).toMatchObject({ errorCaption, input: { disabled: false } }))
  }
  relay.known.add('222222222')
  page.event('enterCode', '222222222')
  await vi.waitFor(() => expect(openRooms()).toEqual(['222222222']))
  help.notify('back')
  await help.sees('ConnectionMethods')
  expect(openRooms()).toEqual([])
  help.cancel()
})

test('without a connection the page says so, and shows a code as soon as there is one', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  relay.isReached = false
  const help = await openHelp()
  ;(await help.sees('ConnectionMethods')).event('connectionMethodSelected', Method.ShowCode)
  const page = await help.sees('ConnectFromDevice')
  await vi.waitFor(() => expect(page.input.connectionState).toBe('noInternet'))
  relay.isReached = true
  await vi.advanceTimersByTimeAsync(3000)
  await vi.waitFor(() => expect(page.input.data?.code).toBeTruthy())
  relay.isReached = false
  await vi.waitFor(() => expect(page.input.connectionState).toBe('noInternet'), 3000)
  relay.isReached = true
  help.cancel()
  await vi.waitFor(() => expect(openRooms()).toEqual([]))
})

test('the page follows one session of the expert after another', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const follow = vi.fn()
  registerFlow('devicetimeline', async ({ cancel }) => {
    follow()
    // As the history does when the session is over.
    cancel()
    return {}
  })
  const help = await openHelp({ connectStatus: { showTimeline: true } })
  ;(await help.sees('ConnectionMethods')).event('connectionMethodSelected', Method.ShowCode)
  await vi.waitFor(() => expect(openRooms()).toHaveLength(1))
  relay.greet(openRooms()[0] ?? '')
  await vi.waitFor(() => expect(follow).toHaveBeenCalled())
  await vi.advanceTimersByTimeAsync(3000)
  expect(follow).toHaveBeenCalledTimes(2)
  relay.open.get(openRooms()[0] ?? '')?.callDisconnected()
  await help.sees('ConnectionMethods')
  help.cancel()
})

test('the code does not come back over the page of an expert who came while the connection was looked at', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const help = await openHelp({ connectionMethods: { showCode: { timeoutDuration: 30 } } })
  const look = deferred<boolean>()
  const isConnected = vi.fn(() => answer(look.promise))
  fakeApis({ net: { isConnected } })
  ;(await help.sees('ConnectionMethods')).event('connectionMethodSelected', Method.ShowCode)
  const page = await help.sees('ConnectFromDevice')
  await vi.waitFor(() => expect(isConnected).toHaveBeenCalled())
  await vi.advanceTimersByTimeAsync(1000)
  relay.greet(openRooms()[0] ?? '')
  await vi.waitFor(() => expect(page.input.connectionState).toBe('connected'))
  look.resolve(true)
  await vi.advanceTimersByTimeAsync(100)
  expect(page.input.connectionState).toBe('connected')
  relay.open.get(openRooms()[0] ?? '')?.callDisconnected()
  help.cancel()
})
