/*
 * Drives a simulated phone the way an app does: records go in through a line, and the tests read
 * the answers that come back. `connectedPhone` sets up a phone with a fresh state and mocked
 * surroundings. Its `send` starts a request and returns the context, `ask` waits until the request
 * ends, and `eventsOf` lists what one context has got so far. Requests that stay open are started
 * with `send` and spoken to with notify records, while the tests change the shared state directly
 * to see how the phone reacts.
 */
import { expect, test, vi } from 'vitest'
import {
  ConfigurationErrorCode,
  ConfigurationRequest,
  ConnectivityRequest,
  DeviceRequestControl,
  DeviceRequestControlCodes,
  DeviceRequestSettings,
  DeviceRequestSettingsCodes,
  DiagnosticsRequest,
  PermissionServiceRequest,
  type ServiceResponseRecord,
  type ServiceTable,
  serviceTables,
  TransferRequest,
} from '#native/services'
import { createPhone } from './phone.ts'
import type { PermissionDecision } from './phone-state.ts'
import { isOnline, shareState } from './phone-state.ts'
import { readyPhones } from './ready-phones.ts'

/**
 * `decision` is what the mocked customer answers each time. Contexts are counted per phone, so two
 * phones in one test can both have a `c1`; look a context up with the phone it came from.
 */
function connectedPhone(
  decision: PermissionDecision = 'granted',
  readyPhone: keyof typeof readyPhones = 'Healthy Android',
) {
  const state = shareState(readyPhones[readyPhone]())
  const askPermission = vi.fn(async () => decision)
  const answers: ServiceResponseRecord[] = []
  const phone = createPhone({
    state,
    askPermission,
    openAddress: vi.fn(),
    openScreen: vi.fn(),
    leadThrough: vi.fn(),
    testWithCustomer: vi.fn(),
  })
  const line = phone.connect(answer => answers.push(answer))
  let contexts = 0

  /** Sends a request and answers its context. */
  function send(service: string, command: number, data: object = {}) {
    // The phone does not start a request whose context is still running, so each request needs a
    // new one.
    contexts += 1
    const context = `c${contexts}`
    line.receive({ context, service, request: { command, data }, client: { id: 'app' } })
    return context
  }

  // Waits for the record with the role `done`. A failed request ends with that role too, under the
  // name `error`, so this resolves for failures as well. It rejects only if no such record comes
  // before `waitFor` gives up, by default after one second.
  async function ask(service: string, command: number, data?: object) {
    const context = send(service, command, data)
    return vi.waitFor(
      () => {
        const answer = answers.find(answer => answer.context === context && answer.role === 'done')
        if (!answer) throw new Error(`No answer from "${service}" to ${command}`)
        return answer
      },
      { interval: 2 },
    )
  }

  const eventsOf = (context: string) => answers.filter(answer => answer.context === context)
  return { state, askPermission, line, send, ask, eventsOf }
}

test('every request of every service is answered, if only with an error that says why', async () => {
  for (const level of ['log', 'info', 'warn', 'error', 'debug'] as const) vi.spyOn(console, level).mockReturnValue()
  const { ask, line } = connectedPhone()
  const tables: ServiceTable[] = Object.values(serviceTables)
  // Each parameter gets an empty array, whatever its type, because an error counts as an answer
  // here. `ask` sends before it first waits, so all requests are with the phone when this
  // statement ends.
  const asked = tables.flatMap(({ serviceName, requests }) =>
    Object.values(requests).map(({ code, takes }) =>
      ask(serviceName, code, Object.fromEntries(takes.map(({ name }) => [name, []]))),
    ),
  )
  // Tells the calls that still run to stop, as a listener would otherwise go on until its `ask`
  // timed out. It has to come after the sending and before the waiting.
  line.close()
  await Promise.all(asked)

  expect((await ask('power', 99)).data).toEqual({ message: 'Service "power" has no method to handle command "99"' })
  expect((await ask('toaster', 0)).data).toEqual({ message: 'The phone has no service "toaster"' })
})

test('a running request tells of every change until it is stopped, in either way', async () => {
  // `stop` comes either as the record's own name or wrapped in a notification named `notify`.
  // `receive` hands both on unchanged, so the call itself has to understand each.
  for (const notification of [{ name: 'stop' }, { name: 'notify', notification: { name: 'stop' } }]) {
    const { state, line, send, eventsOf } = connectedPhone()
    const context = send('connectivity', ConnectivityRequest.ListenToWifiState)
    state.change({ wifi: false })
    // Must bring no event, since this request listens to the Wi-Fi only.
    state.change({ batteryLevel: 10 })
    state.change({ wifi: true })
    line.receive({ context, service: 'connectivity', role: 'notify', ...notification })
    await vi.waitFor(() => expect(eventsOf(context).at(-1)?.name).toBe('done'))
    state.change({ wifi: false })

    expect(eventsOf(context)).toEqual([
      { context, role: 'event', name: 'wifiState', data: { enabled: false } },
      { context, role: 'event', name: 'wifiState', data: { enabled: true } },
      { context, role: 'done', name: 'done', data: undefined },
    ])
  }
})

test('the customer decides on permissions, and the phone remembers', async () => {
  const camera = 'android.permission.CAMERA'
  // The number is how often the customer is asked over two equal requests: a grant or a final
  // refusal is remembered, a plain refusal leads to the question again.
  const cases: [PermissionDecision, object, timesAsked: number][] = [
    ['granted', { granted: true, userAllNeverAgain: false }, 1],
    ['refused', { granted: false, userAllNeverAgain: false }, 2],
    ['refusedForGood', { granted: false, userAllNeverAgain: true }, 1],
  ]
  for (const [decision, outcome, timesAsked] of cases) {
    const { ask, askPermission } = connectedPhone(decision)
    const readMissing = async () => {
      // This setting comes back as JSON text in the first of `values`, so it is parsed before its
      // groups can be read.
      const values = [{ key: DeviceRequestSettingsCodes.getPermissionData }]
      const { data } = await ask('device', DeviceRequestSettings.Get, { values })
      return JSON.parse((data as { values: { value: string }[] }).values[0]?.value ?? '')
    }
    expect((await readMissing()).requiredRuntimePermissionsByGroup['android.permission-group.CAMERA']).toEqual([camera])

    for (const _ of [1, 2]) {
      const { data } = await ask('device', DeviceRequestControl.Execute, {
        code: DeviceRequestControlCodes.assertPermissions,
        params: [
          { key: 'permissionType', value: '0' },
          { key: 'requiredPermissions', value: [camera] },
        ],
      })
      expect(data).toMatchObject({ result: outcome })
    }
    expect(askPermission).toHaveBeenCalledTimes(timesAsked)
    const { requiredRuntimePermissionsByGroup: missing, neverAskAgainStatus } = await readMissing()
    // A grant removes the whole group rather than leaving an empty list. Both refusals keep it,
    // and only the final one marks the permission as never to be asked for again.
    expect('android.permission-group.CAMERA' in missing).toBe(decision !== 'granted')
    expect(neverAskAgainStatus).toEqual(decision === 'refusedForGood' ? { [camera]: true } : {})
  }
})

test('an iPhone keeps its settings and apps to itself, but for its brightness, unless it is on a cable', async () => {
  const { state, ask, askPermission } = connectedPhone('refused', 'iPhone')
  const settings = [
    DeviceRequestSettingsCodes.displayScreenBrightnessLevel,
    DeviceRequestSettingsCodes.powerSavingModeEnabled,
  ]
  // `Promise.all` keeps the order of the list, so the outcome reads: Wi-Fi, brightness, power
  // saving, screen. A refused Wi-Fi request fails as a whole, while the others finish and carry an
  // `errorCode`.
  const tryAll = async () => {
    const [wifi, changes, screen] = await Promise.all([
      ask('connectivity', ConnectivityRequest.SetWifiState, { toEnable: true }),
      ask('device', DeviceRequestSettings.Set, { values: settings.map(key => ({ key, value: 1 })) }),
      ask('device', DeviceRequestControl.Execute, { code: DeviceRequestControlCodes.suggestionsHandler, params: [] }),
    ])
    const { values } = changes.data as { values: { errorCode: number }[] }
    const { result } = screen.data as { result: { errorCode: number } }
    return [wifi.name, ...[...values, result].map(({ errorCode }) => errorCode)]
  }
  // Only the brightness gets through, with 0. Once `box` is set, all four succeed.
  expect(await tryAll()).toEqual(['error', 0, 2, 2])
  state.change({ box: 1 })
  expect(await tryAll()).toEqual(['done', 0, 0, 0])

  // The decision is `refused`, which made the Android above ask again; the iPhone asks once over
  // two requests.
  for (const _ of [1, 2])
    await ask('permission', PermissionServiceRequest.RequestPermissions, { permissionNames: ['Camera'] })
  expect(askPermission).toHaveBeenCalledOnce()
})

test('configuration comes from the package or what is laid over it, and a missing document is an error with its code', async () => {
  const { state, ask } = connectedPhone()
  const read = async (name: string) =>
    (await ask('configuration', ConfigurationRequest.GetStore, { configurationStoreName: name })).data
  expect(await read('flows/deviceCare')).toMatchObject({ store: { strings: expect.anything() } })
  // An entry replaces the packaged document whole, so `strings` is gone, and null makes the
  // document count as missing.
  state.change({ documents: { 'flows/deviceCare': { variants: [] }, theme: null } })
  expect(await read('flows/deviceCare')).toEqual({ store: { variants: [] } })
  for (const command of [ConfigurationRequest.GetStore, ConfigurationRequest.GetRemote]) {
    const answer = await ask('configuration', command, { configurationStoreName: 'theme' })
    expect(answer).toMatchObject({ name: 'error', data: { code: ConfigurationErrorCode.GetValueNotFound } })
  }
})

test('the page that runs tests and the one that wants them run hear each other', async () => {
  const { line, send, eventsOf } = connectedPhone()
  const tell = (context: string, name: string, notification: unknown) =>
    line.receive({ context, service: 'diagnostics', role: 'notify', name, notification })
  const handler = send('diagnostics', DiagnosticsRequest.RegisterDiagnosticsLibraryTestHandler)
  const run = send('diagnostics', DiagnosticsRequest.RunDiagnosticsLibraryTests, { tests: [{ name: 'QR' }], meta: {} })
  // What is told to the run reaches the handler, without its wrapper, and what is told to the
  // handler reaches the run. `testResults` ends the run with the list under `results`, while the
  // handler stays registered and gets no `done`.
  tell(run, 'testNotification', { name: 'testNotification', data: { id: 0, name: 'skip', data: '' } })
  tell(handler, 'testEvent', { id: 0, name: 'started' })
  tell(handler, 'testResults', [{ id: 0, name: 'QR', result: 3, metaData: {} }])

  await vi.waitFor(() => expect(eventsOf(run)).toHaveLength(2))
  expect(eventsOf(handler).map(({ name, data }) => [name, data])).toEqual([
    ['runTests', { tests: [{ name: 'QR' }], meta: {} }],
    ['testNotification', { id: 0, name: 'skip', data: '' }],
  ])
  expect(eventsOf(run).map(({ name, data }) => [name, data])).toEqual([
    ['testEvent', { id: 0, name: 'started' }],
    ['done', { results: [{ id: 0, name: 'QR', result: 3, metaData: {} }] }],
  ])
})

test('test runs wait for one another, and what an aborted one brings is its own', async () => {
  const { line, send, eventsOf } = connectedPhone()
  const tell = (context: string, name: string, notification?: unknown) =>
    line.receive({ context, service: 'diagnostics', role: 'notify', name, notification })
  const handler = send('diagnostics', DiagnosticsRequest.RegisterDiagnosticsLibraryTestHandler)
  // All three are sent before any is answered, so `one` is with the handler while `two` and
  // `three` wait.
  const [first, second, third] = ['one', 'two', 'three'].map(name =>
    send('diagnostics', DiagnosticsRequest.RunDiagnosticsLibraryTests, { tests: [{ name }], meta: {} }),
  ) as [string, string, string]
  const resultsOf = (context: string) => eventsOf(context).map(({ data }) => data)
  const result = (name: string, code: number) => ({ id: 0, name, result: code, metaData: {} })

  // The waiting `two` ends at once with result 2, and the handler hears nothing of it. For `one`,
  // which is running, the handler gets `abort` and still has to bring the results.
  tell(second, 'abort')
  tell(first, 'abort')
  await vi.waitFor(() => expect(resultsOf(second)).toEqual([{ results: [result('two', 2)] }]))
  expect(eventsOf(handler).map(({ name }) => name)).toEqual(['runTests', 'abort'])
  // These go to `one` although it was aborted, and only then does the handler get its third event,
  // the start of `three`. If they were taken for the next run, `three` would no longer be empty
  // below.
  tell(handler, 'testResults', [result('one', 2)])
  await vi.waitFor(() => expect(eventsOf(handler)).toHaveLength(3))
  expect(resultsOf(third)).toEqual([])
  tell(handler, 'testResults', [result('three', 0)])
  await vi.waitFor(() => expect(resultsOf(third)).toEqual([{ results: [result('three', 0)] }]))
  expect(resultsOf(first)).toEqual([{ results: [result('one', 2)] }])
})

test('airplane mode switches the radios off, and brings them back', () => {
  const { state } = connectedPhone()
  const radios = () => [state.current.wifi, state.current.bluetooth, isOnline(state.current)]
  state.change({ airplaneMode: true })
  expect(radios()).toEqual([false, false, false])
  // Wi-Fi can be switched on during airplane mode and takes the phone online again, while
  // Bluetooth stays off until the mode ends.
  state.change({ wifi: true })
  expect(radios()).toEqual([true, false, true])
  state.change({ airplaneMode: false })
  expect(radios()).toEqual([true, true, true])
  // The state passed in has Wi-Fi on, yet the phone starts offline: `shareState` has to apply
  // airplane mode to its first state too, not just to changes.
  expect(isOnline(shareState({ ...state.current, airplaneMode: true }).current)).toBe(false)
})

test('what the source of a transfer tells of itself waits for a listener', async () => {
  const { send, ask, eventsOf } = connectedPhone()
  const tell = (eventData: object) =>
    ask('transfer', TransferRequest.Control, {
      command: { name: 'sourceFlowEvent', data: { eventName: 'sourceInfo', eventData } },
    })
  const listen = () => send('transfer', TransferRequest.Control, { command: { name: 'setSourceFlowEventListener' } })
  await tell({ pairingContext: 'room' })
  // Both join after the first event and before the second, and each gets both: handing the kept
  // event to one listener does not use it up.
  const [first, second] = [listen(), listen()]
  await tell({ isHotspotSession: true })
  expect(eventsOf(first).map(({ data }) => data)).toEqual([{ pairingContext: 'room' }, { isHotspotSession: true }])
  expect(eventsOf(second)).toHaveLength(2)
  // The start of the transfer clears what was kept, so a listener that joins now finds nothing
  // waiting.
  await ask('transfer', TransferRequest.Control, { command: { name: 'transferStart' } })
  expect(eventsOf(listen())).toEqual([])
})

test('two phones find out that they reach each other, though one begins to listen late', async () => {
  const [source, target] = [connectedPhone(), connectedPhone()]
  const { data: linkDetails } = await target.ask('transfer', TransferRequest.GetLinkDetails)
  // Not awaited yet, because the source cannot finish before the target joins. The one second that
  // `ask` allows is already running, so the pause below has to stay well under it.
  const ours = source.ask('transfer', TransferRequest.TestConnection, { isTarget: false, linkDetails })
  await new Promise(resolve => setTimeout(resolve, 300))
  const theirs = await target.ask('transfer', TransferRequest.TestConnection, { isTarget: true })
  expect(theirs).toMatchObject({ name: 'done', data: expect.any(String) })
  expect((await ours).data).toBe(theirs.data)
})

test('content goes from one phone to another over their link, once its app may write there', async () => {
  const [source, target] = [connectedPhone(), connectedPhone()]
  // The server and the link stay open for the whole test, hence `send`. The link details come from
  // the phone with the server.
  const server = target.send('transfer', TransferRequest.OpenTransferLinkServer, { preferredConnectionTypes: [] })
  const { data: linkDetails } = await target.ask('transfer', TransferRequest.GetLinkDetails)
  const link = source.send('transfer', TransferRequest.LinkDevice, { linkDetails })
  const notify = (name: string, notification?: unknown) =>
    source.line.receive({ context: link, service: 'transfer', role: 'notify', name, notification })
  const items = [{ uuid: 'a', type: 0, details: {} }]
  notify('transfer', items)
  // Waits for `ready` and the first result. Without this, the permission could be granted before
  // the first items are handled, and they would not be turned down.
  await vi.waitFor(() => expect(source.eventsOf(link)).toHaveLength(2))
  target.state.change({ permissions: { 'android.permission.WRITE_CONTACTS': 'granted' } })
  notify('transfer', items)
  await vi.waitFor(() => expect(source.eventsOf(link)).toHaveLength(3))
  notify('ping', 'hello')
  await vi.waitFor(() => expect(source.eventsOf(link)).toHaveLength(4))

  expect(source.eventsOf(link).map(({ name, data }) => [name, data])).toEqual([
    ['ready', undefined],
    ['transferResult', { results: [{ uuid: 'a', transferStatus: 1 }], batchSize: 0 }],
    ['transferResult', { results: [{ uuid: 'a', transferStatus: 0 }], batchSize: 0 }],
    ['pong', 'hello'],
  ])
  // The server hears of the items in both cases, with the same number under `status` that the
  // sender gets as `transferStatus`. The ping leaves no event here.
  expect(target.eventsOf(server).map(({ name, data }) => [name, data])).toEqual([
    ['ready', undefined],
    ['itemsArrived', { results: [{ ...items[0], status: 1 }], batchSize: 0 }],
    ['itemsArrived', { results: [{ ...items[0], status: 0 }], batchSize: 0 }],
  ])
  source.line.close()
  target.line.close()
})
