/*
 * Keeps single values by namespace and key, and rows by table name, both in the phone's state. A
 * connected store serves its requests until it is closed, stopped or asked for SQL.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const dataStore: Handlers<typeof serviceTables.dataStore> = {
  getByKey: ({ namespace, key }, { now }) => now.values[namespace]?.[key] ?? null,
  setByKey({ namespace, key, value }, { now, change }) {
    const stored = now.values[namespace]
    change({ values: { ...now.values, [namespace]: { ...stored, [key]: value } } })
    // stored was taken before the change, so it still tells whether the key was there already.
    return stored && key in stored ? 'modified' : 'inserted'
  },

  /** Keeps rows; there is no engine here that could run SQL. */
  async connectStore({ storeSchema: { name } }, call) {
    // Read through call.now each time, so that rows saved by earlier requests are counted.
    const rows = () => call.now.tables[name] ?? []
    call.hear('executeGeneric', ({ context, type, data }) => {
      if (type !== 'save') return call.fire('result', { context, result: [] })
      // With two rows in the table, two new ones get the ids 3 and 4. A row that brings its own id
      // keeps it, as it is spread last.
      const saved = (data as Record<string, unknown>[]).map((row, position) => ({
        id: rows().length + position + 1,
        ...row,
      }))
      call.change({ tables: { ...call.now.tables, [name]: [...rows(), ...saved] } })
      call.fire('result', { context, result: saved })
    })
    const failure = new Promise<never>((_, reject) => {
      call.hear('rawQuery', () => reject(new Error('The simulated phone runs no SQL')))
    })
    const closed = new Promise<void>(resolve => call.hear('close', resolve))
    // Comes after the hear calls, so that requests prompted by it find their listeners.
    call.fire('ready')
    await Promise.race([closed, failure, call.stopped()])
  },
}
