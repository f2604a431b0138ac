import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { VantrelEmitter } from '../emitter.ts'
import { RelayKeepAlive } from './relay-keep-alive.ts'
import type { RelayRoomClient, RoomConnection } from './relay-room-client.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

type Side = 'initiator' | 'responder'

/** One side of a session: what it says reaches `listener`, and `finished` tells when it ended the session. */
function side(role: Side, listener: (envelope: Record<string, unknown>) => void) {
  const finished = vi.fn()
  const members = [{ name: 'finishSession', role: 'notify' } as const, { name: 'disconnected', role: 'event' } as const]
  const connection = new VantrelEmitter<void, { finishSession: void; disconnected: void }>(members)
  connection.finishSession(finished)
  const said: unknown[] = []
  const room = {
    sendMessage(envelope: { message: { data: unknown } }) {
      said.push(envelope.message.data)
      queueMicrotask(() => listener(envelope))
      return VantrelEmitter.immediate(undefined)
    },
  } as unknown as RelayRoomClient
  const keepAlive = new RelayKeepAlive(connection as unknown as RoomConnection, room)
  const hear = (envelope: Record<string, unknown>) => keepAlive[role](envelope)
  return { keepAlive, hear, said, finished, connection }
}

function session() {
  let connected = true
  const phone = side('initiator', envelope => connected && store.hear(envelope))
  const store: ReturnType<typeof side> = side('responder', envelope => connected && phone.hear(envelope))
  const lose = () => {
    connected = false
  }
  return { phone, store, lose }
}

it('greets on the first envelope, then pings every five seconds, as long as both sides are there', async () => {
  const { phone, store } = session()
  phone.hear({ type: 'request' })
  await vi.advanceTimersByTimeAsync(120_000)
  expect(phone.said.slice(0, 3)).toEqual(['SYN', 'PING', 'PING'])
  expect(store.said.slice(0, 3)).toEqual(['SYNACK', 'PONG', 'PONG'])
  expect(phone.said).toHaveLength(2 + 120 / 5)
  expect(phone.finished).not.toHaveBeenCalled()
  expect(store.finished).not.toHaveBeenCalled()
})

it.each(['lost', 'stopped'])('ends the session 45 seconds after the last ping when the other side is %s', async how => {
  const { phone, store, lose } = session()
  phone.hear({ type: 'request' })
  await vi.advanceTimersByTimeAsync(5000)
  if (how === 'lost') lose()
  else store.keepAlive.stop()
  await vi.advanceTimersByTimeAsync(5000 + 44_999)
  expect(phone.finished).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(phone.finished).toHaveBeenCalledOnce()
  expect(store.finished).toHaveBeenCalledOnce()
})

it('gives a new peer 45 seconds to say anything at all, in whatever version', async () => {
  for (const [answer, isFinished] of [
    [undefined, true],
    [{ type: 'keepAlive', message: { data: 'SYNACK', version: '3.40.0' } }, false],
    [{ type: 'message' }, false],
  ] as const) {
    const { phone, lose } = session()
    lose()
    phone.hear({ type: 'request' })
    await vi.advanceTimersByTimeAsync(44_000)
    if (answer) phone.hear(answer)
    await vi.advanceTimersByTimeAsync(60_000)
    expect(phone.finished).toHaveBeenCalledTimes(isFinished ? 1 : 0)
  }
})

it('hears what arrived while the phone slept before it takes the other side for lost', async () => {
  const { phone, lose } = session()
  phone.hear({ type: 'request' })
  await vi.advanceTimersByTimeAsync(5000)
  lose()
  await vi.advanceTimersByTimeAsync(44_000)
  vi.setSystemTime(Date.now() + 30_000)
  await vi.advanceTimersByTimeAsync(7000)
  phone.hear({ type: 'keepAlive', message: { data: 'PONG', version: '3.44.0' } })
  await vi.advanceTimersByTimeAsync(40_000)
  expect(phone.finished).not.toHaveBeenCalled()
})

it('lets a session be once its room is left', async () => {
  const { phone, lose } = session()
  lose()
  phone.hear({ type: 'request' })
  phone.connection.callDisconnected()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(phone.finished).not.toHaveBeenCalled()
})

it.each([
  ['3.44.0', true],
  ['3.100.0', true],
  ['4.0.0-beta.1', true],
  ['3.44.0-beta', false],
  ['3.43.9', false],
  ['3.44', false],
  [undefined, false],
])('listens to a peer of version %s: %s', async (version, heard) => {
  const { store, lose } = session()
  lose()
  store.hear({ type: 'keepAlive', message: { data: 'SYN', version } })
  await vi.advanceTimersByTimeAsync(0)
  expect(store.said).toEqual(heard ? ['SYNACK'] : [])
})
