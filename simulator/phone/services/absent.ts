import type { ServiceTable } from '#native/services'
import type { Handlers } from '../handlers.ts'

/** A service that only a store's computer has: every request fails, and says why. */
export function absent<Table extends ServiceTable>({ serviceName, requests }: Table): Handlers<Table> {
  const refuse = () => {
    throw new Error(`A phone has no service "${serviceName}"`)
  }
  return Object.fromEntries(Object.keys(requests).map(name => [name, refuse])) as unknown as Handlers<Table>
}
