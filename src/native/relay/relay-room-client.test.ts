import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Server, type Socket } from 'socket.io'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { RelayMessageType } from './relay-envelope.ts'
import { RelayRoomClient } from './relay-room-client.ts'

beforeEach(() => void vi.spyOn(console, 'log').mockImplementation(() => {}))

it('gives up on a relay that never lets it in', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const entering = new RelayRoomClient('1', 'c', 'ws://127.0.0.1:9/ws').connect().promise()
  const givenUp = expect(entering).rejects.toMatchObject({ message: 'The relay does not answer', code: 0 })
  await vi.advanceTimersByTimeAsync(60_000)
  await givenUp
})

/** A relay that lets everybody in, for the test to say the rest. */
async function enterRoom() {
  const http = createServer()
  const server = new Server(http, { path: '/ws', transports: ['websocket'] })
  await new Promise<void>(resolve => http.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => server.close())
  const sides: Socket[] = []
  const said: unknown[][] = []
  server.of('/room').on('connection', side => {
    side.on('startHandshake', (_, answer) => answer('me'))
    side.on('join', (_, answer) => answer({ result: 'success' }))
    side.onAny((...event) => said.push(event))
    sides.push(side)
  })
  const client = new RelayRoomClient('1', 'c', `ws://127.0.0.1:${(http.address() as AddressInfo).port}/ws`)
  const connection = client.connect()
  await new Promise(resolve => connection.joined(resolve))
  onTestFinished(() => void client.disconnect())
  /** What the client said under that name, once it has. */
  const hear = (name: string) =>
    vi.waitFor(
      () => {
        const event = said.find(([each]) => each === name)
        if (!event) throw new Error(`Nobody said "${name}"`)
        return event.slice(1) as [text: string, acknowledge: () => void]
      },
      { timeout: 5000 },
    )
  return { client, connection, sides, hear }
}

it('hears only whoever spoke first, not itself and nobody who comes later', async () => {
  const { client, connection, sides, hear } = await enterRoom()
  const heard: unknown[] = []
  connection.relayedMessage(({ message }) => void heard.push(message))
  client.sendMessage({ type: RelayMessageType.Message, message: 'echo' })
  const tell = (text: string) => sides[0]?.emitWithAck('relayMessage', text)
  const [echo] = await hear('message')
  await tell(echo)
  for (const [sender, number] of [
    ['peer', 0],
    ['intruder', 0],
    ['peer', 1],
    [undefined, 2],
  ]) {
    await tell(JSON.stringify({ type: 'message', message: `${sender} ${number}`, sender, number }))
  }
  expect(heard).toEqual(['peer 0', 'peer 1'])
})

it('counts as delivered only what the relay has taken, also after a reconnection', async () => {
  const { client, sides, hear } = await enterRoom()
  const say = (message: string) => {
    const delivered = vi.fn()
    client.sendMessage({ type: RelayMessageType.Message, message }).done(delivered)
    return delivered
  }
  const early = say('early')
  sides[0]?.conn.close()
  const [list, acknowledge] = await hear('clientReconnected')
  expect(JSON.parse(list)).toMatchObject([{ message: 'early' }])
  const late = say('late')
  acknowledge()
  await hear('syncClientRequest')
  expect(early).toHaveBeenCalledOnce()
  expect(late).not.toHaveBeenCalled()
})
