/*
 * Exercises the line's API in three parts: the resources and controls of a cell, the arbitrator
 * that hands out locks, and the database of phone events. Resources are computed from small
 * configurations, and the commands of the controls are read back from the requests that the test
 * phone recorded. The records run against a real SQLite database behind a replaced connectStore,
 * with the table emptied after each test. Importing line-automation-api.ts registers the API, so
 * that import must stay although it names nothing.
 */
import { Database } from 'node-sqlite3-wasm'
import { afterAll, afterEach, beforeAll, describe, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { apiRoot } from '../index.ts'
import { testPhone } from '../phone.testing.ts'
import { DeviceEventStoreSchema } from './device-event-store.ts'
import './line-automation-api.ts'
import { FingerType, LineInstrumentType as Instrument, type LineInstrument } from './line-configuration.ts'
import { LineResourceType as Type } from './line-resources.ts'

const { selvik: line } = testPhone({ selvik: () => 'done' }).api
const ipPort = 502

describe('what a cell can use', () => {
  const { Touch, NFC } = FingerType
  // Finger 2 is written first but finger 1 is walked first, as integer keys come in ascending
  // order. Only finger 1 reaches cells 0 and 1, with Touch on head 0 and NFC on head 1.
  const xyPlc = {
    type: Instrument.XyPlc,
    ipAddress: '10.0.0.1',
    ipPort,
    fingers: { 2: { cells: [3], fingerTypes: { 0: NFC } }, 1: { cells: [0, 1], fingerTypes: { 0: Touch, 1: NFC } } },
  }
  const camera = { type: Instrument.RadiantCamera, ipAddress: '10.0.0.9', cells: [0, 1], cameraIndexPerServer: 2 }
  const chamber = { type: Instrument.CosmeticAudioPlc, ipAddress: '10.0.0.2', ipPort }
  // Both ports lead to cell 1, so the expected lock id below ends in the lower one, 3.
  const hub = {
    type: Instrument.AcronameHub,
    ipAddress: '',
    ipPort,
    portToCellMapping: { 5: 1, 3: 1 },
    portMapping: { kitId: 7, portId: 8 },
  }
  const track = { cellsPerPallet: 2, ovalPlc: { type: Instrument.OvalPlc, ipAddress: '10.0.0.3', ipPort } }
  const station = { stationIndex: 4, instruments: [xyPlc, chamber, camera] }
  const pallet = { palletIndex: 6, palletInstruments: [{ type: Instrument.PalletPlc, ipAddress: '', ipPort }, hub] }

  test('is what reaches it, shared with the cells that it reaches too', () => {
    const one = line.createResources({ id: 1 }, pallet, station, null)
    expect(one.allResources.map(({ type, palletSharingLockId }) => [type, palletSharingLockId])).toEqual([
      [Type.FingerTouch, 'XyFinger-4-1'],
      [Type.AudioChamber, 'AudioChamber-4-1'],
      [Type.RadiantCamera, 'RadiantCamera-10.0.0.9-2'],
      [Type.Pallet, 'PalletConfiguration-6-1'],
      [Type.AcronameHubPort, 'AcronameHub-6-7-8-3'],
    ])
    // The NFC head shares the lock XyFinger-4-1 with the touch head listed before it, so only the
    // touch finger gets a control.
    expect([one.getTouchFinger(), one.getNfcFinger()]).toEqual([expect.anything(), undefined])

    // With no cell given, ids 0 and 1 are both asked for. Cell 0 brings the finger, its chamber
    // and the camera; cell 1 adds only its own chamber, as the other two locks are already there.
    // The conveyor comes last, without a lock id.
    const all = line.createResources(null, null, station, track)
    expect(all.allResources.map(({ palletSharingLockId }) => palletSharingLockId)).toEqual([
      'XyFinger-4-1',
      'AudioChamber-4-0',
      'RadiantCamera-10.0.0.9-2',
      'AudioChamber-4-1',
      undefined,
    ])
    expect(line.createResources(null, null, null, null).allResources).toEqual([])
  })

  // The first two cases fail while the resources are listed, the third only when the chamber's
  // control is built, because port 0 counts as missing.
  test.each<[string, LineInstrument]>([
    ['Unrecognized station instrument type OvalPlc', track.ovalPlc],
    ['Unrecognized fingerType Pen', { ...xyPlc, fingers: { 0: { cells: [1], fingerTypes: { 0: 'Pen' as never } } } }],
    ['plc port is mandatory', { ...chamber, ipPort: 0 }],
  ])('is all there or not at all: %s', (message, instrument) => {
    // The working xyPlc comes first, so the throw shows that what was already found is dropped
    // too.
    const broken = { stationIndex: 1, instruments: [xyPlc, instrument] }
    expect(() => line.createResources({ id: 1 }, null, broken, null)).toThrow(message)
  })

  test('does what it is told', async () => {
    const { api, requests } = testPhone({ selvik: () => 'done' })
    const set = api.selvik.createResources({ id: 1 }, pallet, station, null)
    // Awaiting each call in turn fixes the order of the recorded requests that are compared below.
    await set.touchFinger?.changeToProperFinger()
    await set.touchFinger?.moveXy(10, 20)
    // An empty options object leaves grip at its default, which is the position 0 expected in the
    // request.
    await set.palletPlc?.gripDevice({})
    await set.radiantClient?.takePictureAndAnalyze()
    const plcId = { ipAddress: '10.0.0.1', port: ipPort }
    expect(requests.map(({ data }) => data)).toMatchObject([
      { plcId, fingerId: 1, fingerTypeIndex: 0 },
      { plcId, fingerId: 1, x: 10, y: 20 },
      { cellId: 1, position: 0 },
      { radiantId: { ipAddress: '10.0.0.9' }, payload: { command: 'TAKE_PICTURE_AND_ANALYZE', cameraIndex: 2 } },
    ])
  })
})

test('tasks take turns with what they share, each with the best that it can do in time', async () => {
  const { ResourceArbitrator } = line.resourceArbitrator
  const arbitrator = new ResourceArbitrator()
  // The instrument is an empty object, as this test only compares types and lock ids.
  const resource = (type: Type, palletSharingLockId: string) => ({ type, palletSharingLockId, instrument: {} as never })
  const finger = { allResources: [resource(Type.FingerTouch, 'finger')] }
  const both = { allResources: [...finger.allResources, resource(Type.RadiantCamera, 'camera')] }
  const touch = { type: 'touch', priority: 1, timeout: 5000, resourceTypes: [Type.FingerTouch] }
  const look = { type: 'look', priority: 2, timeout: 5000, resourceTypes: [Type.RadiantCamera] }
  const soon = Date.now() + 60_000
  arbitrator.setResources(both.allResources)

  const first = await arbitrator.reserveResourcesForNextTask([touch], finger, soon)
  expect(first).toEqual({ type: 'touch', lockIds: ['finger'] })
  // Not awaited, because the finger is still held by the first reservation and this one can only
  // be met after its release.
  const second = arbitrator.reserveResourcesForNextTask([touch], finger, soon)
  // The finger is taken but the camera is free, so of the two tasks offered only look can be given
  // out.
  const third = await arbitrator.reserveResourcesForNextTask([look, touch], both, soon)
  expect(third).toEqual({ type: 'look', lockIds: ['camera'] })
  arbitrator.releaseResources(first)
  // The waiting request now receives the finger, so from here on the finger is held again, under a
  // reservation equal to first.
  expect(await second).toEqual(first)

  // The task's timeout of 30 seconds is longer than the 20 seconds left until the deadline. It
  // stays unserved even after the camera is released two lines on.
  const late = arbitrator.reserveResourcesForNextTask([{ ...look, timeout: 30_000 }], both, Date.now() + 20_000)
  // The expectation is attached before clearResources causes the rejection, so the rejection finds
  // a handler. The reason is a bare string, not an Error, hence toBe.
  const turnedAway = expect(late).rejects.toBe('Arbitrator wants to clear all resources')
  arbitrator.releaseResources(third)
  // The finger is still out, so clearing throws, yet it also turns the waiting request away.
  expect(() => arbitrator.clearResources()).toThrow('There are still allocated resources')
  await turnedAway
  // Gives back the finger held through second, whose reservation equals first. Only then does
  // clearing succeed.
  arbitrator.releaseResources(first)
  arbitrator.clearResources()
})

describe('the records of phones on the line', () => {
  const { localDatabase: records } = line
  // Without a path the database lives in memory, so it leaves no file behind.
  const database = new Database()
  // Derives the table from the schema, so new columns arrive here without an edit. SQLite fills an
  // INTEGER PRIMARY KEY by itself when an insert leaves it out, and simple-json is kept as text.
  const columns = Object.entries(DeviceEventStoreSchema.columns).map(([name, { type, primary, nullable }]) => {
    if (primary) return `${name} INTEGER PRIMARY KEY`
    return `${name} ${type === 'simple-json' ? 'text' : type} ${nullable === false ? 'NOT NULL' : ''}`
  })
  database.exec(`CREATE TABLE ${DeviceEventStoreSchema.name} (${columns})`)
  afterEach(() => database.exec(`DELETE FROM ${DeviceEventStoreSchema.name}`))

  let connection: VantrelEmitter<unknown, { ready: void }>
  // Each call makes a new emitter and keeps it in connection, through which the last test can make
  // the current connection fail.
  const connectStore = vi.fn(() => {
    connection = new VantrelEmitter<unknown, { ready: void }>([{ name: 'ready', role: 'event', sticky: true }])
    return Object.assign(connection.callReady(), {
      rawQuery: async (query: string) => ({ result: database.all(query) }),
      async executeGeneric(_save: string, rows: Record<string, unknown>[]) {
        for (const { data, ...row } of rows) {
          // Names and values must stay in the same order, so data is taken out of the row and put
          // last in both. Absent data is stored as the JSON text null.
          const names = [...Object.keys(row), 'data']
          const values = [...Object.values(row), JSON.stringify(data ?? null)] as string[]
          // The table name is spelled out here, while the table is created under the schema's
          // name; the two have to match.
          database.run(`INSERT INTO selvik_device_events (${names}) VALUES (${names.map(() => '?')})`, values)
        }
        return {}
      },
    })
  })
  // The void keeps the hook from returning the store object, as Vitest gives meaning to what
  // beforeAll returns.
  beforeAll(() => void Object.assign(apiRoot.api.dataStore, { connectStore }))
  afterAll(() => void Reflect.deleteProperty(apiRoot.api.dataStore, 'connectStore'))

  const time = (minute: number) => new Date(Date.UTC(2030, 0, 1, 8, minute)).toISOString()
  // An event lasts one minute, so minute 7 runs from 08:07 to 08:08. What is in more comes last
  // and overrides the defaults, such as result.
  const happened = (minute: number, deviceId: string, more: object = {}) => ({
    deviceId,
    userName: 'ann',
    result: 'Success',
    startTime: time(minute),
    endTime: time(minute + 1),
    ...more,
  })

  test('give each cell of a pallet to one phone', async () => {
    // A pallet that was never initialized has no cell to give, which is null and not an error.
    expect(await records.findAndReserveFreeCell(2)).toBeNull()
    await records.initializeCellOccupancyStatus(2)
    // The repeated call must neither add cells nor free any: the 17 requests below still get 0 to
    // 15 once each, then null.
    await records.initializeCellOccupancyStatus(2)
    await records.initializeCellOccupancyStatus(3)
    // The requests start together, so this also checks that overlapping reservations never get the
    // same cell.
    const cells = await Promise.all(Array.from({ length: 17 }, () => records.findAndReserveFreeCell(2)))
    expect(cells).toEqual([...Array(16).keys(), null])
    expect(await records.findAndReserveFreeCell(3)).toBe(0)
    vi.spyOn(console, 'error').mockImplementation(() => {})
    await expect(records.findAndReserveFreeCell(2.5)).rejects.toThrow('is no whole number')
  })

  test('tell where a phone is and what it went through, whatever it is called', async () => {
    // The quotes would end a string in a query that took the id unescaped, and the condition would
    // then match rows of other phones.
    const phone = "x' OR 'x'='x"
    // Without a pull record the latest info rejects, whereas the latest status below still
    // answers, with UNKNOWN.
    await expect(records.deviceLatestInfo(phone)).rejects.toThrow(`No Quarvel Pull record for device ${phone}`)
    const status = () => records.deviceLatestStatus(phone)
    expect(await status()).toBe(records.DeviceStatus.UNKNOWN)
    await records.addQuarvelPullEvent(happened(1, phone, { data: { SelvikLineReceipt: { Program: 'P' } } }))
    await records.addAdrEvent(happened(3, phone, { data: { Make: 'LGE', Model: 'G8' } }))
    await records.addReceivingFinishedEvent(happened(5, phone, { data: { forwardingToSelvik: true } }))
    expect(await status()).toBe(records.DeviceStatus.RECEIVED)
    await records.addTestEvent('touch', happened(7, phone, { pallet: 1, cell: 4 }))
    await records.addTestEvent('sound', happened(9, phone, { pallet: 1, cell: 4, result: 'Failed' }))
    // Falls between the two tests of the first phone in time, so the results below must be kept
    // apart by device and not by order.
    await records.addTestEvent('touch', happened(8, 'other', { pallet: 1, cell: 5, data: null }))

    // A failed test leaves the phone ONGOING. The pull, ADR and receiving events count as the
    // three actions, apart from the two tests.
    expect(await records.deviceLatestInfo(phone)).toMatchObject({
      status: records.DeviceStatus.ONGOING,
      program: 'P',
      make: 'LGE',
      testEvents: [{ eventType: 'test/touch', userName: 'ann' }, { eventType: 'test/sound' }],
      actionEvents: [{}, {}, {}],
    })
    const onPallet = [
      { cellId: 4, deviceId: phone },
      { cellId: 5, deviceId: 'other' },
    ]
    expect(await records.getOngoingDevicesForPallet(1)).toEqual(onPallet)
    // The event brings its own eventType, and unloading both finishes the phone and takes it off
    // the pallet's list.
    await records.addTestEvent('', happened(10, phone, { eventType: 'internal/device_unloaded', pallet: 1, cell: 4 }))
    expect(await status()).toBe(records.DeviceStatus.FINISHED)
    expect(await records.getOngoingDevicesForPallet(1)).toEqual(onPallet.slice(1))

    await records.deleteAllDeviceRecords(phone)
    // The other phone's single event must survive the deletion.
    expect([await records.getAllDeviceRecords(phone), await records.getAllDeviceRecords('other')]).toMatchObject([
      [],
      [{}],
    ])
  })

  test('are reached over a new connection once the last has failed', async () => {
    // Makes sure that a connection exists to be broken, even when this test runs alone.
    await records.getAllDeviceRecords('any')
    // Forgets the calls made so far but keeps the implementation, so the final count covers only
    // what follows the failure.
    connectStore.mockClear()
    connection.callError(new Error('gone'))
    await records.getAllDeviceRecords('any')
    expect(connectStore).toHaveBeenCalledOnce()
  })
})
