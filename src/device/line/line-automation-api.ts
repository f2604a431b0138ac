import { type MemberDescriptor, VantrelEmitter } from '#native'
import { debugLog } from '#shared'
import type { Store } from '../apis/configuration-api.ts'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import * as localDatabase from './device-records.ts'
import type { CellInfo, PalletInfo, StationInfo, TrackInfo } from './line-configuration.ts'
import { LineResourceSet } from './line-resource-set.ts'
import { ResourceArbitrator } from './resource-arbitrator.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    selvik: LineAutomationApi
  }
}

const log = debugLog('qor:vantrel:selvik')

/** How the line is set up. */
export type BpmConfiguration = Store & { pallets: PalletInfo[] }

const qrMembers: MemberDescriptor[] = [
  { name: 'deviceQRScanned', role: 'event' },
  { name: 'stop', role: 'notify' },
]

/** The robotic test line, for the code that drives it: a conveyor carries pallets of phones from station to station. */
export class LineAutomationApi extends BridgeApi {
  static override readonly apiName = 'selvik'
  bpmConfiguration: BpmConfiguration | undefined
  readonly localDatabase = localDatabase
  readonly resourceArbitrator = { ResourceArbitrator }

  /** What can be used for a cell, on its pallet, at a station and along the track, as far as these are given. */
  createResources(
    cell: CellInfo | null,
    pallet: PalletInfo | null,
    station: StationInfo | null,
    track: TrackInfo | null,
  ): LineResourceSet {
    return new LineResourceSet(this._clients.selvik, cell, pallet, station, track)
  }

  /** Puts a pallet in touch with the line's coordinator. */
  registerPalletWithBPM(palletId: unknown) {
    return this._clients.selvik.registerPalletWithBPM(palletId)
  }

  /** Puts the line's coordinator in touch with all pallets. */
  registerBpmForPalletsEvents() {
    return this._clients.selvik.registerBpmForPalletsEvents()
  }

  async getBpmConfiguration(): Promise<BpmConfiguration> {
    if (this.bpmConfiguration) return this.bpmConfiguration
    const identifiers = await this._api.host.getIdentifiers().promise()
    const store = await this._api.configuration.fetchStore('services_selvik', identifiers).promise()
    this.bpmConfiguration = store as BpmConfiguration
    return this.bpmConfiguration
  }

  async getMyPallet(): Promise<PalletInfo | undefined> {
    log('getMyPallet: NOT IMPLEMENTED, MOCKED as 0!')
    const { pallets } = await this.getBpmConfiguration()
    return pallets[0]
  }

  /** The line tells nothing of its conveyor: nothing is ever heard here. */
  registerConveyorEvents(): VantrelEmitter {
    return new VantrelEmitter()
  }

  /** Nor of the codes that it scans. */
  getQrListener() {
    return new VantrelEmitter<unknown, { deviceQRScanned: Record<string, unknown>; stop: void }>(qrMembers)
  }

  async fetchDeviceInfo(): Promise<never> {
    throw new Error('Not implemented')
  }

  async devicePhysicalProperties(_device?: unknown): Promise<never> {
    throw new Error('Not implemented')
  }
}
registerApi(LineAutomationApi)
