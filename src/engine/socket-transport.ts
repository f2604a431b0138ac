import type { Server } from 'socket.io'
import { io, type Socket } from 'socket.io-client'
import type { ViewerParameters } from '#contracts'
import { admitsOrigin, type CrossOriginSetting } from '#shared'
import { TidewellTransport, type ViewTree } from './view-transport.ts'

export interface SocketTransportOptions {
  host?: string
  port?: number
  /** The web pages that may join besides those of this machine. */
  cors?: CrossOriginSetting
}

/** Joins an engine and its displays across processes. The engine's side is the server and runs outside a browser. */
export class SocketTransport extends TidewellTransport {
  private readonly address: { host: string; port: number }
  private __socket: Server | Socket | undefined

  constructor(private readonly __connectionOptions: SocketTransportOptions = {}) {
    super()
    const { host = '127.0.0.1', port = 3000 } = __connectionOptions
    this.address = { host, port }
  }

  protected async internalInitializeAsEngine(): Promise<void> {
    void this.serve()
  }

  private async serve(): Promise<void> {
    // Named at run time, so that no page carries a server.
    const modules = { http: 'node:http', sockets: 'socket.io' }
    const [{ createServer }, { Server }] = await Promise.all([
      import(/* @vite-ignore */ modules.http) as Promise<typeof import('node:http')>,
      import(/* @vite-ignore */ modules.sockets) as Promise<typeof import('socket.io')>,
    ])
    const http = createServer()
    const { cors } = this.__connectionOptions
    const server = new Server(http, {
      cors,
      allowRequest: ({ headers }, decide) => decide(null, admitsOrigin(headers.origin, cors)),
    })
    server.on('connection', display => {
      display.on('view_event', ({ uid, eventName, eventData }) => {
        for (const listener of this.viewEventListeners) listener(uid, eventName, eventData)
      })
      display.on('view_done', ({ uid, output }) => {
        for (const listener of this.viewDoneListeners) listener(uid, output)
      })
      display.on('view_sync', () => {
        for (const listener of this.viewSyncListeners) listener()
      })
    })
    http.listen(this.address.port, this.address.host)
    this.__socket = server
  }

  protected async internalInitializeAsDisplay(): Promise<this> {
    const { host, port } = this.address
    const client = io(`http://${host}:${port}`)
    this.__socket = client
    // Also after every reconnection: whatever was missed meanwhile is in the tree that the engine answers with.
    client.on('connect', () => this.sendViewSync())
    client.on('view_tree', ({ tree }) => {
      for (const listener of this.viewStackUpdateListeners) listener(tree)
    })
    client.on('viewer_parameters', ({ parameters }) => {
      for (const listener of this.viewerParametersListeners) listener(parameters)
    })
    return this
  }

  sendViewTree(tree: ViewTree): void {
    this.__socket?.emit('view_tree', { tree })
  }

  sendViewerParameters(parameters: ViewerParameters): void {
    this.__socket?.emit('viewer_parameters', { parameters })
  }

  sendViewEvent(uid: string, eventName: string, eventData?: unknown): void {
    this.__socket?.emit('view_event', { uid, eventName, eventData })
  }

  sendViewDone(uid: string, output?: unknown): void {
    this.__socket?.emit('view_done', { uid, output })
  }

  sendViewSync(): void {
    this.__socket?.emit('view_sync', {})
  }
}
