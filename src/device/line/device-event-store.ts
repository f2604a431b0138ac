import type { StoreConnection, StoreSchema } from '#native'
import { debugLog } from '#shared'
import { apiRoot } from '../facade/api-root.ts'

export const log = debugLog('qor:vantrel:selvik:local-database')

const nullable = true

/** What happens to each phone on the line, and which cells of its pallets are taken. */
export const DeviceEventStoreSchema: StoreSchema = {
  name: 'selvik_device_events',
  columns: {
    id: { type: 'integer', primary: true, generated: true },
    eventType: { type: 'varchar', nullable: false },
    deviceId: { type: 'varchar', nullable },
    pallet: { type: 'integer', nullable },
    cell: { type: 'integer', nullable },
    userName: { type: 'varchar', nullable: false },
    result: { type: 'varchar', nullable: false },
    resultReason: { type: 'varchar', nullable },
    data: { type: 'simple-json', nullable },
    startTime: { type: 'datetime', nullable: false },
    endTime: { type: 'datetime', nullable },
    inserted: { type: 'datetime', createDate: true },
    updated: { type: 'datetime', updateDate: true },
  },
  indices: [
    { name: 'IDX_DEVICEID', columns: ['deviceId'] },
    { name: 'IDX_PALLET', columns: ['pallet'] },
    { name: 'IDX_CELL', columns: ['cell'] },
    { name: 'IDX_EVENTTYPE', columns: ['eventType'] },
    { name: 'IDX_STARTIME', columns: ['startTime'] },
    { name: 'IDX_ENDTIME', columns: ['endTime'] },
    { name: 'IDX_INSERTED', columns: ['inserted'] },
    { name: 'IDX_UPDATED', columns: ['updated'] },
  ],
}

/** The open store: all that work on the line share it. */
interface DeviceEventStore {
  query<Row>(query: string): Promise<Row[]>
  save(row: object): Promise<void>
}

let opening: Promise<DeviceEventStore> | undefined

/** The store, which is opened anew once its connection has failed or ended. */
export function openStore(): Promise<DeviceEventStore> {
  opening ??= new Promise((resolve, reject) => {
    const connection = apiRoot.api.dataStore.connectStore(DeviceEventStoreSchema)
    connection.ready(() => resolve(storeOver(connection)))
    const fail = (error: unknown) => {
      log('Connection error: ', error)
      opening = undefined
      reject(new Error('Failed to connect to store'))
    }
    connection.always(fail).catch(fail)
  })
  return opening
}

function storeOver(connection: StoreConnection): DeviceEventStore {
  return {
    query: async <Row>(query: string) => ((await connection.rawQuery(query)).result ?? []) as Row[],
    save: async row => void (await connection.executeGeneric('save', [row])),
  }
}
