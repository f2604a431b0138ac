import { type DebugLog, debugLog, sleep } from '#shared'
import { VantrelEmitter } from '../emitter.ts'
import { MessageAssembler, splitIntoParts } from './relay-message-parts.ts'

export enum RelayClientErrorType {
  /** A connection attempt failed. */
  Setup,
  SocketError,
  /** No pong came between two pings. */
  PingPongError,
  MessageSerialization,
  MessageDeserialization,
  /** Closing the socket failed. */
  Cleanup,
}

/** A value, or a function that gives it, or promises it, anew whenever it is needed. */
type Given<Value> = Value | (() => Value | Promise<Value>)

export interface RelayConnectionParams {
  group: string
  roomId: string
  authToken?: Given<string>
  messageSerializer?: { serialize(message: unknown): string; deserialize(text: string): unknown }
  /** In characters. */
  messageSizeOptions?: { maxFrameSize: number; maxMessageSize: number }
  /** After how long without traffic the client is idle, and what counts as traffic. */
  idleOptions?: { intervalMs: number; resetOnOutgoing: boolean; resetOnIncoming: boolean }
  pingIntervalMs?: number
  /** Opens a closed connection again. */
  autoConnectionRenewal?: boolean
  sleepBeforeReconnection?: Given<number>
  /** Renews a connection of that age as soon as it is idle. */
  scheduledConnectionRenewal?: { scheduledTimeMs: number; checkIntervalMs: number }
  keepAliveMessages?: { enable: boolean; message?: Given<unknown>; intervalMs?: number; skipOnIdle?: boolean }
}

const defaults = {
  messageSerializer: { serialize: JSON.stringify, deserialize: JSON.parse },
  messageSizeOptions: { maxFrameSize: 32_767, maxMessageSize: 118_784 },
  idleOptions: { intervalMs: 30_000, resetOnOutgoing: true, resetOnIncoming: true },
  pingIntervalMs: 10_000,
  autoConnectionRenewal: false,
}

const keepAliveInterval = 10_000

/** What sockets offer outside a web view, besides the usual. */
interface DesktopSocket {
  ping(): void
  on(event: 'pong', listener: () => void): void
  terminate(): void
  send(text: string, options: { fin: boolean }): void
}

interface RelayClientMembers {
  relayClientError: { type: RelayClientErrorType; error?: unknown }
  /** Whether the client has gone idle, or is active again. */
  idle: boolean
  message: unknown
  /** A later connection has taken the place of the first. */
  reconnected: void
}

/** A place in a room of the relay service: one WebSocket, over which messages of any size travel in parts. */
export class RelayApiClient extends VantrelEmitter<unknown, RelayClientMembers> {
  private readonly options: RelayConnectionParams & typeof defaults
  private readonly debugLog: DebugLog
  private ws: WebSocket | undefined
  private connectPromise: Promise<void> | undefined
  /** Ends the connection attempts under way. */
  private attempts = new AbortController()
  private connectionClosed = true
  private isIdle = true
  private shouldReconnectIfClosed = false
  private firstConnectionMade = false
  private firstConnectionAttempt = true
  private idleTimer: ReturnType<typeof setTimeout> | undefined
  /** The pings, renewal checks and keep-alive messages of the present connection. */
  private intervals: ReturnType<typeof setInterval>[] = []
  private readonly incoming = new MessageAssembler()

  constructor(
    private readonly apiUrl: string,
    connectionParams: RelayConnectionParams,
  ) {
    super(['relayClientError', 'idle', 'message', 'reconnected'].map(name => ({ name, role: 'event' })))
    this.options = { ...defaults, ...connectionParams }
    this.debugLog = debugLog(`qor:relay-api-client:${connectionParams.group}:${connectionParams.roomId}`)
  }

  get roomId(): string {
    return this.options.roomId
  }

  /** Settles when the socket is open: with automatic renewal that may take several attempts. */
  connect(): Promise<void> {
    if (!this.connectPromise) {
      this.attempts = new AbortController()
      this.connectPromise = this.open(this.attempts.signal)
    }
    return this.connectPromise
  }

  /** Closes the connection for good. */
  async disconnect(): Promise<void> {
    this.shouldReconnectIfClosed = false
    this.attempts.abort(new Error('The relay client was disconnected'))
    this.cleanup()
  }

  private async open(signal: AbortSignal): Promise<void> {
    this.shouldReconnectIfClosed = this.options.autoConnectionRenewal
    try {
      while (!(await this.attempt(signal)));
    } catch (error) {
      if (!signal.aborted) this.callRelayClientError({ type: RelayClientErrorType.Setup, error })
      throw error
    }
    if (this.firstConnectionMade) {
      this.debugLog('Emitting reconnection event')
      this.callReconnected()
    } else {
      this.debugLog('First connection was made')
      this.firstConnectionMade = true
    }
  }

  /** Whether a connection stands. It fails where no further attempt would follow. */
  private async attempt(signal: AbortSignal): Promise<boolean> {
    const pause = this.firstConnectionAttempt ? 0 : await resolved(this.options.sleepBeforeReconnection)
    this.firstConnectionAttempt = false
    if (pause) await sleep(pause)
    const url = await this.buildWsUrl()
    if (signal.aborted) throw signal.reason
    this.ws = new WebSocket(url)
    return this.setupSocket(this.ws, signal)
  }

  private async buildWsUrl(): Promise<string> {
    const { authToken, group, roomId } = this.options
    const token = await resolved(authToken).catch(error => this.debugLog('AuthToken Error %o', error))
    const [encodedToken, encodedGroup, encodedRoom] = [token ?? '', group, roomId].map(encodeURIComponent)
    return `${this.apiUrl}?token=${encodedToken}&groupId=${encodedGroup}&roomId=${encodedRoom}`
  }

  private setupSocket(socket: WebSocket, signal: AbortSignal): Promise<boolean> {
    return new Promise((resolve, reject) => {
      let hasOpened = false
      signal.addEventListener('abort', () => reject(signal.reason))
      socket.binaryType = 'arraybuffer'
      socket.onopen = () => {
        hasOpened = true
        this.connectionClosed = false
        this.resetIdleTimer()
        this.startIntervals(socket)
        resolve(true)
      }
      socket.onclose = ({ code, reason }) => {
        const shouldReconnect = this.shouldReconnectIfClosed
        this.debugLog('Web Socket closed, code=%s reason=%s shouldReconnect=%s', code, reason, shouldReconnect)
        if (this.ws === socket && hasOpened) this.cleanup()
        if (!shouldReconnect) reject(new Error(`The relay closed the connection, code ${code}`))
        else if (hasOpened) this.connect().catch(() => {})
        else resolve(false)
      }
      socket.onerror = event => {
        const error = 'error' in event ? event.error : event
        this.debugLog('Web Socket Error %o', error)
        this.callRelayClientError({ type: RelayClientErrorType.SocketError, error })
        if (!this.shouldReconnectIfClosed) reject(error)
      }
      socket.onmessage = ({ data }) => {
        if (this.options.idleOptions.resetOnIncoming) this.resetIdleTimer()
        this.handleMessage(typeof data === 'string' ? data : new TextDecoder().decode(data))
      }
    })
  }

  private startIntervals(socket: WebSocket): void {
    const {
      autoConnectionRenewal,
      scheduledConnectionRenewal: renewal,
      keepAliveMessages,
      pingIntervalMs,
    } = this.options
    if (isDesktopSocket(socket)) this.watchPongs(socket, pingIntervalMs)
    if (autoConnectionRenewal && renewal) {
      const deadline = Date.now() + renewal.scheduledTimeMs
      this.every(renewal.checkIntervalMs, () => {
        if (!this.isIdle || Date.now() < deadline) return
        this.debugLog("Self-disconnecting, it's time to renew the connection")
        this.cleanup(false)
      })
    }
    const { enable, message, intervalMs = keepAliveInterval, skipOnIdle } = keepAliveMessages ?? {}
    if (enable && message !== undefined) {
      this.every(intervalMs, () => {
        if (this.isIdle && skipOnIdle) return
        resolved(message)
          .then(sent => this.sendMessage(sent))
          .catch(error => this.debugLog('No keep-alive message: %o', error))
      })
    }
  }

  private watchPongs(socket: DesktopSocket, interval: number): void {
    let pongArrived = true
    socket.on('pong', () => {
      pongArrived = true
    })
    this.every(interval, () => {
      if (pongArrived) {
        pongArrived = false
        socket.ping()
        return
      }
      this.debugLog('Web Socket did not receive pong! Closing port...')
      this.callRelayClientError({ type: RelayClientErrorType.PingPongError })
      this.cleanup(false)
    })
  }

  private every(interval: number, act: () => unknown): void {
    this.intervals.push(setInterval(act, interval))
  }

  /** Sends a message of any size. Without an open connection it is lost. */
  sendMessage(message: unknown): void {
    const { ws: socket } = this
    if (!socket || this.connectionClosed) {
      this.debugLog('Trying to send a message on an invalid ws or closed connection')
      return
    }
    const { idleOptions, messageSerializer, messageSizeOptions } = this.options
    if (idleOptions.resetOnOutgoing) this.resetIdleTimer()
    let parts: string[]
    try {
      parts = splitIntoParts(messageSerializer.serialize(message), messageSizeOptions.maxMessageSize)
    } catch (error) {
      this.debugLog('Message serialization error %o', error)
      this.callRelayClientError({ type: RelayClientErrorType.MessageSerialization, error })
      throw error
    }
    for (const part of parts) {
      if (isDesktopSocket(socket)) sendInFrames(socket, part, messageSizeOptions.maxFrameSize)
      else socket.send(part)
    }
  }

  private handleMessage(part: string): void {
    let message: unknown
    try {
      const text = this.incoming.add(part)
      if (text === undefined) return
      message = this.options.messageSerializer.deserialize(text)
    } catch (error) {
      this.debugLog('Message deserialization error %o', error)
      this.callRelayClientError({ type: RelayClientErrorType.MessageDeserialization, error })
      return
    }
    this.callMessage(message)
  }

  private resetIdleTimer(): void {
    if (this.isIdle) {
      this.debugLog('Relay client going out of idle mode')
      this.isIdle = false
      this.callIdle(false)
    }
    clearTimeout(this.idleTimer)
    this.idleTimer = setTimeout(() => {
      this.debugLog('Relay client going into idle mode...')
      this.isIdle = true
      this.callIdle(true)
    }, this.options.idleOptions.intervalMs)
  }

  /** Closes the socket. Unless its listeners are removed, its end brings the next connection. */
  private cleanup(removeListeners = true): void {
    const { ws: socket } = this
    this.ws = undefined
    this.connectPromise = undefined
    this.connectionClosed = true
    this.isIdle = true
    clearTimeout(this.idleTimer)
    for (const interval of this.intervals.splice(0)) clearInterval(interval)
    if (!socket) return
    try {
      if (removeListeners) {
        socket.onopen = null
        socket.onclose = null
        socket.onmessage = null
        // Outside a web view, an error that nobody hears would end the program.
        socket.onerror = () => {}
      }
      socket.close()
      if (removeListeners && isDesktopSocket(socket)) socket.terminate()
    } catch (error) {
      this.debugLog('Exception while cleaning web socket %o', error)
      this.callRelayClientError({ type: RelayClientErrorType.Cleanup, error })
    }
  }
}

async function resolved<Value>(given: Given<Value>): Promise<Value> {
  return typeof given === 'function' ? (given as () => Value | Promise<Value>)() : given
}

function isDesktopSocket(socket: object): socket is DesktopSocket {
  return 'ping' in socket
}

function sendInFrames(socket: DesktopSocket, part: string, maxFrameSize: number): void {
  for (let start = 0; start < part.length; start += maxFrameSize) {
    const end = start + maxFrameSize
    socket.send(part.slice(start, end), { fin: end >= part.length })
  }
}
