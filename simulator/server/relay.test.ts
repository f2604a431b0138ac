/*
 * Runs the app's relay clients against a live relay, directly and over a line that can be cut, to
 * check that two sides meet by a code, lose nothing when a connection breaks, and end together.
 * Most tests share one relay and are kept apart by their rooms. A room is registered first, which
 * yields the id and cookie needed to enter it; entering then collects what arrives, so that tests
 * can compare whole conversations.
 */
import { io } from 'socket.io-client'
import { afterAll, beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { RelayMessageType } from '../../src/native/relay/relay-envelope.ts'
import { RelayRegistrationClient } from '../../src/native/relay/relay-registration-client.ts'
import { RelayRoomClient } from '../../src/native/relay/relay-room-client.ts'
import { startRelay } from './relay.testing.ts'

let relay: Awaited<ReturnType<typeof startRelay>>
beforeAll(async () => {
  relay = await startRelay()
})
afterAll(() => relay.close())
// Vitest takes a function returned from this hook for a cleanup and would call it. The spy is a
// function, so void keeps it from being returned.
beforeEach(() => void vi.spyOn(console, 'log').mockImplementation(() => {}))

/** Enters a room, and keeps the application messages that arrive there. */
async function enter(id: string, cookie: string, { relayServerURL } = relay.server) {
  const client = new RelayRoomClient(id, cookie, relayServerURL)
  const connection = client.connect()
  const received: unknown[] = []
  // Listening starts before the join is awaited, because the relay may hand over earlier messages
  // as soon as a side is in.
  connection.relayedMessage(({ message }) => void received.push(message))
  await new Promise(resolve => connection.joined(resolve))
  const say = (message: unknown) => client.sendMessage({ type: RelayMessageType.Message, message }).promise()
  return { client, connection, received, say }
}

async function openRoom({ relayAPIURL } = relay.server) {
  const registration = new RelayRegistrationClient(relayAPIURL)
  const cookie = await registration.generateCookie()
  const id = (await registration.generateId(cookie)) ?? ''
  // The relay draws ids from 100000000 up to, but not including, 1000000000, hence nine digits
  // without a leading zero.
  expect(id).toMatch(/^\d{9}$/)
  expect(await registration.getCookieForId(id)).toBe(cookie)
  return { id, cookie }
}

it('brings two sides together by a code, also what was said before the second came', async () => {
  const { id, cookie } = await openRoom()
  const host = await enter(id, cookie)
  await host.say('early')
  const guest = await enter(id, cookie)
  await guest.say({ text: 'grüß; dich' })
  await host.say('late')
  // The relay kept 'early' because the room had one side when it was said. The guest gets it
  // first, and neither side hears its own words.
  await vi.waitFor(() => expect(guest.received).toEqual(['early', 'late']))
  expect(host.received).toEqual([{ text: 'grüß; dich' }])
})

it.each([
  ['half of a message has reached the relay', 'shaky', 'up', 50_000],
  ['the relay has a message and confirms it', 'shaky', 'down', 1],
  ['half of a message has come from the relay', 'steady', 'down', 50_000],
  ['a message has come from the relay and is confirmed', 'steady', 'up', 1],
] as const)(
  'loses and doubles nothing when the connection is cut while %s',
  async (_when, speaker, direction, bytes) => {
    const { id, cookie } = await openRoom()
    const sides = { steady: await enter(id, cookie), shaky: await enter(id, cookie, relay.overLine) }
    const { say } = sides[speaker]
    const { received } = speaker === 'shaky' ? sides.steady : sides.shaky
    // Set up before the cut, so that a quick return cannot be missed.
    const back = new Promise(resolve => sides.shaky.connection.reconnected(resolve))
    const long = 'x'.repeat(100_000)
    await say('before')
    // Counting starts here, after 'before' is confirmed. A limit of 50,000 falls inside the
    // 100,000 characters of the long message; a limit of 1 cuts the first confirmation going that
    // way. The line then lifts the limit, so the returning connection gets through.
    relay.cutAfter(bytes, direction)
    // Not awaited yet, since the cut has to strike while these are under way. Two equal texts
    // would reveal a relay or client that drops repeats by their content.
    const said = [say(long), say('same'), say('same')]
    expect(await back).toBe(id)
    await Promise.all([...said, say('after')])
    await vi.waitFor(() => expect(received).toContain('after'))
    // Comparing the whole list checks order, losses and repeats at once; 'after' was said last, so
    // the rest should be there by now.
    expect(received).toEqual(['before', long, 'same', 'same', 'after'])
  },
)

it('lets a side in, and keeps it hearing, wherever the connection is cut on its way in', async () => {
  // The cuts fall after 100, 125 and so on up to 425 bytes towards the guest, to hit different
  // steps of connecting and joining.
  const cuts = Array.from({ length: 14 }, (_, step) => 100 + step * 25)
  await Promise.all(
    cuts.map(async bytes => {
      // A line counts bytes for all its connections together, so cuts running side by side each
      // need their own.
      const own = await startRelay()
      onTestFinished(own.close)
      const { id, cookie } = await openRoom(own.server)
      const host = await enter(id, cookie, own.server)
      // The host is connected directly and uses up none of these bytes, so the count begins with
      // the guest's connection.
      own.cutAfter(bytes, 'down')
      const guest = await enter(id, cookie, own.overLine)
      await host.say('welcome')
      await vi.waitFor(() => expect(guest.received).toEqual(['welcome']), { timeout: 10_000 })
    }),
  )
})

it('keeps others out once two sides have met, and outlives whoever talks nonsense', async () => {
  const { id, cookie } = await openRoom()
  const [host, guest] = [await enter(id, cookie), await enter(id, cookie)]
  const third = new RelayRoomClient(id, cookie, relay.server.relayServerURL).connect()
  expect(await new Promise(resolve => third.failedJoining(resolve))).toBe('Two sides have met in this room')
  // Once two sides have met, the relay no longer gives out the cookie for the code, though the
  // room lives on.
  expect(await new RelayRegistrationClient(relay.server.relayAPIURL).getCookieForId(id)).toBeUndefined()

  const { origin } = new URL(relay.server.relayAPIURL)
  const stranger = io(`${origin}/room?roomId=${id}`, { path: '/v3/Api/Connector/ws', transports: ['websocket'] })
  const gone = new Promise(resolve => stranger.on('disconnect', resolve))
  // The relay listens for 'finish' only after a successful join, so the first call does nothing.
  // The second lacks the data that the join handler unpacks; the error costs the stranger its
  // connection and leaves the room alone.
  stranger.emit('finish', { roomId: id }).emit('join')
  await gone
  await host.say('still here')
  await vi.waitFor(() => expect(guest.received).toEqual(['still here']))
})

it('ends the session for both sides, and refuses what is said afterwards', async () => {
  const { id, cookie } = await openRoom()
  const [host, guest] = [await enter(id, cookie), await enter(id, cookie)]
  const ended = Promise.all(
    [host, guest].map(({ connection }) => new Promise(resolve => connection.disconnected(resolve))),
  )
  // The relay confirms the request before it deletes the room and disconnects both sides, so the
  // listeners above must already be in place.
  host.connection.callFinishSession()
  await host.connection.promise()
  await ended
  await expect(guest.say('too late')).rejects.toThrow(`The session in room ${id} has ended`)
})

it('ends the session, and the code with it, when one side leaves', async () => {
  const { id, cookie } = await openRoom()
  const [host, guest] = [await enter(id, cookie), await enter(id, cookie)]
  const ended = new Promise(resolve => host.connection.disconnected(resolve))
  await guest.say('goodbye')
  // Leaving on purpose ends a room that has begun at once, whereas after a lost connection the
  // relay would keep it for a return.
  guest.client.disconnect()
  await ended
  expect(host.received).toEqual(['goodbye'])
  expect(await new RelayRegistrationClient(relay.server.relayAPIURL).getCookieForId(id)).toBeUndefined()
})

it('refuses a room that does not exist, and an address that is none', async () => {
  const refused = new RelayRoomClient('0', 'guess', relay.server.relayServerURL).connect()
  expect(await new Promise(resolve => refused.failedJoining(resolve))).toBe('There is no such room')
  const registration = new RelayRegistrationClient(relay.server.relayAPIURL)
  // Put into the path unescaped, this id would turn the lookup into a call to register, which
  // opens a room instead of finding none.
  expect(await registration.getCookieForId('../register')).toBeUndefined()
  await expect(new RelayRoomClient('0', 'guess', 'nowhere').connect().promise()).rejects.toMatchObject({
    message: 'Invalid URL nowhere',
    code: 2,
  })
  await expect(new RelayRegistrationClient('').generateCookie()).rejects.toMatchObject({ code: 3 })
  await expect(new RelayRegistrationClient('http://127.0.0.1:1').generateCookie()).rejects.toMatchObject({ code: 0 })
})
