import { isRecord } from '#shared'

/** One record kept in the web view's local storage. */
export interface LocalStorageAccessor<Entries extends object> {
  getEntry<Name extends keyof Entries>(name: Name): Promise<Entries[Name]>
  /** Writes these members; the others stay. */
  updateStorage(changes: Partial<Entries>): Promise<true>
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
      localStorage.setItem(key, JSON.stringify({ ...read(), ...changes }))
      return true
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
