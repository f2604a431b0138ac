import { generateGuid } from '#shared'
import type { VantrelEmitter } from '../emitter.ts'
import { clientOf } from '../service-client.ts'
import { dataStore, type StoreResult, type StoreSchema } from '../services/data-store.ts'

const { connectStore, getByKey, setByKey } = dataStore.requests

/** Stores on the phone: tables that take SQL, and small values by namespace and key. */
export class DataStoreClient extends clientOf({ ...dataStore, requests: {} }) {
  /** Opens a table. Operations may follow once the connection is `ready`. */
  connectStore(schema: StoreSchema) {
    const connection = this.send(connectStore, schema)
    const handle: VantrelEmitter<unknown, { ready: void; close: void }> = connection

    /** Tells the service what to do and waits for the result that names this operation. */
    const operate = (name: string, data: Record<string, unknown>) =>
      new Promise<StoreResult>((resolve, reject) => {
        const context = generateGuid()
        const settle = (outcome: () => void) => {
          connection.offResult(onResult).offError(onFailure).offCatch(onFailure).offDone(onEnd)
          outcome()
        }
        const onResult = (result: StoreResult) => {
          if (result.context === context) settle(() => resolve(result))
        }
        const onFailure = (error: unknown) => settle(() => reject(error))
        const onEnd = () => onFailure(new Error('The connection to the store has ended'))
        connection.result(onResult).error(onFailure).catch(onFailure).done(onEnd)
        connection.getHandlersForName(name).resolver({ context, ...data })
      })

    // The operations take the place of the notifications that they send.
    return Object.assign(handle, {
      /** Such as "save" with a list of the rows to keep. */
      executeGeneric: (type: string, data: unknown) => operate('executeGeneric', { type, data }),
      /** Sends the text as it is: whoever puts values into it quotes them. */
      rawQuery: (query: string) => operate('rawQuery', { query }),
      select: (data: unknown) => operate('select', { data }),
      insert: (data: unknown) => operate('insert', { data }),
      update: (data: unknown) => operate('update', { data }),
      delete: (data: unknown) => operate('delete', { data }),
    })
  }

  /** The small values of one namespace. */
  databaseStorage(namespace: string): NamespaceStorage {
    if (namespace && typeof namespace !== 'string') throw new Error('namespace must be a valid string')
    return {
      getByKey: key => {
        if (key && typeof key !== 'string') throw new Error('key must be a valid string')
        return this.send(getByKey, namespace, key)
      },
      setByKey: (key, value) => this.send(setByKey, namespace, key, value),
    }
  }
}

/** An open table of the phone's data store. */
export type StoreConnection = ReturnType<DataStoreClient['connectStore']>

export interface NamespaceStorage {
  getByKey(key: string): VantrelEmitter
  setByKey(key: string, value: unknown): VantrelEmitter
}
