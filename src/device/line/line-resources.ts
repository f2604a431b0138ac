/*
 * Works out which instruments of the line can serve a cell and under which lock each is shared.
 * lineResources settles the cell ids, then asks stationResources and palletResources about each id
 * and adds the track's conveyor. The lock id carries the sharing rule: an id without a cell number
 * stands for something that several cells contend for, one with it belongs to that cell alone. An
 * instrument type that has no place at a station or on a pallet throws, so a wrong configuration
 * gives no partial list.
 */
import {
  type CellInfo,
  FingerType,
  type LineInstrument,
  LineInstrumentType,
  type PalletInfo,
  type StationInfo,
  type TrackInfo,
} from './line-configuration.ts'

/** What a task on the line may need. */
export enum LineResourceType {
  RadiantCamera = 'RadiantCamera',
  FingerTouch = 'FingerTouch',
  FingerNfc = 'FingerNfc',
  FingerWirelessCharging = 'FingerWirelessCharging',
  Pallet = 'Pallet',
  Conveyor = 'Conveyor',
  AudioChamber = 'AudioChamber',
  LoadingUnloading = 'LoadingUnloading',
  AcronameHubPort = 'AcronameHubPort',
}

/** One thing that a task can use at a cell. Those with the same lock id are one thing that several cells share. */
export interface LineResource {
  type: LineResourceType
  instrument: LineInstrument
  /** Absent for what is never locked. */
  palletSharingLockId?: string
  /** Of a finger: its index, its head's index, and what that does. */
  fingerIndex?: number
  fingerTypeIndex?: number
  fingerType?: FingerType
  /** Of a camera. */
  cameraIndex?: number | undefined
  /** Of a port of a hub. */
  port?: number
}

/** The parts of the line that resources are wanted for. */
export interface LineParts {
  cell: CellInfo | null
  pallet: PalletInfo | null
  station: StationInfo | null
  track: TrackInfo | null
}

/** All that can be used there: the station's, then the pallet's, then the track's. */
export function lineResources({ cell, pallet, station, track }: LineParts): LineResource[] {
  // Without a cell, the whole pallet is meant: cellsPerPallet of 2 gives ids 0 and 1. Without a
  // track as well there are no ids, so station and pallet yield nothing.
  const cells = cell ? [cell.id] : Array.from({ length: track?.cellsPerPallet ?? 0 }, (_, id) => id)
  const atStation = new Map<string | undefined, LineResource>()
  for (const resource of station ? cells.flatMap(id => stationResources(station, id)) : []) {
    // The first resource with a lock id wins. This merges a camera seen from two cells into one
    // entry, and it also keeps only the first head of a finger, since its heads share a lock.
    if (!atStation.has(resource.palletSharingLockId)) atStation.set(resource.palletSharingLockId, resource)
  }
  const onPallet = pallet ? cells.flatMap(id => palletResources(pallet, id)) : []
  // The conveyor carries no lock id and does not depend on the cells.
  const onTrack = track ? [{ type: LineResourceType.Conveyor, instrument: track.ovalPlc }] : []
  return [...atStation.values(), ...onPallet, ...onTrack]
}

const ofHead = {
  [FingerType.NFC]: LineResourceType.FingerNfc,
  [FingerType.Touch]: LineResourceType.FingerTouch,
  [FingerType.WirelessCharging]: LineResourceType.FingerWirelessCharging,
}

function stationResources({ stationIndex, instruments }: StationInfo, cell: number): LineResource[] {
  return instruments.flatMap((instrument): LineResource[] => {
    const { type, ipAddress, cells = [], cameraIndexPerServer: cameraIndex } = instrument
    if (type === LineInstrumentType.XyPlc) return fingerResources(instrument, stationIndex, cell)
    if (type === LineInstrumentType.CosmeticAudioPlc) {
      const palletSharingLockId = `AudioChamber-${stationIndex}-${cell}`
      return [{ type: LineResourceType.AudioChamber, instrument, palletSharingLockId }]
    }
    if (type === LineInstrumentType.RadiantCamera) {
      // Built from address and camera index, not station or cell, so cells that see the same
      // camera compete for one lock.
      const palletSharingLockId = `RadiantCamera-${ipAddress}-${cameraIndex}`
      const camera = { type: LineResourceType.RadiantCamera, instrument, palletSharingLockId, cameraIndex }
      return cells.includes(cell) ? [camera] : []
    }
    if (type === LineInstrumentType.LoadingUnloadingPlc) {
      const palletSharingLockId = `LoadingUnloading-${stationIndex}-${cell}`
      return [{ type: LineResourceType.LoadingUnloading, instrument, palletSharingLockId }]
    }
    // A scanner is a valid part of a station but offers nothing to reserve, so it is passed over
    // instead of reaching the throw below.
    if (type === LineInstrumentType.BarcodeScanner) return []
    throw new Error(`Unrecognized station instrument type ${type}`)
  })
}

function fingerResources(instrument: LineInstrument, stationIndex: number, cell: number): LineResource[] {
  const reaching = Object.entries(instrument.fingers ?? {}).filter(([, { cells }]) => cells.includes(cell))
  return reaching.flatMap(([finger, { fingerTypes }]) =>
    Object.entries(fingerTypes).map(([head, fingerType]) => {
      // Configuration is plain data at run time, so a head outside the enum can turn up despite
      // the types.
      if (!Object.hasOwn(ofHead, fingerType)) throw new Error(`Unrecognized fingerType ${fingerType}`)
      // The lock names the finger and not the head, because two heads of one finger cannot be in
      // use separately.
      return {
        type: ofHead[fingerType],
        instrument,
        palletSharingLockId: `XyFinger-${stationIndex}-${finger}`,
        fingerIndex: Number(finger),
        fingerTypeIndex: Number(head),
        fingerType,
      }
    }),
  )
}

function palletResources({ palletIndex, palletInstruments }: PalletInfo, cell: number): LineResource[] {
  return palletInstruments.flatMap((instrument): LineResource[] => {
    const { type, portToCellMapping = {}, portMapping } = instrument
    if (type === LineInstrumentType.PalletPlc) {
      const palletSharingLockId = `PalletConfiguration-${palletIndex}-${cell}`
      return [{ type: LineResourceType.Pallet, instrument, palletSharingLockId }]
    }
    if (type === LineInstrumentType.AcronameHub) {
      // Integer-like keys are walked in ascending order, so with ports 5 and 3 both mapped to cell
      // 1, port 3 is taken.
      const [port] = Object.entries(portToCellMapping).find(([, there]) => there === cell) ?? []
      if (port === undefined) return []
      const palletSharingLockId = `AcronameHub-${palletIndex}-${portMapping?.kitId}-${portMapping?.portId}-${port}`
      return [{ type: LineResourceType.AcronameHubPort, instrument, palletSharingLockId, port: Number(port) }]
    }
    throw new Error(`Unrecognized pallet instrument type ${type}`)
  })
}
