import { apiRoot, type LocalStorageAccessor } from '#device'

/** What is remembered where the web view has no storage. */
const untilThePageCloses = new Map<string, object>()

/** What the app remembers for a configuration domain, from one start to the next or, without storage, until its page closes. */
export function memoryOf<Entries extends object>(domain: string, defaults: Entries): LocalStorageAccessor<Entries> {
  const { dataStore } = apiRoot.api
  if (dataStore.hasLocalStorage()) return dataStore.localStorage(domain, defaults)
  const read = (): Entries => structuredClone({ ...defaults, ...untilThePageCloses.get(domain) })
  return {
    getEntry: async name => read()[name],
    async updateStorage(changes) {
      untilThePageCloses.set(domain, { ...read(), ...changes })
      return true
    },
  }
}
