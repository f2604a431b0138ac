/*
 * Checks how the records that journeys log become the sessions of a phone's history. Each test
 * starts a server of its own, writes records with log and reads the sessions back with read, and
 * the two share one account. The context of a record says which journeys it belongs to, and the
 * tests pin down which records open a session, which settle its state and which leave it alone.
 * The calls are awaited one by one, since the outcome depends on the order of the records.
 */
import { expect, onTestFinished, test } from 'vitest'
import { readyPhones } from '../../phone/ready-phones.ts'
import { cloud } from '../cloud.ts'
import { startServer } from '../server.testing.ts'

/** Logs what a phone's journeys write, and reads what the history makes of it. */
async function startHistory(device = { IMEI: '490154203237518' }) {
  const { origin, close } = await startServer(cloud)
  onTestFinished(close)
  // Goes into the header of both kinds of request, so that read asks for the same account that log
  // wrote to.
  const account = crypto.randomUUID()
  const post = async (path: string, body: object) => {
    const headers = { Authorization: `Bearer ${account}` }
    return fetch(`${origin}/cloud/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
  }
  // Counts on across all calls of log, so each record is a minute later than the one before and no
  // two share a time. Past 59, Date.UTC carries over into the next hour.
  let minute = 0
  return {
    // Sends its records in one request with the same context. The data of a record is nested under
    // its own type, so test_end arrives as event_info with a test_end inside.
    log: (context: object, ...records: [type: string, data: object][]) =>
      post('logRecords', {
        device,
        logs: records.map(([event_type, data]) => ({
          event_type,
          event_info: { [event_type]: data },
          event_time: new Date(Date.UTC(2026, 0, 1, 9, minute++)).toISOString(),
          context,
        })),
      }),
    async read(input: object = { deviceFilters: device }) {
      const query = `query ($input: GetTimelineSessionsInput!) { getTimelineSessions(input: $input) { status sessions {
        __typename sessionInfo { id state timezoneOffsetHours notifications { type } }
        ... on SessionTroubleshoot { testResults { testId categoryId finalResult } }
        ... on SessionDiagnostics { suggestions { id severity action { performed } } }
        ... on SessionHealthcheck { recommendations { id actionPerformed } }
        ... on SessionRepairReturn { troubleshoot { sessionInfo { state } testResults { finalResult } } }
        ... on SessionWipe { wipeInfo { wipeSucceeded } }
      } } }`
      const answer = await (await post('deviceTimeline', { query, variables: { input } })).json()
      // GraphQL can report errors in the body of an answer that otherwise looks fine, so they are
      // checked before the data is read.
      expect(answer.errors).toBeUndefined()
      return answer.data.getTimelineSessions.sessions
    },
  }
}

test('a journey is a session from its first record on, with what it found and how it ended', async () => {
  const { log, read } = await startHistory()
  // Both journeys run at once here, yet the plain read below returns only the troubleshooting. The
  // diagnostics inside it has to be asked for by type and id.
  const run = { Troubleshoot: 't1', Diagnostics: 'd1' }
  await log({ Troubleshoot: 't1' }, ['journey_start', { id: 'quick', utcOffset: 2 }])
  await log(
    run,
    ['test_start', { id: 'wifi', categoryId: 'network' }],
    ['test_end', { id: 'wifi', testResult: 'fail' }],
  )
  const sessionInfo = { id: 't1', state: 'InProgress', timezoneOffsetHours: 2, notifications: [] }
  const testResults = [{ testId: 'wifi', categoryId: 'network', finalResult: 'Fail' }]
  const session = { __typename: 'SessionTroubleshoot', sessionInfo, testResults }
  expect(await read()).toEqual([session])

  // The summary belongs to the diagnostics and makes that a success, while the journey around it
  // is cancelled by its own end.
  await log(run, ['diagnostics_summary', {}])
  await log({ Troubleshoot: 't1' }, ['journey_end', { reason: 'Quit' }])
  expect(await read()).toEqual([{ ...session, sessionInfo: { ...sessionInfo, state: 'Cancel' } }])
  const selector = { sessionFilters: { sessionTypesIdsVariants: [{ type: 'Diagnostics', id: 'd1' }] } }
  expect(await read(selector)).toMatchObject([{ sessionInfo: { id: 'd1', state: 'Success' } }])
})

test('advice is done when something came of it, not when it was looked at, and the latest run counts', async () => {
  const { log, read } = await startHistory()
  // The cast keeps the pair a tuple. Without it, TypeScript would infer an array of mixed items,
  // which log does not accept.
  const advise = (suggestionId: string, severity: string) =>
    ['triggered_suggestion_info', { suggestionId, severity }] as [string, object]
  const end = (id: string, outcome: string) =>
    ['category_suggestion_action_end', { suggestion: { id, outcome } }] as [string, object]
  await log(
    { Diagnostics: 'd1' },
    ...['apn', 'storage', 'lock', 'sim'].map(id => advise(id, 'Major')),
    ['category_suggestion_action', { suggestion: { id: 'storage' } }],
    end('storage', 'opened'),
    end('apn', 'done'),
    end('lock', 'opened'),
    ['suggestion_feedback', { id: 'lock', actionId: 'yes' }],
    end('sim', 'done'),
    ['suggestion_feedback', { id: 'sim', actionId: 'no' }],
    advise('storage', 'Critical'),
  )
  const done = [{ performed: 'Performed' }]
  // An outcome of done counts, and so does a yes after a mere opened, but a no undoes a done.
  // Storage was advised again as Critical, so it takes the new severity and loses its action, yet
  // keeps its second place.
  expect((await read())[0].suggestions).toEqual([
    { id: 'apn', severity: 'Major', action: done },
    { id: 'storage', severity: 'Critical', action: [] },
    { id: 'lock', severity: 'Major', action: done },
    { id: 'sim', severity: 'Major', action: [] },
  ])

  // Actions carry the id of their recommendation behind action_, so action_hotspot belongs to
  // hotspot. An end with the outcome nothing does not count as performed.
  await log(
    { Healthcheck: 'h1' },
    ['healthcheck_recommendations', { recommendations: [{ id: 'restart' }, { id: 'hotspot' }] }],
    ['healthcheck_action', { actionId: 'action_restart' }],
    ['healthcheck_action_end', { actionId: 'action_restart', outcome: 'nothing' }],
    ['healthcheck_action_end', { actionId: 'action_hotspot', outcome: 'done' }],
  )
  expect((await read())[0].recommendations).toEqual([
    { id: 'restart', actionPerformed: false },
    { id: 'hotspot', actionPerformed: true },
  ])
})

/**
 * A record of a call to a service, with what it answered. It is read-only because of as const, so
 * callers spread it into a fresh array.
 */
const answered = (method: string, output: object) => ['web_service', { method, output }] as const
/**
 * Without a price the list of offers is empty, which stands for a device that is worth nothing.
 */
const worth = (price?: number) => ({ finalOffer: { pricesByRedemptionType: price ? [{ price }] : [] } })

// Each row has a journey, the one record that it got to, and the state expected once the customer
// is gone. The same wipe record makes a Wipe a success but leaves a Tradein cancelled.
test.each([
  ['Diagnostics', ['test_end', { id: 'wifi', testResult: 'pass' }], 'Cancel'],
  ['Diagnostics', ['category_summary', {}], 'Success'],
  ['Healthcheck', ['healthcheck_end', {}], 'Success'],
  ['Wipe', ['device_activity_wipe_end', { success: true }], 'Success'],
  ['Wipe', ['device_activity_wipe_start', {}], 'Incomplete'],
  ['Transfer', ['summary_end', { status: 'Completed' }], 'Success'],
  ['Transfer', ['summary_end', { status: 'PartiallyTransferred' }], 'Incomplete'],
  ['Transfer', ['summary_end', { status: 'Quit' }], 'Cancel'],
  ['Tradein', answered('deviceFinalOffer', worth(120)), 'Success'],
  ['Tradein', answered('deviceFinalOffer', worth()), 'Cancel'],
  ['RepairReturn', answered('createRepairRequest', { status: 'OK' }), 'Success'],
  ['RepairReturn', answered('createRepairRequest', { status: 'SERVER_ERROR' }), 'Cancel'],
  // The results of its parts are not its own.
  ['RepairReturn', ['healthcheck_end', {}], 'Cancel'],
  ['Tradein', ['device_activity_wipe_end', { success: true }], 'Cancel'],
] as const)('a %s that has come to %o when its customer leaves is a %s', async (type, record, state) => {
  const { log, read } = await startHistory()
  await log({ [type]: '1' }, ['journey_start', {}], [...record])
  // An app launch with no journey in its context is what ends the open one here; no journey_end is
  // logged.
  await log({}, ['app_launch', {}])
  expect(await read()).toMatchObject([{ sessionInfo: { state } }])
})

test('a journey in a store goes on while the clerk begins another on another phone, not on the same', async () => {
  const { log, read } = await startHistory()
  await log({ Wipe: 'w1', IMEI: '1' }, ['journey_start', {}])
  await log({ Wipe: 'w2', IMEI: '2' }, ['journey_start', {}])
  // The third journey begins on phone 2 and so cancels w2, while w1 on phone 1 stays open.
  await log({ Flash: 'f1', IMEI: '2' }, ['journey_start', {}])
  const states = (await read()).map(
    ({ sessionInfo: { id, state } }: { sessionInfo: object & Record<string, string> }) => [id, state],
  )
  expect(Object.fromEntries(states)).toEqual({ w1: 'InProgress', w2: 'Cancel', f1: 'InProgress' })
})

test("what a store's computer did is told of the phone it was done with, and not of one that came to the cable since", async () => {
  const { log, read } = await startHistory({ IMEI: '' })
  const journeySessionGuid = 'j1'
  await log({ Wipe: 'w1', journeySessionGuid, Serial: 'ANN' }, ['journey_start', {}])
  // This record has no serial number. It still reaches ANN, whose number came with the first
  // record of the same wipe.
  await log({ Wipe: 'w1', journeySessionGuid }, ['device_activity_wipe_end', { success: true }])
  await log({ journeySessionGuid, Serial: 'BEN' }, ['retail_dockyra_device_connected', {}])
  expect(await read({ deviceFilters: { Serial: 'ANN' } })).toMatchObject([{ wipeInfo: { wipeSucceeded: true } }])
  expect(await read({ deviceFilters: { Serial: 'BEN' } })).toEqual([])

  await log({ Flash: 'f1', journeySessionGuid: 'j2', Serial: 'CAT' }, ['journey_end', { reason: 'Error' }])
  // Shares its guid with f1 but names no phone. CAT must still show one session only, the failed
  // one, as toMatchObject also compares the length of arrays.
  await log({ Flash: 'f2', journeySessionGuid: 'j2' }, ['journey_end', { reason: 'Completed' }])
  expect(await read({ deviceFilters: { Serial: 'CAT' } })).toMatchObject([{ sessionInfo: { state: 'Fail' } }])
})

test('a repair that was seen through is done, however its customer left it, and goes on when an order in it is over', async () => {
  const { log, read } = await startHistory()
  const repair = { RepairReturn: 'r1', repairReturnSessionGuid: 'r1' }
  await log(repair, ['journey_start', { id: 'repair' }])
  // The id names the part that is over, here the order. Without regard to it, this Quit would end
  // the whole repair.
  const orderEnd = { reason: 'Quit', id: 'submitDeviceSessionGuid' }
  await log({ ...repair, submitDeviceSessionGuid: 's1' }, ['journey_end', orderEnd])
  expect(await read()).toMatchObject([{ sessionInfo: { state: 'InProgress' } }])
  await log(repair, ['journey_summary', { status: 'done' }], ['journey_end', { reason: 'Quit' }])
  expect(await read()).toMatchObject([{ sessionInfo: { state: 'Success' } }])

  const ordered = answered('createRepairRequest', { status: 'OK' })
  // The accepted request settles the repair, so the Error that follows can't turn it into a
  // failure. Sessions come newest first, hence the index 0 for r2.
  await log({ RepairReturn: 'r2' }, ['journey_start', {}], [...ordered], ['journey_end', { reason: 'Error' }])
  expect((await read())[0]).toMatchObject({ sessionInfo: { id: 'r2', state: 'Success' } })
})

test('what is logged for a session of before joins that', async () => {
  // This phone comes with a history, so read finds sessions before anything is logged.
  const { imei } = readyPhones['Healthy Android']()
  const device = { IMEI: imei }
  const { log, read } = await startHistory(device)
  const before = await read()
  const [{ sessionInfo }] = before
  const refused = answered('logisticsNotification', { status: 'PROVIDER_ERROR' })
  const mailed = answered('sendEmail', { status: 'OK' })
  // Cuts the word Session off the type name to get the key for the context: SessionWipe becomes
  // Wipe. The refused notification must add nothing, while the mail that went out adds EMAIL.
  await log({ [before[0].__typename.slice('Session'.length)]: sessionInfo.id }, [...refused], [...mailed])
  const notifications = [...(sessionInfo.notifications ?? []), { type: 'EMAIL' }]
  expect(await read()).toMatchObject([{ sessionInfo: { ...sessionInfo, notifications } }, ...before.slice(1)])
})

test('what a repair began is a part of it, and a phone that could not be erased is a failure', async () => {
  const { log, read } = await startHistory()
  await log({ RepairReturn: 'r1' }, ['journey_start', { id: 'repair' }])
  // With both journeys in the context, the test run goes into the repair and does not become a
  // session beside it. Its end below leaves the repair in progress.
  await log({ RepairReturn: 'r1', Troubleshoot: 't1' }, ['test_end', { id: 'wifi', testResult: 'pass' }])
  await log({ RepairReturn: 'r1', Troubleshoot: 't1' }, ['journey_end', { reason: 'Completed' }])
  const troubleshoot = { sessionInfo: { state: 'Success' }, testResults: [{ finalResult: 'Pass' }] }
  expect(await read()).toMatchObject([{ sessionInfo: { id: 'r1', state: 'InProgress' }, troubleshoot }])

  await log(
    { Wipe: 'w1' },
    ['journey_start', {}],
    ['device_activity_wipe_end', { success: false }],
    ['journey_end', { reason: 'Completed' }],
  )
  // The failed wipe outweighs the Completed that follows it. Beginning it on the same phone also
  // cancelled the repair that was still open.
  expect(await read()).toMatchObject([
    { sessionInfo: { id: 'w1', state: 'Fail' }, wipeInfo: { wipeSucceeded: false } },
    { sessionInfo: { id: 'r1', state: 'Cancel' } },
  ])

  // This Completed is logged with an eligibility check beside the wipe and must not settle w2. The
  // Canceled that comes with the wipe alone does.
  await log({ Wipe: 'w2', Eligibility: 'e2' }, ['journey_start', {}], ['journey_end', { reason: 'Completed' }])
  await log({ Wipe: 'w2' }, ['journey_end', { reason: 'Canceled' }])
  expect((await read())[0]).toMatchObject({ sessionInfo: { id: 'w2', state: 'Cancel' } })
})
