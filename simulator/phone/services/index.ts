import { type ServiceName, serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'
import { absent } from './absent.ts'

type PhoneServices = { [Name in ServiceName]: Handlers<(typeof serviceTables)[Name]> }

/** Every file here exports a service's handlers under the service's name, or a function that makes them for one phone. */
const modules = import.meta.glob<Record<string, unknown>>(['./*.ts', '!./*.test.ts'], { eager: true })
const present: Record<string, unknown> = Object.assign({}, ...Object.values(modules))

/** What answers each service of one phone. Those that no file has are absent. */
export function phoneServices(): PhoneServices {
  const services = Object.entries(serviceTables).map(([name, table]) => {
    const handlers = present[name] ?? absent(table)
    return [name, typeof handlers === 'function' ? handlers() : handlers]
  })
  return Object.fromEntries(services)
}
