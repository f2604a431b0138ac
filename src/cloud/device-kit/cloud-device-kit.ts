import { type DeviceFacts, DeviceKit } from '#device'
import { DeviceQueryField as Fact } from '#shared'
import { lazily } from '../lazily.ts'

declare module '../../device/kits/kit-registry.ts' {
  interface RegisteredKits {
    qorCloud: CloudDeviceKit
  }
}

export enum CloudKitFeature {
  Query,
}

const cloudFacts = [
  Fact.Blacklisted,
  Fact.SoftwareVersionAvailable,
  Fact.SoftwareVersionCompare,
  Fact.TradeinOfferAvailable,
  Fact.ContentCategories,
]

const load = () => import('./kit-operations.ts')

/**
 * What the maker's cloud can tell about a device, by the identifiers that it is given. Every device has it. Its code loads
 * with the first question.
 */
export class CloudDeviceKit extends DeviceKit {
  static override readonly apiName = 'qorCloud'
  static override isFunctional = () => true

  private readonly request = lazily(load, this._apis)
  private readonly requestContent = lazily(async () => (await load()).content, this._device)
  private readonly requestDeviceInfo = lazily(async () => (await load()).deviceInfo, this._device)

  readonly deviceInfoProviders = this.request('deviceInfoProviders')
  readonly isBlacklisted = this.request('isBlacklisted')
  readonly isFmipLock = this.request('isFmipLock')
  readonly isSimLock = this.request('isSimLock')
  readonly getWarrantyInfo = this.request('getWarrantyInfo')
  readonly getIceCatFeatures = this.request('getIceCatFeatures')
  readonly remoteDiagnosticsGetCategories = this.request('remoteDiagnosticsGetCategories')
  readonly remoteDiagnosticsStartCategory = this.request('remoteDiagnosticsStartCategory')
  readonly remoteDiagnosticsGetRealTimeDiagnosticsStatus = this.request('remoteDiagnosticsGetRealTimeDiagnosticsStatus')
  readonly remoteDiagnosticsGetDiagnosticsHistory = this.request('remoteDiagnosticsGetDiagnosticsHistory')
  readonly tradeInDeviceCodes = this.request('tradeInDeviceCodes')
  readonly tradeInDeviceInitialOffers = this.request('tradeInDeviceInitialOffers')
  readonly tradeInDeviceQuestions = this.request('tradeInDeviceQuestions')
  readonly tradeInDeviceFinalOffer = this.request('tradeInDeviceFinalOffer')
  readonly tradeInSaleNotifcation = this.request('tradeInSaleNotifcation')
  readonly fedKintavoDeviceInfo = this.request('fedKintavoDeviceInfo')
  readonly carrierCheckDeviceInfo = this.request('carrierCheckDeviceInfo')
  readonly getGrade = this.request('getGrade')
  readonly isUpToDate = this.request('isUpToDate')

  /** Help for the device's make and model. */
  readonly contentApi = {
    getBasicRequestInformation: this.requestContent('getBasicRequestInformation'),
    request: this.requestContent('request'),
    getCategories: this.requestContent('getCategories'),
    getCategory: this.requestContent('getCategory'),
    getContentByCategory: this.requestContent('getContentByCategory'),
    getContentByItemId: this.requestContent('getContentByItemId'),
  }
  /** What the device-information service warns of on this device. */
  readonly deviceInfoApi = {
    getBasicRequestInformation: this.requestDeviceInfo('getBasicRequestInformation'),
    getDeviceInfo: this.requestDeviceInfo('getDeviceInfo'),
    getDeviceAlerts: this.requestDeviceInfo('getDeviceAlerts'),
  }

  get content() {
    return this.contentApi
  }

  get deviceInfo() {
    return this.deviceInfoApi
  }

  override get features() {
    return CloudKitFeature
  }

  override async supports(_features: CloudKitFeature | CloudKitFeature[]): Promise<boolean> {
    return true
  }

  override async query(fields: Fact[]): Promise<DeviceFacts> {
    const asked = fields.filter(field => cloudFacts.includes(field))
    if (asked.length === 0) return {}
    return (await load()).queryCloud(this._device, asked)
  }
}
