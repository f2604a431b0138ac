import type { Server, Socket } from 'socket.io'
import { type CrossOriginSetting, sleep } from '#shared'
import { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'
import { lastOutcomeOnly, type Mixin, type OutgoingRecord, ServiceTransport } from './service-transport.ts'
import type { ServiceResponseRecord } from './services/wire-records.ts'
import type { openSocket, SocketConnection } from './socket-connection.ts'
import { toWireText } from './wire-text.ts'

type OpenSocket = typeof openSocket

/** Between attempts to reach a service that is gone, in milliseconds. After a loss the first comes at once. */
const retryInterval = 3000

interface SocketInfo {
  protocol?: string
  hostname?: string
  port?: number
  /** Lets other machines reach a service. */
  globalAccess?: boolean
  /** The web pages that may use a service besides those of this machine. */
  cors?: CrossOriginSetting
  /** "native" for a plain WebSocket. */
  socketType?: string
}

/** Carries records over a socket: to a service elsewhere or, on a desktop, from the clients of one that runs here. */
export class WebSocketTransport extends ServiceTransport {
  static override readonly transportName = 'webSocket'
  private readonly protocol: string
  private readonly port: number
  private readonly globalAccess: boolean
  /** Aborts when the client's end is shut down. */
  private line: AbortController | undefined
  private socket: SocketConnection | Server | undefined

  constructor(connectionInfo?: SocketInfo & Record<string, unknown>, mixins?: readonly Mixin[]) {
    super(connectionInfo, mixins)
    const { protocol = 'ws', port = 3339, globalAccess = false } = connectionInfo ?? {}
    this.protocol = protocol
    this.port = port || 3339
    this.globalAccess = globalAccess
  }

  protected override get triesAgain(): boolean {
    return true
  }

  protected override internalGetConnectionInfo(): VantrelEmitter {
    return emitterCoroutine(async () => {
      const { machineHostName } = await import('./machine-host-name.ts')
      return { hostname: machineHostName, protocol: this.protocol, port: this.port }
    })
  }

  protected override initializeAsClient(connectionInfo: SocketInfo | undefined): VantrelEmitter {
    if (!connectionInfo) return failedEmitter(new Error('A webSocket transport needs to know where to connect'))
    const { hostname, socketType } = connectionInfo
    const isNative = socketType === 'native'
    const line = new AbortController()
    this.line = line
    const opening = new VantrelEmitter(lastOutcomeOnly)
    let isLost = false

    const connect = (openSocket: OpenSocket) => {
      if (line.signal.aborted) return
      const socket = openSocket(`${this.protocol}://${hostname}:${this.port}`, isNative)
      this.socket = socket
      let openedAt: number | undefined
      const opened = socket.onMessage(record => this.onResponse(record))
      opened.done(() => {
        openedAt = Date.now()
        if (isLost) this.regainConnection()
        isLost = false
        opening.callDone()
      })
      socket.onError(() => {
        isLost = true
        opening.callError(new Error(`Failed to connect to host ${hostname}, on port ${this.port}`))
      })
      socket.onDisconnect(async reason => {
        if (line.signal.aborted) return
        if (openedAt) this.loseConnection(reason)
        isLost = true
        if (socket.reconnects(reason)) return
        const lasted = Date.now() - (openedAt ?? Date.now())
        await sleep(lasted > retryInterval ? 0 : retryInterval, line.signal)
        connect(openSocket)
      })
    }
    import('./socket-connection.ts')
      .then(({ openSocket }) => connect(openSocket))
      .catch(error => opening.callError(error))
    return opening
  }

  protected override initializeAsServer({ cors }: SocketInfo = {}): VantrelEmitter {
    return emitterCoroutine(async () => {
      const { serveSockets } = await import('./socket-server.ts')
      const { protocol, port, globalAccess } = this
      this.socket = await serveSockets({ protocol, port, globalAccess, cors }, (record, client) => {
        this.onRequest(record, client)
      })
    })
  }

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    if (!this.socket) return failedEmitter(new Error('socket not initialized in sendRequest call'))
    try {
      this.socket.send(toWireText(record))
      return VantrelEmitter.immediate(undefined)
    } catch (error) {
      return failedEmitter(error)
    }
  }

  protected override sendResponse(record: ServiceResponseRecord, client: unknown): VantrelEmitter {
    if (!client) return failedEmitter(new Error('client socket not initialized in sendResponse call'))
    ;(client as Socket).send(toWireText(record))
    return VantrelEmitter.immediate(undefined)
  }

  protected override shutdownAsClient(): VantrelEmitter {
    return this.internalShutdown()
  }

  protected override shutdownAsServer(): VantrelEmitter {
    return this.internalShutdown()
  }

  private internalShutdown(): VantrelEmitter {
    this.line?.abort()
    this.socket?.close()
    this.failRunningCalls(new Error(`The connection to the service "${this.serviceName}" is closed`))
    this.socket = undefined
    return VantrelEmitter.immediate(undefined)
  }
}
