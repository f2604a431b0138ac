import { debugLog, isRecord, packageVersion } from '#shared'
import { type KeepAliveWord, type ReceivedEnvelope, RelayMessageType } from './relay-envelope.ts'
import type { RelayRoomClient, RoomConnection } from './relay-room-client.ts'

const log = debugLog('qor:vantrel:api.relay:keepalive')

/** Peers below this version are not listened to. */
const lowestVersion = [3, 44, 0]
const pingInterval = 5000
const longestSilence = 45_000

/**
 * Keeps a relay session alive, and ends it when the other side has fallen silent. The side that serves requests is the
 * initiator: it sends SYN, hears SYNACK, and from then on a PING follows every PONG.
 */
export class RelayKeepAlive {
  private initialHandshake = false
  private stopKeepAlive = false
  private timeoutId: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly version = packageVersion) {}

  /** Gets ready for the next room. */
  start(): void {
    this.initialHandshake = true
    clearTimeout(this.timeoutId)
  }

  /** Falls silent, so that the session ends by itself. */
  stop(): void {
    log('stopKeepAlive: true')
    this.stopKeepAlive = true
  }

  /** Takes an envelope in on the side that serves requests. */
  async initiator(envelope: ReceivedEnvelope, connection: RoomConnection, room: RelayRoomClient): Promise<void> {
    if (this.initialHandshake) {
      this.initialHandshake = false
      this.send(room, 'SYN')
      return
    }
    const word = keepAliveWordIn(envelope)
    if (word === 'SYNACK') {
      this.stopKeepAlive = false
      log('[ping]initiatorStateMachine:firstHandshake sending KeepAlive')
      this.send(room, 'PING')
      this.refreshTimeout(connection)
    } else if (word === 'PONG') {
      this.refreshTimeout(connection)
      await new Promise(resolve => setTimeout(resolve, pingInterval))
      // The timer may by now be the next room's.
      if (room.hasEnded) return
      if (this.stopKeepAlive) log('[ping]initiatorStateMachine:on stop keep alive')
      else {
        log('[ping]initiatorStateMachine:clientMsg sending KeepAlive')
        this.send(room, 'PING')
      }
      this.refreshTimeout(connection)
    }
  }

  /** Takes an envelope in on the side whose requests are served. */
  async responder(envelope: ReceivedEnvelope, connection: RoomConnection, room: RelayRoomClient): Promise<void> {
    const word = keepAliveWordIn(envelope)
    if (word === 'SYN') {
      this.stopKeepAlive = false
      log('[ping]responderStateMachine:firstHandshake sending KeepAlive')
      await this.send(room, 'SYNACK')
      this.refreshTimeout(connection)
    } else if (word === 'PING') {
      this.refreshTimeout(connection)
      if (this.stopKeepAlive) log('[ping]responderStateMachine:on stop keep  alive')
      else {
        log('[ping]responderStateMachine:serverMsg sending KeepAlive')
        await this.send(room, 'PONG')
      }
      this.refreshTimeout(connection)
    }
  }

  /** Ends the session unless the next step comes in time. */
  refreshTimeout(connection: RoomConnection): void {
    clearTimeout(this.timeoutId)
    this.timeoutId = setTimeout(() => {
      log('Keep Alive timout ! calling finish session')
      connection.callFinishSession()
    }, longestSilence)
  }

  /** Settles once the relay has the word, or can't be told any more. */
  private send(room: RelayRoomClient, data: KeepAliveWord): Promise<unknown> {
    const { version } = this
    const message = { type: RelayMessageType.KeepAlive, message: { data, version } } as const
    return room.sendMessage(message).promise().catch(log)
  }
}

function keepAliveWordIn({ type, message }: ReceivedEnvelope): unknown {
  return type === RelayMessageType.KeepAlive && isRecord(message) && isSupported(message.version) && message.data
}

/** Whether the text is a semantic version that is no lower than the lowest supported one. */
function isSupported(version: unknown): boolean {
  const [, core, preRelease] = /^(\d+\.\d+\.\d+)(-[\w.-]+)?(\+[\w.-]+)?$/.exec(String(version)) ?? []
  if (!core) return false
  const numbers = core.split('.').map(Number)
  const position = numbers.findIndex((number, index) => number !== lowestVersion[index])
  return position < 0 ? !preRelease : Number(numbers[position]) > Number(lowestVersion[position])
}
