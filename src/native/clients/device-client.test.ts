import { expect, it, vi } from 'vitest'
import { DeviceRequestInfoCodes } from '../services/device-codes.ts'
import { readyTransport } from '../transport.testing.ts'
import { DeviceClient } from './device-client.ts'

it('reads values by code, and fails when the phone refuses', async () => {
  const transport = readyTransport()
  const { info } = new DeviceClient(transport)
  const reading = info.get('', [{ key: DeviceRequestInfoCodes.batteryInfo }])
  expect(transport.last.request).toEqual({ command: 2, data: { values: [{ key: 8 }], deviceHandle: '' } })
  transport.answer({ values: [{ key: 8, value: '{}' }] })
  expect(await reading.promise()).toEqual([{ key: 8, value: '{}' }])

  for (const member of ['error', 'catch'] as const) {
    const refused = info.get(null, []).promise()
    transport.answer('no', member, member === 'catch' ? 'catch' : 'done')
    await expect(refused).rejects.toBe('no')
  }
})

it('hears the events of a control operation by their own names, and tells it what the caller says', async () => {
  const transport = readyTransport()
  const [progress, event, tap] = [vi.fn(), vi.fn(), vi.fn()]
  const call = new DeviceClient(transport).control.execute(undefined, 1, [{ key: 'testName', value: 'Camera' }])
  expect(transport.last.request).toEqual({
    command: 1,
    data: { code: 1, params: [{ key: 'testName', value: 'Camera' }] },
  })
  call.progress(progress).event(event).tap(tap)
  transport.answer({ name: 'progress', data: 40 }, 'event', 'event')
  transport.answer({ name: 'unheardOf', data: 1 }, 'event', 'event')
  expect(progress).toHaveBeenCalledWith(40)
  expect(event).not.toHaveBeenCalled()
  expect(tap).toHaveBeenCalledWith({ name: 'unheardOf', role: 'event', data: [1] })

  call.callNotify('answer')
  expect(transport.sent.at(-1)).toMatchObject({
    context: transport.last.context,
    name: 'notify',
    notification: 'answer',
  })
  transport.answer({ result: { value: 1 } })
  expect(await call.promise()).toEqual({ result: { value: 1 } })
})

it('answers an unknown control operation itself', async () => {
  const transport = readyTransport()
  const answer = { result: { type: 'executeCodeNotFoundResult', value: '', errorCode: 1 } }
  for (const code of [0, undefined]) {
    expect(await new DeviceClient(transport).control.execute('', code).promise()).toEqual(answer)
  }
  expect(transport.sent).toEqual([])
})
