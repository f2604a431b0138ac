/*
 * Runs a simulated phone against a started cloud server. It writes log events while offline,
 * switches Wi-Fi on and checks that they arrive in order and only under the right token and IMEI.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { LoggingRequest } from '#native/services'
import { recordsOf } from '../../server/cloud/log-records.ts'
import { cloud } from '../../server/cloud.ts'
import { startServer } from '../../server/server.testing.ts'
import { createPhone } from '../phone.ts'
import { shareState } from '../phone-state.ts'
import { readyPhones } from '../ready-phones.ts'

test('what the app logs reaches the cloud once the phone is online, and is found by the phone', async () => {
  const { origin, close } = await startServer(cloud)
  onTestFinished(close)
  // The logging service takes the cloud's origin from the global location, so this points it at
  // the test server.
  vi.stubGlobal('location', { origin })
  onTestFinished(() => void vi.unstubAllGlobals())
  // Both ways to the network are off, so that the first events have to wait.
  const state = shareState({ ...readyPhones['Healthy Android'](), token: 'ours', wifi: false, mobileData: false })
  const send = vi.fn()
  const line = createPhone({
    state,
    askPermission: vi.fn(),
    openAddress: vi.fn(),
    openScreen: vi.fn(),
    leadThrough: vi.fn(),
    testWithCustomer: vi.fn(),
  }).connect(send)
  const write = (event_id: string) =>
    line.receive({
      context: event_id,
      service: 'logging',
      request: { command: LoggingRequest.WriteEvents, data: { logs: [{ event_id }] } },
    })
  const found = () => recordsOf('ours', { IMEI: state.current.imei }).map(({ event_id }) => event_id)

  for (const id of ['first', 'second']) write(id)
  // Waits for both writes to be answered, so that the empty result below shows events held back
  // and not writes still under way.
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  expect(found()).toEqual([])
  state.change({ wifi: true })
  await vi.waitFor(() => expect(found()).toEqual(['first', 'second']))
  write('third')
  // The exact list also shows that the first two events are not sent again with the third.
  await vi.waitFor(() => expect(found()).toEqual(['first', 'second', 'third']))
  expect(recordsOf('ours', { IMEI: 'another' })).toEqual([])
  expect(recordsOf('theirs')).toEqual([])
})
