import { startLine } from './line.testing.ts'
import { relay } from './relay.ts'
import { startServer } from './server.testing.ts'

/** For tests: a running relay behind a line that can be cut. */
export async function startRelay() {
  const server = await startServer(relay)
  const line = await startLine(server.port)
  const addresses = (at: number) => ({
    relayAPIURL: `http://127.0.0.1:${at}/v3/Api/Connector`,
    relayServerURL: `ws://127.0.0.1:${at}/v3/Api/Connector/ws`,
  })
  return {
    server: addresses(server.port),
    /** The same relay, reached over the line. */
    overLine: addresses(line.port),
    cutAfter: line.cutAfter,
    close() {
      line.close()
      server.close()
    },
  }
}
