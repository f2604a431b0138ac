import type { ClientSet } from '#native'
import { debugLog, within } from '#shared'
import type { RelayedEmitter } from '../apis/relay-api.ts'
import { type ApiFacade, createApiFacade } from '../facade/api-facade.ts'
import {
  buildRelayClientSet,
  greetingType,
  type RelayConfiguration,
  readRelayConfiguration,
} from '../relay/relay-configuration.ts'
import type { PortMonitor, RoomDetails } from './port-monitor.ts'
import { toRemoteSessionError } from './remote-session-error.ts'

const log = debugLog('qor:vantrel:api:deviceManager')

/** How long the session rests after a room could not be had, and after any other failure. */
const roomPause = 500
const failurePause = 5000
const minute = 60_000

/** What ends the wait in a room, or the session with the phone in it. */
type Outcome =
  | 'remote device connected !'
  | 'nobody came in time'
  | 'called closeSession from device'
  | 'called finishSession from USER'
  | 'connection was terminated unexpectedly'

/**
 * Keeps a relay room open for another phone to join, one room after another, as long as any monitor listens. Given the
 * code of a phone's own room, it joins that room instead. Every monitor hears of the phone, and when it has gone.
 */
export class RemoteSession {
  /** A code that has been entered and not yet used. */
  private sessionCode = ''
  private room: RoomDetails | undefined
  /** Ends what the session waits for. */
  private interrupt = () => {}
  /** Who listens, and after how many minutes each wants a fresh room if nobody has come. */
  private readonly monitors = new Map<PortMonitor, number | undefined>()
  private isRunning = false

  constructor(private readonly apis: ApiFacade) {}

  /** Tells the monitor of remote phones until it stops. One room serves all monitors. */
  serve(monitor: PortMonitor, sessionCodeTimeout?: number): void {
    this.monitors.set(monitor, sessionCodeTimeout)
    monitor.remoteConnect(code => this.enterCode(code))
    monitor.stop(() => {
      this.monitors.delete(monitor)
      this.endUnheard()
    })
    this.introduce(monitor)
    void this.run()
  }

  private async run(): Promise<void> {
    if (this.isRunning) return
    this.isRunning = true
    while (this.monitors.size > 0) {
      try {
        const configuration = await readRelayConfiguration(this.apis)
        log('relay server params %o, services - %o', configuration.server, configuration.services)
        while (this.monitors.size > 0) await this.holdRoom(configuration)
      } catch (error) {
        this.report(error)
        await this.pause(failurePause)
      }
    }
    this.isRunning = false
  }

  /** Leaves the present room for the one of that code. */
  private enterCode(code: string): void {
    log('received session code %s, closing current session', code)
    this.sessionCode = code
    this.interrupt()
  }

  /** Tells a monitor of the present room, and that it can enter a code. */
  private introduce(monitor: PortMonitor): void {
    if (!this.room) return
    monitor.callRemoteDetails(this.room)
    monitor.callIsRemoteConnectReady()
  }

  /** The room closes with the last monitor, unless a phone is in it. */
  private endUnheard(): void {
    if (this.monitors.size === 0) this.interrupt()
  }

  /** One room, from its opening to its end. */
  private async holdRoom({ server, services }: RelayConfiguration): Promise<void> {
    const clients = buildRelayClientSet(services)
    const code = this.sessionCode
    this.sessionCode = ''
    log(code ? `establishing session connection with code ${code}` : 'establishing session wait on connection')
    const relayed = this.apis.relay.relayNative(Object.keys(clients), code, '', server, clients)
    this.interrupt = () => void relayed.callFinishSession()
    let room: RoomDetails
    try {
      room = await relayed.promise()
    } catch (error) {
      if (this.sessionCode || this.monitors.size === 0) return
      this.report(error, code)
      return this.pause(roomPause)
    }
    try {
      await this.receivePhone(room, relayed, clients)
    } catch (error) {
      relayed.callFinishSession()
      throw error
    } finally {
      this.room = undefined
    }
  }

  /** Waits in the room for a phone, and lets the monitors have it until the session ends. */
  private async receivePhone(room: RoomDetails, relayed: RelayedEmitter, clients: ClientSet): Promise<void> {
    const ending = endingOf(relayed)
    this.room = room
    for (const monitor of this.monitors.keys()) this.introduce(monitor)

    log('waiting for device to scan QR (%s) or use Code...', room.id)
    const apis = createApiFacade(clients)
    const outcome = await this.waitForPhone(apis, ending)
    log(outcome)
    if (outcome === 'nobody came in time') relayed.callFinishSession()
    if (outcome !== 'remote device connected !') return

    const { relay, deviceManager } = this.apis
    relay.sendMessage({ type: greetingType, data: { roomId: room.id } }, room.id, '')
    const device = deviceManager.createRemoteDevice(clients, apis)
    // The phone may be in use by whoever has left, so that only a new code ends its session early.
    this.interrupt = () => {
      if (this.sessionCode) relayed.callFinishSession()
    }
    for (const monitor of this.monitors.keys()) monitor.callRemote({ device, emitter: relayed })
    log('Waiting for remote session to close...')
    log('%s, calling removed on deviceListener', await ending)
    device.hasLeft = true
    for (const monitor of this.monitors.keys()) monitor.callRemoved(device)
  }

  private async waitForPhone(apis: ApiFacade, ending: Promise<Outcome>): Promise<Outcome> {
    // The phone's own service answers this as soon as the phone is in the room.
    const joined = apis.device
      .getHandle()
      .promise()
      .then((): Outcome => 'remote device connected !')
    const first = Promise.race([joined, ending])
    const minutes = Math.min(...[...this.monitors.values()].map(wanted => wanted || Number.POSITIVE_INFINITY))
    return Number.isFinite(minutes) ? ((await within(minutes * minute, first)) ?? 'nobody came in time') : first
  }

  private report(error: unknown, code?: string): void {
    log('relayConnection catch %s', error)
    const reported = toRemoteSessionError(error, code)
    for (const monitor of this.monitors.keys()) monitor.callError(reported)
  }

  private pause(milliseconds: number): Promise<void> {
    return new Promise(resolve => {
      const timer = setTimeout(resolve, milliseconds)
      this.interrupt = () => {
        clearTimeout(timer)
        resolve()
      }
      this.endUnheard()
    })
  }
}

/** Why the session in a room has ended. */
function endingOf(relayed: RelayedEmitter): Promise<Outcome> {
  return new Promise(resolve => {
    relayed.closeSession(() => resolve('called closeSession from device'))
    relayed.finishSession(() => resolve('called finishSession from USER'))
    relayed.disconnect(() => resolve('connection was terminated unexpectedly'))
  })
}
