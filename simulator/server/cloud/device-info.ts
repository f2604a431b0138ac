/*
 * Answers GraphQL queries about one device with made-up facts, which are the same for every device
 * except for one IMEI that counts as stolen. A query needs an IMEI or a serial number, and the
 * make and model that come with it are kept for the version check. That check runs as a function
 * of its own inside the answer and looks up the newest version among the known devices. Failures
 * are returned as ErrorResponse, not thrown.
 */
import { cloudEndpoint } from './endpoint.ts'
import { findDevices } from './known-devices.ts'

/**
 * Most answers are unions, so every object returned for one has to name its type in __typename, or
 * GraphQL can't tell which member it is.
 */
const schema = `
  type Query {
    getDeviceInformation(
      imei: String
      serial: String
      imsi: String
      account: [String!]
      deviceIdentifiers: [String!]
      cacheBehavior: CacheBehavior
    ): DeviceInformationAnswer
    getProviders(identifiers: String): ProvidersAnswer
  }
  enum CacheBehavior { DEFAULT IGNORE_CACHE ONLY_CACHE }

  type ErrorResponse { errorCode: String errorMessage: String }
  union DeviceInformationAnswer = ErrorResponse | DeviceInformation
  type DeviceInformation {
    compareDeviceVersion(deviceVersion: String!, againstVersion: String): CompareDeviceVersionAnswer
    carrier: StringAnswer
    fedStatus: FedStatus
    fmipLock: BooleanAnswer
    simLock: BooleanAnswer
    gsmaData: GsmaDataAnswer
    warrantyData: WarrantyAnswer
    alertsData: AlertsAnswer
  }

  union CompareDeviceVersionAnswer = ErrorResponse | CompareDeviceVersionResult
  type CompareDeviceVersionResult { result: String method: String againstVersion: String }
  union StringAnswer = ErrorResponse | StringResponse
  type StringResponse { response: String }
  union BooleanAnswer = ErrorResponse | BooleanResponse
  type BooleanResponse { response: Boolean }

  type FedStatus { kintavo: FedStatusAnswer }
  union FedStatusAnswer = ErrorResponse | FedStatusResponse
  type FedStatusResponse { response: String }

  union GsmaDataAnswer = ErrorResponse | GsmaDataResponse
  type GsmaDataResponse { gsmaBlacklisted: Boolean gsmaBlacklistHistory: [GsmaBlacklistEntry!] }
  type GsmaBlacklistEntry { action: String date: String }

  union WarrantyAnswer = ErrorResponse | WarrantyResponse
  type WarrantyResponse {
    underWarranty: Boolean
    warrantyEndDate: String
    carrierWarrantyType: String
    carrierWarrantyStatus: String
    extendedWarrantyType: String
    extendedWarrantyStatus: String
  }

  union AlertsAnswer = ErrorResponse | AlertsResponse
  type AlertsResponse { deviceInfoProvider: String alerts: [Alert!] }
  type Alert { category: String extraInfo: String }

  union ProvidersAnswer = ErrorResponse | ProvidersInformation
  type ProvidersInformation {
    alerts: String
    lg: String
    apple: String
    samsung: String
    fed: String
    gsmaBlacklist: String
    warrantyCheck: String
    osVersions: String
  }
`

/** An IMEI that has been reported as stolen. */
const stolenImei = '490154203237518'

interface Identifiers {
  imei?: string
  serial?: string
  deviceIdentifiers?: string[]
}

/**
 * No errorMessage is set, so a query that asks for it gets null.
 */
const error = (errorCode: string) => ({ __typename: 'ErrorResponse', errorCode })
/**
 * Wraps either value, despite its name: isTrue(false) says that there is no lock.
 */
const isTrue = (response: boolean) => ({ __typename: 'BooleanResponse', response })

/** What the maker's providers know about a device. */
export const deviceInfoProvider = cloudEndpoint(schema, {
  // The first identifier is skipped, and the second and third are taken as make and model. Without
  // the list both are undefined.
  getDeviceInformation({ imei, serial, deviceIdentifiers: [, make, model] = [] }: Identifiers) {
    // An empty string counts as missing. A serial number alone is enough, but such a device is
    // never the stolen one, which is known by its IMEI.
    if (!imei && !serial) return error('INCORRECT_IMEI')
    const isStolen = imei === stolenImei
    // 270 days are nine months of 30 days, counted from the request, so the warranty is always
    // still running.
    const inNineMonths = new Date(Date.now() + 270 * 24 * 60 * 60 * 1000)
    return {
      __typename: 'DeviceInformation',
      // A function because the field takes an argument. It keeps the make and model from the outer
      // query.
      compareDeviceVersion: ({ deviceVersion }: { deviceVersion: string }) =>
        compareVersion(deviceVersion, make, model),
      carrier: { __typename: 'StringResponse', response: 'kintavo' },
      fedStatus: { kintavo: { __typename: 'FedStatusResponse', response: isStolen ? 'STOLEN' : 'CLEAN' } },
      fmipLock: isTrue(false),
      simLock: isTrue(false),
      gsmaData: {
        __typename: 'GsmaDataResponse',
        gsmaBlacklisted: isStolen,
        gsmaBlacklistHistory: isStolen ? [{ action: 'Stolen', date: '2026-02-11' }] : [],
      },
      warrantyData: {
        __typename: 'WarrantyResponse',
        underWarranty: true,
        warrantyEndDate: inNineMonths.toISOString(),
        carrierWarrantyType: 'Standard',
        carrierWarrantyStatus: 'Active',
      },
      alertsData: { __typename: 'AlertsResponse', deviceInfoProvider: 'simulator', alerts: [] },
    }
  },
  getProviders: () => ({
    __typename: 'ProvidersInformation',
    gsmaBlacklist: 'simulator',
    warrantyCheck: 'simulator',
    osVersions: 'simulator',
  }),
})

/**
 * Tells how a phone's version stands to the newest one known for its model. If several devices
 * match, the first one counts.
 */
function compareVersion(version: string, make?: string, model?: string) {
  const [device] = findDevices(make, model)
  if (!device) return error('CANNOT_PROVIDE_FOR_DEVICE_ATTRIBUTES')
  // Androids tell their interface level behind a slash.
  const [ownVersion = ''] = version.split('/')
  // The numeric option compares runs of digits as numbers, so 9 is lower than 14, which plain text
  // order would turn round. From 14/34 only 14 is compared.
  const order = ownVersion.localeCompare(device.newestVersion, 'en', { numeric: true })
  return {
    __typename: 'CompareDeviceVersionResult',
    result: order === 0 ? 'SAME' : order < 0 ? 'LOWER' : 'HIGHER',
    method: 'osVersion',
    againstVersion: device.newestVersion,
  }
}
