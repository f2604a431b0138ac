import type { Socket } from 'socket.io-client'
import { VantrelEmitter } from './emitter.ts'
import { lastOutcomeOnly } from './service-transport.ts'
import { fromWireText } from './wire-text.ts'

/** The client's end of a socket that carries records as JSON text. */
export interface SocketConnection {
  /** The emitter is done whenever the socket has opened. */
  onMessage(listener: (record: Record<string, unknown>) => void): VantrelEmitter
  onError(listener: (error: unknown) => void): void
  onDisconnect(listener: (reason: unknown) => void): void
  /** Whether it will open again by itself after it was closed for that reason. */
  reconnects(reason: unknown): boolean
  send(text: string): void
  close(): void
}

export function openSocket(address: string, isNative: boolean): SocketConnection {
  return isNative ? new NativeSocketConnection(address) : new RealtimeSocketConnection(address)
}

/** A plain WebSocket. It does not reconnect. */
class NativeSocketConnection implements SocketConnection {
  private readonly socket: WebSocket

  constructor(address: string) {
    this.socket = new WebSocket(address)
  }

  onMessage(listener: (record: Record<string, unknown>) => void): VantrelEmitter {
    const opening = new VantrelEmitter()
    this.socket.onopen = () => {
      this.socket.onmessage = ({ data }) => listener(fromWireText(data))
      opening.callDone()
    }
    return opening
  }

  onError(listener: (error: unknown) => void): void {
    this.socket.onerror = listener
  }

  onDisconnect(listener: (reason: unknown) => void): void {
    this.socket.onclose = listener
  }

  reconnects(): boolean {
    return false
  }

  send(text: string): void {
    // A closed socket would drop the text without a word.
    if (this.socket.readyState !== WebSocket.OPEN) throw new Error(`The connection to ${this.socket.url} is closed`)
    this.socket.send(text)
  }

  close(): void {
    this.socket.close()
  }
}

/** A real-time socket, which reconnects unless the other side has closed it. Its library is loaded with the first one. */
class RealtimeSocketConnection implements SocketConnection {
  private readonly socket: Promise<Socket>

  constructor(address: string) {
    this.socket = import('socket.io-client').then(({ io }) =>
      io(address, { transports: ['websocket'], timeout: 60_000 }),
    )
  }

  onMessage(listener: (record: Record<string, unknown>) => void): VantrelEmitter {
    const opening = new VantrelEmitter(lastOutcomeOnly)
    this.use(socket => {
      socket.on('connect', () => void opening.callDone())
      socket.on('message', text => listener(fromWireText(text)))
    })
    return opening
  }

  onError(listener: (error: unknown) => void): void {
    this.use(socket => socket.on('connect_error', listener), listener)
  }

  onDisconnect(listener: (reason: unknown) => void): void {
    this.use(socket => socket.on('disconnect', listener))
  }

  reconnects(reason: unknown): boolean {
    return reason !== 'io server disconnect'
  }

  send(text: string): void {
    this.use(socket => socket.emit('message', text))
  }

  close(): void {
    this.use(socket => socket.close())
  }

  private use(action: (socket: Socket) => unknown, onFailure: (error: unknown) => void = () => {}): void {
    this.socket.then(action, onFailure)
  }
}
