import { expect, test } from 'vitest'
import { LogSeverity } from '#shared'
import { createServiceClient } from '../service-client-registry.ts'
import { readyTransport } from '../transport.testing.ts'
import { LoggingClient } from './logging-client.ts'

function connected() {
  const transport = readyTransport()
  return { client: createServiceClient('logging', transport), transport }
}

test('a record is stamped before it goes to the service', () => {
  const { client, transport } = connected()
  client.log(LogSeverity.warning, 'journey_start', { a: 1 })
  client.writeEvents([{ event_info: {}, event_time: 'noon', event_id: 'mine', more: 1 }])
  const stamps = {
    event_id: expect.stringMatching(/^[\da-f-]{36}$/),
    package_version: { raw: '3.251.2', normalized: '00000003.00000251.00000002' },
  }
  const time = expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/)
  expect(transport.sent.map(record => 'request' in record && record.request)).toEqual([
    {
      command: 0,
      data: {
        logs: [
          {
            context: {},
            event_type: 'journey_start',
            event_info: { journey_start: { a: 1 } },
            event_severity: 'warn',
            event_time: time,
            ...stamps,
          },
        ],
      },
    },
    {
      command: 0,
      data: { logs: [{ event_info: {}, event_time: 'noon', event_severity: 'debug', more: 1, ...stamps }] },
    },
  ])
})

test('one record that can’t be logged keeps the whole list back and says why', async () => {
  const good = { event_info: {} }
  const refused: [record: unknown, message: string][] = [
    [null, 'event is in an invalid format'],
    [[good], 'event is in an invalid format'],
    [{}, 'event_info field is missing in log'],
    [{ event_info: 0 }, 'event_info field is missing in log'],
    [{ event_info: 'text' }, 'event_info field is not an object'],
    [
      { ...good, event_severity: 'warning' },
      'event_severity field is an invalid severity. Got severity=warning while only supporting critical,error,warn,info,debug',
    ],
  ]
  for (const [record, message] of refused) {
    const { client, transport } = connected()
    await expect(client.writeEvents([good, record, good]).promise()).rejects.toMatchObject({ message, code: 71200 })
    expect(transport.sent).toEqual([])
  }
})

test('versions sort as texts', () => {
  expect(LoggingClient.normalizePackageVersion('12.3.45678-beta.1', 4)).toBe('0012.0003.45678')
})
