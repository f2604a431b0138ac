import type { ServiceName } from '#native/services'
import { phoneServices } from '../../phone/services/index.ts'

/**
 * What answers each service of the store's computer. Every file here exports the handlers of one that only such a computer has,
 * or answers differently, under the service's name. The others are those of a phone.
 */
export function computerServices(): ReturnType<typeof phoneServices> {
  const modules = import.meta.glob<Partial<Record<ServiceName, object>>>(['./*.ts', '!./index.ts'], { eager: true })
  return Object.assign(phoneServices(), ...Object.values(modules))
}
