/*
 * Turns the resources that lineResources finds for the given cell, pallet, station and track into
 * ready controls. The constructor walks that list once and looks up, by resource type, which class
 * to build and which field to fill. A field stays undefined when no resource of its type was
 * found, so callers must check before use. When several resources share a type, the last in the
 * list fills the field, while allResources keeps them all.
 */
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
  readonly touchFinger: XyFingerControl | undefined
  readonly wirelessChargingFinger: XyFingerControl | undefined
  readonly nfcFinger: XyFingerControl | undefined
  readonly loadingPlc: LoadingPlcControl | undefined
  readonly palletPlc: PalletPlcControl | undefined
  readonly conveyorPlc: ConveyorPlcControl | undefined
  readonly cosmeticAudioPlc: CosmeticAudioPlcControl | undefined
  readonly radiantClient: RadiantCameraControl | undefined
  readonly acronameHubPort: AcronameHubPortControl | undefined

  constructor(
    client: ClientSet['selvik'],
    readonly cell: CellInfo | null,
    readonly pallet: PalletInfo | null,
    readonly station: StationInfo | null,
    readonly track: TrackInfo | null,
  ) {
    // A throw here or in a control's constructor, as for a PLC without a port, fails the whole
    // construction, so no half-filled set gets out.
    this.allResources = lineResources({ cell, pallet, station, track })
    for (const resource of this.allResources) {
      const [place, Control] = controls[resource.type]
      // Object.assign fills the readonly field by its computed name. The cell goes on as given:
      // with null, PLC controls that address a cell use id 0.
      Object.assign(this, { [place]: new Control(resource, client, cell) })
    }
  }

  /**
   * Arrow functions keep their own this, so these getters still work when handed on without the
   * set.
   */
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

/** The control of each kind of resource, and its place in the set. */
const controls = {
  [LineResourceType.FingerTouch]: ['touchFinger', XyFingerControl],
  [LineResourceType.FingerNfc]: ['nfcFinger', XyFingerControl],
  [LineResourceType.FingerWirelessCharging]: ['wirelessChargingFinger', XyFingerControl],
  [LineResourceType.AudioChamber]: ['cosmeticAudioPlc', CosmeticAudioPlcControl],
  [LineResourceType.Pallet]: ['palletPlc', PalletPlcControl],
  [LineResourceType.LoadingUnloading]: ['loadingPlc', LoadingPlcControl],
  [LineResourceType.Conveyor]: ['conveyorPlc', ConveyorPlcControl],
  [LineResourceType.RadiantCamera]: ['radiantClient', RadiantCameraControl],
  [LineResourceType.AcronameHubPort]: ['acronameHubPort', AcronameHubPortControl],
} as const
