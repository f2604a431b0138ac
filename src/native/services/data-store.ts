import { anything, named, nothing, request, serviceTable, sticky, text } from './service-table.ts'

export enum DataStoreRequest {
  ConnectStore,
  GetDBKeyValue,
  SetDBKeyValue,
}

/** One table of a relational store. */
export interface StoreSchema {
  name: string
  columns: Record<string, StoreColumn>
  indices: StoreIndex[]
}

export interface StoreColumn {
  type: 'integer' | 'varchar' | 'simple-json' | 'datetime' | (string & {})
  primary?: boolean
  /** The service makes up the value. */
  generated?: boolean
  nullable?: boolean
  /** Stamped when the row is made. */
  createDate?: boolean
  /** Stamped whenever the row changes. */
  updateDate?: boolean
}

export interface StoreIndex {
  name: string
  columns: string[]
}

/** What an operation gave; `context` names the operation. */
export interface StoreResult {
  context: string
  result?: unknown
  [member: string]: unknown
}

const namespace = text('namespace')
const key = text('key')
const operation = named<{ context: string; data: unknown }>()

/** Relational stores, each used over one long request, and small values by namespace and key. */
export const dataStore = serviceTable('dataStore', DataStoreRequest, {
  connectStore: request(DataStoreRequest.ConnectStore, named<StoreSchema>()('storeSchema'))
    .streams(sticky(nothing('ready')), named<StoreResult>()('result'))
    .notifies(
      named<{ context: string; type: string; data: unknown }>()('executeGeneric'),
      named<{ context: string; query: string }>()('rawQuery'),
      operation('select'),
      operation('insert'),
      operation('update'),
      operation('delete'),
      nothing('close'),
    ),
  getByKey: request(DataStoreRequest.GetDBKeyValue, namespace, key).answers<unknown>(),
  setByKey: request(DataStoreRequest.SetDBKeyValue, namespace, key, anything('value')).answers<
    'inserted' | 'modified'
  >(),
})
