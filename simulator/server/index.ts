import type { PreviewServer } from 'vite'
import { cloud } from './cloud.ts'
import { reachability } from './reachability.ts'
import { relay } from './relay.ts'

/** The server that also hands out the app's files. A service adds its routes to `middlewares`, its sockets to `httpServer`. */
export type SimulatorServer = Pick<PreviewServer, 'middlewares'> & { httpServer: PreviewServer['httpServer'] | null }

/** What phones reach over the network. */
const services: ((server: SimulatorServer) => void)[] = [cloud, reachability, relay]

export function joinServices(server: SimulatorServer): void {
  for (const join of services) join(server)
}
