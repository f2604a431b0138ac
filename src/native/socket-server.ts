import { admitsOrigin, type CrossOriginSetting, debugLog } from '#shared'
import { fromWireText } from './wire-text.ts'

const log = debugLog('qor:shared:servicesTransport')

interface ServerOptions {
  protocol: string
  port: number
  /** Lets other machines reach the service. */
  globalAccess: boolean
  cors?: CrossOriginSetting | undefined
}

/** Waits for the clients of a service, and hands on their records with the socket that the answers go to. */
export async function serveSockets(
  { protocol, port, globalAccess, cors }: ServerOptions,
  onRecord: (record: Record<string, unknown>, client: unknown) => void,
) {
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
    client.on('message', text => onRecord(fromWireText(text), client))
  })
  const address = globalAccess ? '0.0.0.0' : '127.0.0.1'
  await new Promise<void>((resolve, reject) => http.on('error', reject).listen(port, address, resolve))
  log('listening on %s://%s:%d', protocol, address, port)
  return server
}
