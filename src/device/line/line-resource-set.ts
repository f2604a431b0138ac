import type { ClientSet } from '#native'
import type { CellInfo, PalletInfo, StationInfo, TrackInfo } from './line-configuration.ts'
import {
  AcronameHubPortControl,
  ConveyorPlcControl,
  CosmeticAudioPlcControl,
  LoadingPlcControl,
  PalletPlcControl,
  RadiantCameraControl,
  XyFingerControl,
} from './line-controls.ts'
import { type LineResource, LineResourceType, lineResources } from './line-resources.ts'

/** All that a task may use at a cell, with a control for each kind of it that is there. */
export class LineResourceSet {
  readonly allResources: LineResource[]
  touchFinger: XyFingerControl | undefined
  wirelessChargingFinger: XyFingerControl | undefined
  nfcFinger: XyFingerControl | undefined
  loadingPlc: LoadingPlcControl | undefined
  palletPlc: PalletPlcControl | undefined
  conveyorPlc: ConveyorPlcControl | undefined
  cosmeticAudioPlc: CosmeticAudioPlcControl | undefined
  radiantClient: RadiantCameraControl | undefined
  acronameHubPort: AcronameHubPortControl | undefined

  constructor(
    client: ClientSet['selvik'],
    readonly cell: CellInfo | null,
    readonly pallet: PalletInfo | null,
    readonly station: StationInfo | null,
    readonly track: TrackInfo | null,
  ) {
    this.allResources = lineResources({ cell, pallet, station, track })
    for (const resource of this.allResources) buildControl[resource.type](this, resource, client)
  }

  readonly getTouchFinger = () => this.touchFinger
  readonly getWirelessChargingFinger = () => this.wirelessChargingFinger
  readonly getNfcFinger = () => this.nfcFinger
  readonly getLoadingPlc = () => this.loadingPlc
  readonly getPalletPlc = () => this.palletPlc
  readonly getConveyorPlc = () => this.conveyorPlc
  readonly getCosmeticAudioPlc = () => this.cosmeticAudioPlc
  readonly getRadiantClient = () => this.radiantClient
  readonly getAcronameHubPort = () => this.acronameHubPort
}

type BuildControl = (set: LineResourceSet, resource: LineResource, client: ClientSet['selvik']) => void

const buildControl: Record<LineResourceType, BuildControl> = {
  [LineResourceType.FingerTouch](set, resource, client) {
    set.touchFinger = new XyFingerControl(resource, client)
  },
  [LineResourceType.FingerNfc](set, resource, client) {
    set.nfcFinger = new XyFingerControl(resource, client)
  },
  [LineResourceType.FingerWirelessCharging](set, resource, client) {
    set.wirelessChargingFinger = new XyFingerControl(resource, client)
  },
  [LineResourceType.AudioChamber](set, resource, client) {
    set.cosmeticAudioPlc = new CosmeticAudioPlcControl(resource, client, set.cell)
  },
  [LineResourceType.Pallet](set, resource, client) {
    set.palletPlc = new PalletPlcControl(resource, client, set.cell)
  },
  [LineResourceType.LoadingUnloading](set, resource, client) {
    set.loadingPlc = new LoadingPlcControl(resource, client, set.cell)
  },
  [LineResourceType.Conveyor](set, resource, client) {
    set.conveyorPlc = new ConveyorPlcControl(resource, client)
  },
  [LineResourceType.RadiantCamera](set, resource, client) {
    set.radiantClient = new RadiantCameraControl(resource, client)
  },
  [LineResourceType.AcronameHubPort](set, resource, client) {
    set.acronameHubPort = new AcronameHubPortControl(resource, client, set.cell)
  },
}
