import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'
import { hasLocalStorage, type LocalStorageAccessor, localStorageAccessor } from './local-storage.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    dataStore: DataStoreApi
  }
}

/** What the app remembers: in the web view, or in the phone's own data store. */
export class DataStoreApi extends clientApi('dataStore', { emitters: 'all' }) {
  hasLocalStorage(): boolean {
    return hasLocalStorage()
  }

  localStorage<Entries extends object>(key: string, defaults: Entries): LocalStorageAccessor<Entries> {
    if (!hasLocalStorage()) throw new Error('No Local Storage Support')
    return localStorageAccessor(key, defaults)
  }
}
registerApi(DataStoreApi)
