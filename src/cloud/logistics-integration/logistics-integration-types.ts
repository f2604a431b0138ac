import { IntegrationStatus, type RepairNotificationType } from '#shared'

/** How the service took a message about a repair. */
export const LogisticsNotificationStatus = {
  ...IntegrationStatus,
  MissingInput: 'MISSING_INPUT',
  UnknownPartnerRef: 'UNKNOWN_PARTNER_REF',
} as const
export type LogisticsNotificationStatus = (typeof LogisticsNotificationStatus)[keyof typeof LogisticsNotificationStatus]

export enum LogisticsDeviceState {
  Working = 'WORKING',
  /** It doesn't even start. */
  Doa = 'DOA',
}

export enum LogisticsWarrantyStatus {
  InWarranty = 'IN_WARRANTY',
  OutOfWarranty = 'OUT_OF_WARRANTY',
}

export enum LogisticsDeviceType {
  Phone = 'PHONE',
  Tablet = 'TABLET',
}

export enum PackagingType {
  Box = 'BOX',
  Envelope = 'ENVELOPE',
  Tube = 'TUBE',
  Custom = 'CUSTOM',
}

/** Where a parcel is fetched or brought. */
export enum ParcelLocation {
  Store = 'STORE',
  Customer = 'CUSTOMER',
}

export enum RepairOutcome {
  Repaired = 'REPAIRED',
  Unrepaired = 'UNREPAIRED',
  Recycled = 'RECYCLED',
}

export enum ShipmentServiceLevel {
  Priority = 'PRIORITY',
  Standard = 'STANDARD',
  TwoDay = 'TWO_DAY',
  ThreeDay = 'THREE_DAY',
}

/** Configuration names them by member. */
export enum ShipmentProvider {
  Fedex = 'FEDEX',
  Ups = 'UPS',
  Dhl = 'DHL',
  Purolator = 'PUROLATOR',
}

export interface ShippingAddress {
  street: string[]
  city: string
  country: string
  postalCode: string
  comments?: string | undefined
  stateOrProvinceCode?: string | undefined
  residential: boolean
}

export interface ShippingContact {
  email?: string | undefined
  firstName: string
  lastName: string
  jobTitle?: string | undefined
  phone?: string | undefined
  workplaceName?: string | undefined
}

/** A place without a whole address has none. */
export interface ShippingPlace {
  address?: ShippingAddress | undefined
  contact: ShippingContact
}

export type CustomerInfo = ShippingPlace

export interface RepairRequestInput {
  /** The code by which the app knows the repair. */
  qorRef: string | undefined
  customerInfo: CustomerInfo
  storeInfo: (ShippingPlace & { storeId: string }) | undefined
  deviceInfo: {
    attributes: { make?: string | undefined; model?: string | undefined; imei: string }
    state: LogisticsDeviceState
    warrantyStatus: LogisticsWarrantyStatus
    /** The customer gets another phone meanwhile. */
    loaner: boolean
  }
  parcelInfo: { pickupLocation: ParcelLocation; returnLocation: ParcelLocation; trackingId: string | undefined }
  complaints: { codes: string[]; text: string | undefined }
}

export interface ShipmentInput {
  shipmentProvider: ShipmentProvider | undefined
  packagingType: string | undefined
  weightKg: number | undefined
  dimensions: { widthCm?: number | undefined; lengthCm?: number | undefined; heightCm?: number | undefined }
  serviceType: string | undefined
  pickupTime: string | undefined
  dropOffTime: string | undefined
  pickupLocation: ShippingPlace
  dropOffLocation: object | undefined
  customerReference: string | undefined
}

export interface UpdateRepairRequestInput {
  qorRef: string | undefined
  trackingId: string | undefined
}

/** What is told to whoever repairs the phone. */
export interface LogisticsNotificationInput {
  eventType: RepairNotificationType
  /** The code by which they know the repair. */
  partnerRef: string
  qorRef: string | undefined
  timestamp: string
}
