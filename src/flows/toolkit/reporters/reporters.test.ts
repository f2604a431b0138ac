import { expect, test, vi } from 'vitest'
import { JourneyExitCode, JourneyStatus, SessionType } from '#shared'
import type { ShellEvents } from '../../journey.ts'
import { runFlow, testLogger } from '../stage.testing.ts'
import { defineReporter, getUtcOffsetHours, JourneyReporter } from './journey-reporter.ts'
import { createJourneyStatusReporter } from './journey-status.ts'
import { record } from './record-writers.ts'
import { createSharedFlowsReporter } from './shared-flows-reporter.ts'

const guid = expect.stringMatching(/^[0-9a-f-]{36}$/)

test("a journey's records carry its identifier until it is destroyed", () => {
  const { logger, records } = testLogger({ session: 1 })
  const createReporter = defineReporter('deviceCareSessionGuid', {
    tileSelected: record('tile_selected', (tile: string) => ({ tile })),
  })
  const reporter = createReporter(logger)
  const first = reporter.getContext()
  reporter.logJourneyStart('deviceCare')
  reporter.tileSelected('issue')
  reporter.refreshContext()
  expect(reporter.getContext()).not.toBe(first)
  reporter.logJourneyEnd(JourneyExitCode.Done)
  reporter.destroy()
  reporter.logChannel('OnDevice')

  expect(records).toEqual([
    {
      type: 'journey_start',
      data: { id: 'deviceCare', utcOffset: expect.any(Number) },
      context: { session: 1, deviceCareSessionGuid: first },
    },
    { type: 'tile_selected', data: { tile: 'issue' }, context: { session: 1, deviceCareSessionGuid: first } },
    { type: 'journey_end', data: { reason: 'Completed' }, context: { session: 1, deviceCareSessionGuid: guid } },
    { type: 'channel_info', data: { channel: ['OnDevice'] }, context: { session: 1 } },
  ])
})

test('a session that has several names carries one identifier under all of them', () => {
  const { logger } = testLogger()
  const reporter = defineReporter(['wipeSessionGuid', SessionType.Wipe], {})(logger)
  const first = logger.getAllContext()
  reporter.refreshContext()
  const { wipeSessionGuid, Wipe } = logger.getAllContext()
  expect([Wipe, reporter.getContext()]).toEqual([wipeSessionGuid, wipeSessionGuid])
  expect(first).toEqual({ wipeSessionGuid: guid, Wipe: first.wipeSessionGuid })
  expect(Wipe).not.toBe(first.Wipe)
  reporter.destroy()
  expect(logger.getAllContext()).toEqual({})
})

test('an IMEI is on every record after the one that tells it', () => {
  const { logger, records } = testLogger()
  const reporter = new JourneyReporter(undefined, logger)
  expect(reporter.getContext()).toBeUndefined()
  reporter.logDeviceInfo({ imei: '' })
  reporter.logDeviceInfo({ imei: '1' })
  reporter.redirectEnd('open', 'Open')
  expect(records.map(({ context }) => context)).toEqual([{}, { IMEI: '1' }, { IMEI: '1' }])
  expect(records[2]?.data).toMatchObject({ cardReportingName: 'Missing card reporting name' })
})

test('a missing context value becomes an identifier; only a journey takes an empty one for missing', () => {
  const { logger } = testLogger()
  new JourneyReporter(undefined, logger).addContext('journey', '')
  const shared = createSharedFlowsReporter(logger)
  shared.createContext('shared', '')
  shared.createContext('new')
  expect(logger.getAllContext()).toEqual({ journey: guid, shared: '', new: guid })
})

test('time zones west of UTC have a negative offset', () => {
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValueOnce(180).mockReturnValueOnce(-330)
  expect([getUtcOffsetHours(), getUtcOffsetHours()]).toEqual([-3, 5.5])
})

test('the last journey of a chain ends with its own status, any other asks the customer to go on', async () => {
  const status = async (lastFlow: boolean) => {
    const flow = runFlow<unknown, void, ShellEvents, object>(async ({ event }) => {
      const reporter = createJourneyStatusReporter({ event, lastFlow, initStatus: JourneyStatus.InProgress })
      reporter.lastJourneyStatus(JourneyStatus.Done, 'all well')
    })
    await flow.result
    return flow.events
  }
  const began = ['status', { type: 'journey', status: 'inProgress' }]
  expect(await status(true)).toEqual([began, ['status', { type: 'journey', status: 'done', reason: 'all well' }]])
  expect(await status(false)).toEqual([began, ['status', { type: 'journey', status: 'actionRequired' }]])
})
