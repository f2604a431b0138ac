import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { apiRoot } from '#device'
import { startCloud } from '../cloud.testing.ts'
import './device-timeline-api.ts'

const session = (id: string, state: string, kind = 'Troubleshoot', members: object = { testResults: [] }) => ({
  __typename: `Session${kind}`,
  sessionInfo: { id, state },
  customerInfo: null,
  deviceInfo: null,
  ...members,
})

beforeEach(() => {
  apiRoot.api.deviceTimeline.configuration = null
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
})
afterEach(() => void vi.useRealTimers())

/** Lets the time pass in which nothing but the follower's own waits happens. */
async function pass(milliseconds: number, until: () => void) {
  await vi.advanceTimersByTimeAsync(milliseconds)
  await vi.waitFor(until)
}

/** Asks as callers do, and keeps what comes. */
function follow(realtime?: boolean) {
  const heard: string[] = []
  const ids = (sessions: { sessionInfo?: { id?: string | null | undefined } | null | undefined }[]) =>
    sessions.map(({ sessionInfo }) => sessionInfo?.id).join()
  const query = apiRoot.api.deviceTimeline
    .query({ input: { deviceFilters: { IMEI: '1' } } }, realtime)
    .readFailed(() => heard.push('failed'))
    .timeline(sessions => heard.push(`timeline ${ids(sessions)}`))
    .update(({ sessionInfo }) => heard.push(`update ${sessionInfo?.id} ${sessionInfo?.state}`))
    .done(() => heard.push('done'))
  return { query, heard }
}

test('a history is what has something to show, and tells when it could not be read', async () => {
  let sessions: object[] | undefined = [
    session('full', 'Success'),
    session('bare', 'Success', 'Mobile', {}),
    session('wiped', 'Success', 'Wipe', {}),
  ]
  await startCloud(() => ({ getTimelineSessions: sessions && { status: 'OK', sessions } }))
  const first = follow()
  await vi.waitFor(() => expect(first.heard).toEqual(['timeline full,wiped']))
  sessions = undefined
  const second = follow()
  await vi.waitFor(() => expect(second.heard).toEqual(['failed', 'timeline ']))
  expect(await apiRoot.api.deviceTimeline.getMinimalWipeSessions({ input: {} })).toBeNull()
})

test('in real time it waits for a session to begin, and follows each that has until it is over', async () => {
  let sessions = [session('old', 'Success'), { ...session('', 'InProgress') }]
  const { cloudRequests } = await startCloud(({ variables }) => {
    const { sessionFilters } = variables.input as { sessionFilters?: { sessionTypesIdsVariants: { id: string }[] } }
    const [wanted] = sessionFilters?.sessionTypesIdsVariants ?? []
    return {
      getTimelineSessions: {
        sessions: wanted ? sessions.filter(({ sessionInfo }) => sessionInfo.id === wanted.id) : sessions,
      },
    }
  })
  const { query, heard } = follow(true)
  await vi.waitFor(() => expect(heard).toEqual(['timeline old,']))
  sessions = [session('a', 'InProgress'), session('b', 'InProgress')]
  await pass(3000, () => expect(heard).toHaveLength(2))
  await pass(1000, () => expect(heard.slice(2).sort()).toEqual(['update a InProgress', 'update b InProgress']))
  sessions = [session('a', 'Success'), session('b', 'InProgress')]
  await pass(1000, () => expect(heard).toContain('done'))
  expect(heard.slice(4)).toContain('update a Success')

  await vi.waitFor(() => expect(heard).toContain('update b InProgress'))
  query.callStopUpdating()
  query.destroy()
  const asked = cloudRequests.length
  await vi.advanceTimersByTimeAsync(5000)
  expect(cloudRequests).toHaveLength(asked)
})

test('a query that is stopped before it began says nothing', async () => {
  await startCloud(() => ({ getTimelineSessions: { sessions: [] } }))
  const { query, heard } = follow(true)
  query.callStopUpdating()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(heard).toEqual([])
})
