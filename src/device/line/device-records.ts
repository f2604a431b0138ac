import { generateGuid } from '#shared'
import { log, openStore } from './device-event-store.ts'
import { sql } from './sql.ts'

export const TEST_PREFIX = 'test/'
export const INTERNAL_PREFIX = 'internal/'
export const ACTION_PREFIX = 'action/'

export const eventTypeOfTest = (name: string) => TEST_PREFIX + name
export const eventTypeOfInternal = (name: string) => INTERNAL_PREFIX + name
export const eventTypeOfAction = (name: string) => ACTION_PREFIX + name

/** The name behind the prefix; nothing for an event of another family. */
const nameBehind = (prefix: string) => (eventType: string) =>
  eventType.startsWith(prefix) ? eventType.slice(prefix.length) : undefined
export const testFromEventType = nameBehind(TEST_PREFIX)
export const internalFromEventType = nameBehind(INTERNAL_PREFIX)
export const actionFromEventType = nameBehind(ACTION_PREFIX)

const occupancy = eventTypeOfInternal('occupancy')
const unloaded = eventTypeOfInternal('device_unloaded')
const pull = eventTypeOfAction('quarvel_pull')
const adr = eventTypeOfAction('adr')
const receivingFinished = eventTypeOfAction('doc_receiving_finished')

const lastCell = 15
const success = 'Success'

/** Where a phone is between the dock and its way out. */
export enum DeviceStatus {
  UNKNOWN,
  ONGOING,
  FINISHED,
  RECEIVED,
}

/** One thing that happened to a phone on the line. */
export interface DeviceEventRecord {
  id?: number
  eventType: string
  deviceId?: string | null
  pallet?: number | null
  cell?: number | null
  userName: string
  result: string
  resultReason?: string | null
  data?: Record<string, unknown> | null
  startTime: string
  endTime?: string | null
  inserted?: string
  updated?: string
}

/** The members of a record that its writer gives. */
type EventFields = Partial<DeviceEventRecord> & Pick<DeviceEventRecord, 'result' | 'startTime'>

export interface DeviceLatestInfo {
  status: DeviceStatus
  program: unknown
  make: unknown
  model: unknown
  /** Known by this name to whoever reads it. */
  opertingSystem: unknown
  testEvents: DeviceEventRecord[]
  internalEvents: DeviceEventRecord[]
  actionEvents: DeviceEventRecord[]
}

/** Gives a pallet the cells that it lacks, all of them free. */
export async function initializeCellOccupancyStatus(pallet: number): Promise<void> {
  const now = new Date().toISOString()
  const store = await openStore()
  try {
    const answer = await store.query(sql`
      WITH RECURSIVE cells(number) AS (SELECT 0 UNION ALL SELECT number + 1 FROM cells WHERE number < ${lastCell})
      INSERT INTO selvik_device_events (eventType, pallet, cell, userName, result, data, startTime, endTime)
      SELECT ${occupancy}, ${pallet}, number, 'Selvik', ${success}, '{"occupied":false}', ${now}, ${now} FROM cells
      WHERE NOT EXISTS (
        SELECT 1 FROM selvik_device_events WHERE eventType = ${occupancy} AND pallet = ${pallet} AND cell = number
      )`)
    log(`Initialized cell occupancy for pallet ${pallet}. Result: ${JSON.stringify(answer)}`)
  } catch (error) {
    log(`Could not initialize cell occupancy for pallet ${pallet}: `, error)
    throw error
  }
}

/** Takes a free cell of the pallet for whoever asks, and for nobody else. Null where all are taken. */
export async function findAndReserveFreeCell(pallet: number): Promise<number | null> {
  const reservation = generateGuid()
  const store = await openStore()
  try {
    await store.query(sql`
      UPDATE selvik_device_events
      SET data = json_set(data, '$.occupied', json('true'), '$.guid', ${reservation})
      WHERE id = (
        SELECT id FROM selvik_device_events
        WHERE eventType = ${occupancy} AND pallet = ${pallet} AND NOT json_extract(data, '$.occupied')
        ORDER BY id LIMIT 1
      )`)
    const rows = await store.query<{ cell: unknown }>(sql`
      SELECT cell FROM selvik_device_events
      WHERE eventType = ${occupancy} AND pallet = ${pallet}
        AND json_extract(data, '$.occupied') AND json_extract(data, '$.guid') = ${reservation}`)
    log(`Free cell found: ${JSON.stringify(rows)}`)
    const cell = rows[0]?.cell
    return typeof cell === 'number' ? cell : null
  } catch (error) {
    console.error(error)
    throw error
  }
}

/** What the last thing says that the phone went through successfully. */
export async function deviceLatestStatus(deviceId: string): Promise<DeviceStatus> {
  const store = await openStore()
  const [latest] = await store.query<DeviceEventRecord>(sql`
    SELECT eventType, data FROM selvik_device_events
    WHERE deviceId = ${deviceId} AND endTime IS NOT NULL AND result = ${success}
    ORDER BY julianday(endTime) DESC LIMIT 1`)
  if (!latest) return DeviceStatus.UNKNOWN
  const { eventType, data } = withData(latest)
  if (eventType === receivingFinished && data?.forwardingToSelvik === true) return DeviceStatus.RECEIVED
  return eventType === unloaded ? DeviceStatus.FINISHED : DeviceStatus.ONGOING
}

export async function deleteAllDeviceRecords(deviceId: string): Promise<void> {
  const store = await openStore()
  await store.query(sql`DELETE FROM selvik_device_events WHERE deviceId = ${deviceId}`)
}

/** In the order in which they began. */
export async function getAllDeviceRecords(deviceId: string): Promise<DeviceEventRecord[]> {
  const store = await openStore()
  const rows = await store.query<DeviceEventRecord>(sql`
    SELECT * FROM selvik_device_events WHERE deviceId = ${deviceId} ORDER BY julianday(startTime), id`)
  return rows.map(withData)
}

/** The phones on the pallet that have not been taken off it. */
export async function getOngoingDevicesForPallet(pallet: number): Promise<{ cellId: number; deviceId: string }[]> {
  const store = await openStore()
  return store.query(sql`
    SELECT cell AS cellId, deviceId FROM (
      SELECT cell, deviceId, eventType, row_number() OVER (PARTITION BY cell ORDER BY julianday(endTime) DESC) AS place
      FROM selvik_device_events
      WHERE pallet = ${pallet} AND cell IS NOT NULL AND deviceId IS NOT NULL AND endTime IS NOT NULL
        AND result = ${success}
    )
    WHERE place = 1 AND eventType <> ${unloaded} ORDER BY cell`)
}

export async function updateDeviceRecords(_one?: unknown, _other?: unknown): Promise<never> {
  throw new Error('Not implemented')
}

/** What is known of a phone on the line, with all that happened to it. */
export async function deviceLatestInfo(deviceId: string): Promise<DeviceLatestInfo> {
  const records = await getAllDeviceRecords(deviceId)
  const ofType = (eventType: string, name: string) => {
    const record = records.find(each => each.eventType === eventType)
    if (!record) throw new Error(`No ${name} record for device ${deviceId}`)
    return record.data ?? {}
  }
  const { SelvikLineReceipt: receipt } = ofType(pull, 'Quarvel Pull')
  const { Make: make, Model: model, OperatingSystem: opertingSystem } = ofType(adr, 'ADR')
  const ofFamily = (prefix: string) => records.filter(({ eventType }) => eventType.startsWith(prefix))
  return {
    status: await deviceLatestStatus(deviceId),
    program: (receipt as { Program?: unknown } | undefined)?.Program,
    make,
    model,
    opertingSystem,
    testEvents: ofFamily(TEST_PREFIX),
    internalEvents: ofFamily(INTERNAL_PREFIX),
    actionEvents: ofFamily(ACTION_PREFIX),
  }
}

/** What the fields say counts, the type of the event included. */
export async function addTestEvent(name: string, fields: EventFields): Promise<void> {
  const store = await openStore()
  await store.save({ eventType: eventTypeOfTest(name), userName: 'selvik', ...fields })
}

const addActionEvent = (eventType: string) => async (fields: EventFields & Pick<DeviceEventRecord, 'userName'>) => {
  const store = await openStore()
  await store.save({ ...fields, eventType })
}
export const addQuarvelPullEvent = addActionEvent(pull)
export const addAdrEvent = addActionEvent(adr)
export const addDockReceivingEvent = addActionEvent(eventTypeOfAction('doc_receiving'))
export const addReceivingVideoCaptureEvent = addActionEvent(eventTypeOfAction('doc_receiving_video_capture'))
export const addReceivingPicCaptureEvent = addActionEvent(eventTypeOfAction('doc_receiving_pic_capture'))
export const addReceivingFinishedEvent = addActionEvent(receivingFinished)

/** The store may hand records out as the text that it keeps. */
function withData<Row extends Pick<DeviceEventRecord, 'data'>>(row: Row): Row {
  const data: unknown = row.data
  return typeof data === 'string' && data ? { ...row, data: JSON.parse(data) } : row
}
