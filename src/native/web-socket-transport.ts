import type { Server, Socket } from 'socket.io'
import { admitsOrigin, type CrossOriginSetting, debugLog } from '#shared'
import { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'
import { type Mixin, type OutgoingRecord, ServiceTransport } from './service-transport.ts'
import type { ServiceResponseRecord } from './services/wire-records.ts'
import { NativeSocketConnection, RealtimeSocketConnection, type SocketConnection } from './socket-connection.ts'
import { fromWireText, toWireText } from './wire-text.ts'

const log = debugLog('qor:shared:servicesTransport')

interface SocketInfo {
  protocol?: string
  hostname?: string
  port?: number
  /** Lets other machines reach a service. */
  globalAccess?: boolean
  /** The web pages that may use a service besides those of this machine. */
  cors?: CrossOriginSetting
  /** "native" for a plain WebSocket, which does not reconnect. */
  socketType?: string
}

/** Carries records over a socket: to a service elsewhere or, on a desktop, from the clients of one that runs here. */
export class WebSocketTransport extends ServiceTransport {
  static override readonly transportName = 'webSocket'
  private readonly protocol: string
  private readonly port: number
  private readonly globalAccess: boolean
  private socket: SocketConnection | Server | undefined

  constructor(connectionInfo?: SocketInfo & Record<string, unknown>, mixins?: readonly Mixin[]) {
    super(connectionInfo, mixins)
    const { protocol = 'ws', port = 3339, globalAccess = false } = connectionInfo ?? {}
    this.protocol = protocol
    this.port = port
    this.globalAccess = globalAccess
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
    const Connection = socketType === 'native' ? NativeSocketConnection : RealtimeSocketConnection
    const socket = new Connection(`${this.protocol}://${hostname}:${this.port}`)
    this.socket = socket
    const opening = socket.onMessage(record => this.onResponse(record))
    socket.onError(() => {
      opening.callError(new Error(`Failed to connect to host ${hostname}, on port ${this.port}`))
    })
    socket.onDisconnect(reason => {
      this.callDisconnected(reason)
      if (socketType === 'native') this.failRunningCalls(new Error(`The connection to host ${hostname} is closed`))
    })
    socket.onReconnect(() => void this.callReconnected())
    return opening
  }

  protected override initializeAsServer({ cors }: SocketInfo = {}): VantrelEmitter {
    return emitterCoroutine(async () => {
      // Named at run time, so that no page carries a server.
      const modules = { http: 'node:http', sockets: 'socket.io' }
      const { createServer } = (await import(/* @vite-ignore */ modules.http)) as typeof import('node:http')
      const { Server } = (await import(/* @vite-ignore */ modules.sockets)) as typeof import('socket.io')
      const http = createServer()
      const server = new Server(http, {
        transports: ['websocket'],
        allowRequest: ({ headers }, decide) => decide(null, admitsOrigin(headers.origin, cors)),
      })
      server.on('connection', client => {
        client.on('message', text => this.onRequest(fromWireText(text), client))
      })
      this.socket = server
      const port = this.port || 3339
      const address = this.globalAccess ? '0.0.0.0' : '127.0.0.1'
      await new Promise<void>((resolve, reject) => http.on('error', reject).listen(port, address, resolve))
      log('listening on %s://%s:%d', this.protocol, address, port)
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
    this.socket?.close()
    this.socket = undefined
    return VantrelEmitter.immediate(undefined)
  }
}
