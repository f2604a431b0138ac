import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import './logging-api.ts'
import { deferred } from '#shared'
import { testPhone } from '../phone.testing.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

interface Sent {
  context: object
  event_info: Record<string, unknown>
  event_severity: string
}

/** A phone that keeps what it is sent, unless it refuses. */
function loggingPhone(refusals = 0) {
  const batches: Sent[][] = []
  const attempts: number[] = []
  const { api } = testPhone({
    logging: (_, { logs }) => {
      attempts.push(Date.now())
      if (attempts.length <= refusals) throw new Error('busy')
      batches.push(logs as Sent[])
    },
  })
  return { logging: api.logging, batches, attempts }
}

test('a burst of records arrives in batches, in order and whole', async () => {
  const { logging, batches } = loggingPhone()
  const logger = logging.createLogger()
  const numbers = Array.from({ length: 10_020 }, (_, number) => number)
  const deliveries = numbers.map(number => logger.log(logger.severity.info, 'count', { number }))

  await vi.advanceTimersByTimeAsync(999)
  expect(batches.map(({ length }) => length)).toEqual(Array(200).fill(50))
  await vi.advanceTimersByTimeAsync(1000)
  expect(batches.at(-1)).toHaveLength(20)
  expect(batches.flat().map(({ event_info }) => event_info)).toEqual(numbers.map(number => ({ count: { number } })))
  await deliveries.at(-1)?.promise()
}, 20_000)

test('what the service refuses is offered again, after ever longer pauses', async () => {
  const { logging, batches, attempts } = loggingPhone(10)
  logging.log(undefined, 'first', {})
  await vi.advanceTimersByTimeAsync(1500)
  logging.log(undefined, 'second', {})
  await vi.advanceTimersByTimeAsync(200_000)

  const pauses = attempts.slice(1).map((time, attempt) => time - (attempts[attempt] ?? 0))
  expect(pauses.slice(0, 10).map(Math.floor)).toEqual([1000, 1500, 2250, 3375, 5062, 7593, 11390, 17085, 20000, 20000])
  expect(batches.map(([event]) => event?.event_info)).toEqual([{ first: {} }, { second: {} }])
})

test('a write that gets lost is repeated as it was, and a record that is always refused holds up no others', async () => {
  const batches: { event_id: string; event_info: object }[][] = []
  const { api } = testPhone({
    logging: (_, data) => {
      const logs = data.logs as (typeof batches)[number]
      batches.push(logs)
      if (batches.length === 1) return new Promise(() => undefined)
      if (logs.some(({ event_info }) => 'bad' in event_info)) throw new Error('refused')
    },
  })
  const outcomes = ['a', 'b', 'bad', 'c'].map(type => {
    const outcome = api.logging.log(undefined, type, {}).promise()
    return outcome.then(() => `${type} taken`, String)
  })
  await vi.advanceTimersByTimeAsync(1_000_000)
  expect(await Promise.all(outcomes)).toEqual(['a taken', 'b taken', 'Error: refused', 'c taken'])
  expect(batches[1]).toEqual(batches[0])
})

test('an app that is closed hands over once whatever waits, be it refused or behind what is under way', async () => {
  let close = () => {}
  vi.stubGlobal('addEventListener', (_: string, listener: () => void) => {
    close = listener
  })
  const written: number[][] = []
  /** How the service answers one write after the other; nothing where it takes its time. */
  const answers: (Promise<void> | undefined)[] = [Promise.reject(new Error('busy'))]
  const answered = deferred<void>()
  const { api } = testPhone({
    logging(_, { logs }) {
      written.push((logs as Sent[]).map(({ event_info }) => Number(event_info.count)))
      return answers.shift()
    },
  })
  const log = (from: number, to: number) => {
    for (let number = from; number <= to; number += 1) api.logging.log(undefined, 'count', number)
  }
  const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, place) => from + place)

  log(1, 60)
  await vi.advanceTimersByTimeAsync(100)
  close()
  expect(written.splice(0)).toEqual([numbers(1, 50), numbers(1, 50), numbers(51, 60)])

  answers.push(answered.promise)
  log(61, 180)
  await vi.advanceTimersByTimeAsync(2000)
  close()
  close()
  answered.resolve()
  log(181, 181)
  await vi.advanceTimersByTimeAsync(5000)
  expect(written).toEqual([numbers(61, 110), numbers(111, 160), numbers(161, 180), [181]])
})

test('a record of a wrong form fails alone', async () => {
  const { logging, batches } = loggingPhone()
  const cyclic: Record<string, unknown> = {}
  cyclic.itself = cyclic
  logging.log(undefined, 'sound', {})
  await expect(logging.log('loud' as never, 'unsound', {}).promise()).rejects.toMatchObject({ code: 71200 })
  await expect(logging.log(undefined, 'unsound', cyclic).promise()).rejects.toThrow('circular')
  await vi.advanceTimersByTimeAsync(1000)
  expect(batches.flat()).toHaveLength(1)
  expect(() => logging.writeEvents({})).toThrow('writeEvents is deprecated. Use log(severity, type, data, context)')
})

test('a logger’s context is on every record and wins over the call’s', async () => {
  const { logging, batches } = loggingPhone()
  const given = { StoreId: 1 }
  const logger = logging.createLogger(given)
  given.StoreId = 5
  logger.log(logger.severity.warning, 'a', { make: ' LGE ' }, { StoreId: 2, x: 3 })
  logger.addContext({ IMEI: '35' })
  logger.removeContext('StoreId')
  logger.removeContext('unknown')
  logger.log(logger.severity.info, 'b', { make: 4 })
  expect(logger.getAllContext()).toEqual({ IMEI: '35' })

  await vi.advanceTimersByTimeAsync(1000)
  expect(batches.flat()).toMatchObject([
    { context: { StoreId: 1, x: 3 }, event_info: { a: { make: 'LGE' } }, event_severity: 'warn' },
    { context: { IMEI: '35' }, event_info: { b: { make: 4 } }, event_severity: 'info' },
  ])
})

test('facts that a logger has for a while leave it however the work ends, and what was there before comes back', async () => {
  const logger = loggingPhone().logging.createLogger({ StoreId: 'A' })
  const session = { wipeSessionGuid: '1', StoreId: 'B' }
  const fails = logger.within(session, async () => {
    expect(logger.getAllContext()).toEqual(session)
    logger.addContext({ IMEI: '35' })
    throw new Error('no phone')
  })
  await expect(fails).rejects.toThrow('no phone')
  expect(logger.getAllContext()).toEqual({ StoreId: 'A', IMEI: '35' })

  const flow = new AbortController()
  void logger.within(session, () => new Promise(() => {}), flow.signal)
  logger.addContext({ StoreId: 'C' })
  flow.abort()
  expect(logger.getAllContext()).toEqual({ StoreId: 'C', IMEI: '35' })
})

test('what a journey finds out is on its own records alone, and what the logger is told on all', () => {
  const logger = loggingPhone().logging.createLogger({ IMEI: 'own' })
  const [check, history] = [logger.forJourney(), logger.forJourney()]
  check.addFindings({ IMEI: 'typed' })
  check.addContext({ StoreId: 'A' })
  const part = check.forJourney()
  part.addFindings({ IMEI: 'typed again' })
  const seen = [logger, history, check, part].map(each => each.getAllContext())
  expect(seen).toEqual(['own', 'own', 'typed', 'typed again'].map(IMEI => ({ IMEI, StoreId: 'A' })))
})
