/** What stands on the line, on its pallets and along its track. */
export enum LineInstrumentType {
  LoadingUnloadingPlc = 'LoadingUnloadingPlc',
  CosmeticAudioPlc = 'CosmeticAudioPlc',
  OvalPlc = 'OvalPlc',
  PalletPlc = 'PalletPlc',
  RadiantCamera = 'RadiantCamera',
  RadiantServer = 'RadiantServer',
  AcronameHub = 'AcronameHub',
  XyPlc = 'XyPlc',
  BarcodeScanner = 'BarcodeScanner',
}

/** What the head of a finger does to a phone. */
export enum FingerType {
  NFC = 'NFC',
  WirelessCharging = 'WirelessCharging',
  Touch = 'Touch',
}

/** A controller, camera or hub, as the line's configuration describes it. */
export interface LineInstrument {
  type: LineInstrumentType
  ipAddress: string
  ipPort?: number
  /** The fingers of an `XyPlc` by index: which cells each reaches, and with which heads. */
  fingers?: Record<number, { cells: number[]; fingerTypes: Record<number, FingerType> }>
  /** The cells that a `RadiantCamera` sees. */
  cells?: number[]
  /** Which of its server's cameras a `RadiantCamera` is. */
  cameraIndexPerServer?: number
  /** The cell at each port of an `AcronameHub`, and where the hub itself is plugged in. */
  portToCellMapping?: Record<number, number>
  portMapping?: { kitId: number | string; portId: number | string }
}

/** The place of one phone on a pallet. */
export interface CellInfo {
  id: number
}

export interface StationInfo {
  stationIndex: number
  instruments: LineInstrument[]
}

export interface PalletInfo {
  palletIndex: number
  palletInstruments: LineInstrument[]
}

export interface TrackInfo {
  cellsPerPallet: number
  /** The controller of the conveyor. */
  ovalPlc: LineInstrument
}
