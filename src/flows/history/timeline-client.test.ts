import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createTimelineQueryEmitter } from '#cloud'
import type { TimelineSession } from '#contracts/history'
import { SessionType } from '#shared'
import { answer, fakeApis, runFlow } from '../toolkit/stage.testing.ts'
import { createTimelineClient } from './timeline-client.ts'
import type { TimelineQueryInput } from './timeline-query.ts'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }))
afterEach(() => void vi.useRealTimers())

const session = (firstTime: string): TimelineSession => ({ sessionInfo: { id: firstTime, firstTime } })

async function openClient(find: (query: object) => TimelineSession[]) {
  const queries: object[] = []
  fakeApis({
    configuration: { fetchStore: () => answer(undefined) },
    deviceTimeline: {
      query({ input }) {
        queries.push(structuredClone(input))
        return createTimelineQueryEmitter().callTimeline(find(input))
      },
    },
  })
  const flow = runFlow(async ({ tx, strings }) => ({ client: await createTimelineClient(undefined, tx, strings) }))
  const { client } = (await flow.result) ?? {}
  if (!client) throw new Error('There is no client')
  return { client, queries }
}

test('a walk through the history goes back in time until there is nothing older', async () => {
  const all = ['4', '3', '2', '1'].map(session)
  const { client, queries } = await openClient(query => {
    const { timeFilters } = query as { timeFilters?: { latest?: string } }
    return all.filter(({ sessionInfo }) => (sessionInfo?.firstTime ?? '') <= (timeFilters?.latest ?? '9')).slice(0, 2)
  })
  const found: unknown[] = []
  const walk = client.getTimelineEmitter({ device: { IMEI: '1' } })
  walk.timeline(sessions => found.push(sessions.map(({ sessionInfo }) => sessionInfo?.id)))
  const over = vi.fn()
  walk.done(over)
  await vi.advanceTimersByTimeAsync(100)
  expect(found).toEqual([['4', '3'], ['2'], ['1']])
  expect(over).toHaveBeenCalledOnce()
  expect(queries[1]).toEqual({ deviceFilters: { IMEI: '1' }, timeFilters: { latest: '3' } })
})

test('a phone or a session that nobody can name has no history, and least of all that of others', async () => {
  const { client, queries } = await openClient(() => [session('of somebody else')])
  const [type, other] = [SessionType.Tradein, { numberLimit: 1 }]
  const find = (query: TimelineQueryInput) => client.getTimeline(query)
  const unnamed: TimelineQueryInput[] = [
    { device: { frameworkId: '', IMEI: undefined }, session: { sessionTypesIdsVariants: [{ type }], ...other } },
    { session: { sessionTypesIdsVariants: [{ type, id: undefined }], ...other } },
  ]
  expect(await Promise.all(unnamed.map(find))).toEqual([[], []])
  expect(queries).toEqual([])
  const named: TimelineQueryInput[] = [
    { device: { IMEI: '1' } },
    { session: { sessionTypesIdsVariants: [{ type, id: '1' }] } },
    { device: { frameworkId: '' }, session: { additionalKeys: { referenceCode: 'KT1' } } },
    // A clerk looks through the sales of all phones.
    { session: { sessionTypesIdsVariants: [{ type }] } },
  ]
  expect((await Promise.all(named.map(find))).flat()).toHaveLength(named.length)
})

test('whoever waits for a session gets it as soon as it is there, or nothing', async () => {
  const began = Date.now()
  const { client, queries } = await openClient(() => (Date.now() - began >= 2500 ? [session('1')] : []))
  const waiting = client.waitForSession({}, 6000, 1000)
  await vi.advanceTimersByTimeAsync(3000)
  expect((await waiting)?.timeline).toHaveLength(1)
  expect(queries).toHaveLength(4)

  const late = await openClient(() => [])
  const inVain = late.client.waitForSession({}, 2500, 1000)
  await vi.advanceTimersByTimeAsync(2500)
  expect(await inVain).toBeUndefined()
})
