import type { SimulatorServer } from './index.ts'

/** The small file by which the app finds out whether the network reaches anything. */
export function reachability({ middlewares }: SimulatorServer): void {
  middlewares.use('/Tests/123456789ABCDEF.txt', (_request, response) => {
    response.setHeader('Cache-Control', 'no-store')
    response.end('reached')
  })
}
