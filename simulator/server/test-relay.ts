/*
 * Starts a real relay on one port and a plain TCP forwarder, the line, on another. The same relay
 * is thus reached directly through server, or through overLine, where cutAfter can break the
 * connection partway through a message. The relay has to listen first, because the line needs its
 * port as target.
 */
import { createServer, type RequestListener } from 'node:http'
import { type AddressInfo, connect, createServer as createTcpServer, type Socket } from 'node:net'
import type { SimulatorServer } from './index.ts'
import { relay } from './relay.ts'

type Direction = 'up' | 'down'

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

/** Passes connections on, and cuts them in the middle of what travels. */
async function startLine(target: number) {
  const ends = new Set<Socket>()
  // Bytes that may still pass, counted per direction over all connections together. Infinity means
  // that no cut is planned: taking away from it leaves Infinity.
  const left = { up: Number.POSITIVE_INFINITY, down: Number.POSITIVE_INFINITY }
  const cut = () => {
    for (const end of ends) end.destroy()
    ends.clear()
  }
  const pass = (from: Socket, to: Socket, direction: Direction) => {
    ends.add(from)
    // Without a listener, an error on a socket would be thrown and end the process. A close
    // follows the error anyway and ends the other side.
    from.on('error', () => {})
    from.on('close', () => to.end())
    from.on('data', (data: Buffer) => {
      // After cutAfter(10, 'up'), a chunk of 6 passes and leaves 4. Of the next 8 just 4 pass, the
      // count falls to -4, and the cut follows.
      const passing = data.subarray(0, left[direction])
      left[direction] -= data.length
      if (left[direction] >= 0) to.write(passing)
      else {
        // Set back before the cut, so that connections made afterwards pass freely.
        left[direction] = Number.POSITIVE_INFINITY
        // Cutting waits for the write's callback: destroying the socket at once could lose these
        // last bytes.
        to.write(passing, cut)
      }
    })
  }
  const server = createTcpServer(near => {
    const far = connect(target, '127.0.0.1')
    pass(near, far, 'up')
    pass(far, near, 'down')
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  return {
    port: (server.address() as AddressInfo).port,
    /** Cuts every connection once so many more bytes have passed in that direction. */
    cutAfter(bytes: number, direction: Direction) {
      left[direction] = bytes
    },
    close() {
      cut()
      server.close()
    },
  }
}
