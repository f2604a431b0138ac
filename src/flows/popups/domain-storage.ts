import { memoryOf } from '../toolkit/index.ts'

/** Small values that the phone remembers for one configuration domain. */
export interface DomainStorage {
  get(key: string): Promise<unknown>
  set(key: string, value: string): Promise<unknown>
}

export function createDomainStorage(domain: string): DomainStorage {
  const storage = memoryOf<Record<string, unknown>>(domain, {})
  return { get: storage.getEntry, set: (key, value) => storage.updateStorage({ [key]: value }) }
}
