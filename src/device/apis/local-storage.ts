import { debugLog, isRecord } from '#shared'

const log = debugLog('qor:device:storage')

/** One record kept in the web view's local storage. */
export interface LocalStorageAccessor<Entries extends object> {
  getEntry<Name extends keyof Entries>(name: Name): Promise<Entries[Name]>
  /** Writes these members; the others stay. False where the storage is full: no journey ends for what can't be remembered. */
  updateStorage(changes: Partial<Entries>): Promise<boolean>
}

export function hasLocalStorage(): boolean {
  try {
    return Boolean(globalThis.localStorage)
  } catch {
    // A web view that forbids local storage throws.
    return false
  }
}

/** The record under the key, laid over the defaults. Every call reads it anew, for others may have written it. */
export function localStorageAccessor<Entries extends object>(
  key: string,
  defaults: Entries,
): LocalStorageAccessor<Entries> {
  const read = (): Entries => ({ ...structuredClone(defaults), ...parse(localStorage.getItem(key)) })
  return {
    getEntry: async name => read()[name],
    async updateStorage(changes) {
      try {
        localStorage.setItem(key, JSON.stringify({ ...read(), ...changes }))
        return true
      } catch (error) {
        log(error)
        return false
      }
    },
  }
}

function parse(text: string | null): object {
  try {
    const stored: unknown = JSON.parse(text ?? '')
    return isRecord(stored) ? stored : {}
  } catch {
    return {}
  }
}
