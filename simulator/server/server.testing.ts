/*
 * Runs the given services on a bare HTTP server at 127.0.0.1. Services get just httpServer and
 * middlewares.use, hence the cast, and join before the server listens.
 */
import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { SimulatorServer } from './index.ts'

/** For tests: some of what phones reach over the network, on a free port. */
export async function startServer(...services: ((server: SimulatorServer) => void)[]) {
  const http = createServer()
  const mount = (path: string, handle: (...data: [...Parameters<RequestListener>, next: () => void]) => void) =>
    http.on('request', (request, response) => {
      if (!request.url?.startsWith(path)) return
      // Handlers see what follows their mount: /relay/ws mounted at /relay arrives as /ws.
      request.url = request.url.slice(path.length)
      handle(request, response, () => response.writeHead(404).end())
    })
  for (const join of services) join({ httpServer: http, middlewares: { use: mount } } as unknown as SimulatorServer)
  await new Promise<void>(resolve => http.listen(0, '127.0.0.1', resolve))
  const { port } = http.address() as AddressInfo
  return {
    port,
    origin: `http://127.0.0.1:${port}`,
    close() {
      // close() by itself waits for connections that are still busy, so they are ended first.
      http.closeAllConnections()
      http.close()
    },
  }
}
