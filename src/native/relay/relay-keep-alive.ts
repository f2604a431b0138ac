import { debugLog, isRecord, limitTime, packageVersion, sleep } from '#shared'
import { type KeepAliveWord, type ReceivedEnvelope, RelayMessageType } from './relay-envelope.ts'
import type { RelayRoomClient, RoomConnection } from './relay-room-client.ts'

const log = debugLog('qor:vantrel:api.relay:keepalive')

/** Peers below this version are not listened to. */
const lowestVersion = [3, 44, 0]
const pingInterval = 5000
const longestSilence = 45_000

/**
 * Keeps the session in one room alive, and ends it when the other side has fallen silent. The side that serves requests is
 * the initiator: it sends SYN, hears SYNACK, and from then on a PING follows every PONG.
 */
export class RelayKeepAlive {
  private hasGreeted = false
  private awaitsAnswer = false
  private stopKeepAlive = false
  private stopTime = () => {}

  constructor(
    private readonly connection: RoomConnection,
    private readonly room: RelayRoomClient,
    private readonly version = packageVersion,
  ) {
    connection.disconnected(() => this.stopTime())
  }

  /** Falls silent, so that the session ends by itself. */
  stop(): void {
    log('stopKeepAlive: true')
    this.stopKeepAlive = true
  }

  /** Takes an envelope in on the side that serves requests. */
  async initiator(envelope: ReceivedEnvelope): Promise<void> {
    if (!this.hasGreeted) {
      this.hasGreeted = true
      this.awaitsAnswer = true
      this.send('SYN')
      this.refreshTimeout()
      return
    }
    // Whoever says anything after the greeting is there, also one that knows no keep-alive or an older one.
    if (this.awaitsAnswer) this.stopTime()
    this.awaitsAnswer = false
    const word = keepAliveWordIn(envelope)
    if (word === 'SYNACK') {
      this.stopKeepAlive = false
      log('[ping]initiatorStateMachine:firstHandshake sending KeepAlive')
      this.send('PING')
      this.refreshTimeout()
    } else if (word === 'PONG') {
      this.refreshTimeout()
      await sleep(pingInterval)
      if (this.room.hasEnded) return
      if (this.stopKeepAlive) log('[ping]initiatorStateMachine:on stop keep alive')
      else {
        log('[ping]initiatorStateMachine:clientMsg sending KeepAlive')
        this.send('PING')
      }
      this.refreshTimeout()
    }
  }

  /** Takes an envelope in on the side whose requests are served. */
  async responder(envelope: ReceivedEnvelope): Promise<void> {
    const word = keepAliveWordIn(envelope)
    if (word === 'SYN') {
      this.stopKeepAlive = false
      log('[ping]responderStateMachine:firstHandshake sending KeepAlive')
      this.refreshTimeout()
      await this.send('SYNACK')
      this.refreshTimeout()
    } else if (word === 'PING') {
      this.refreshTimeout()
      if (this.stopKeepAlive) log('[ping]responderStateMachine:on stop keep  alive')
      else {
        log('[ping]responderStateMachine:serverMsg sending KeepAlive')
        await this.send('PONG')
      }
      this.refreshTimeout()
    }
  }

  /** Ends the session unless the next step comes in time. */
  private refreshTimeout(): void {
    this.stopTime()
    if (this.room.hasEnded) return
    this.stopTime = limitTime(longestSilence, () => {
      log('Keep Alive timout ! calling finish session')
      this.connection.callFinishSession()
    })
  }

  /** Settles once the relay has the word, or can't be told any more. */
  private send(data: KeepAliveWord): Promise<unknown> {
    const message = { type: RelayMessageType.KeepAlive, message: { data, version: this.version } } as const
    return this.room.sendMessage(message).promise().catch(log)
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
