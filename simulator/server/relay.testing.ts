import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { SimulatorServer } from './index.ts'
import { startLine } from './line.testing.ts'
import { relay } from './relay.ts'

/** For tests: a running relay behind a line that can be cut. */
export async function startRelay() {
  const http = createServer()
  relay({ httpServer: http, middlewares: { use: mount } } as unknown as SimulatorServer)
  function mount(path: string, handle: (...data: [...Parameters<RequestListener>, next: () => void]) => void) {
    http.on('request', (request, response) => {
      if (!request.url?.startsWith(path)) return
      request.url = request.url.slice(path.length)
      handle(request, response, () => response.writeHead(404).end())
    })
  }
  await new Promise<void>(resolve => http.listen(0, '127.0.0.1', resolve))
  const { port } = http.address() as AddressInfo
  const line = await startLine(port)
  const addresses = (at: number) => ({
    relayAPIURL: `http://127.0.0.1:${at}/v3/Api/Connector`,
    relayServerURL: `ws://127.0.0.1:${at}/v3/Api/Connector/ws`,
  })
  return {
    server: addresses(port),
    /** The same relay, reached over the line. */
    overLine: addresses(line.port),
    cutAfter: line.cutAfter,
    close() {
      line.close()
      http.closeAllConnections()
      http.close()
    },
  }
}
