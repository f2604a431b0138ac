import type { DeviceQueryField as Field } from '#shared'

/** How `FreeStorageSpace` is told: as many gigabytes as the phone has left, but each of 1024³ bytes. */
export function inBinaryUnits(bytes: number): number {
  return bytes > 1 ? (bytes / 1000 ** 3) * 1024 ** 3 : 0
}

type FlagField =
  | Field.SIMPresent
  | Field.AndroidRooted
  | Field.AppleJailbroken
  | Field.AppleFMIPEnabled
  | Field.GoogleFRPEnabled
  | Field.SamsungKnoxWarrantyExpired
  | Field.SamsungReactivationLockEnabled
  | Field.Blacklisted
  | Field.SoftwareVersionAvailable
  | Field.IsRecoveryMode
  | Field.IsWiFiCompatible
  | Field.IsEthernetCompatible
  | Field.IsHotspotCompatible

type NumberField =
  | Field.InternalStorageCapacity
  | Field.BatteryLevel
  | Field.TotalStorageSpace
  | Field.FreeStorageSpace
  | Field.NumberOfHDMIPorts

type OtherField =
  | Field.SoftwareVersionCompare
  | Field.TradeinOfferAvailable
  | Field.ContentCategories
  | Field.ConnectivityWifiInfo
  | Field.DeviceOperatorInfo
  | Field.OptionalDeviceIdentifiers
  | Field.MaximumResolution

/** What a device answers, by `DeviceQueryField`. A fact that nobody could tell is absent. */
export type DeviceFacts = {
  [Asked in Field]?: Asked extends FlagField
    ? boolean
    : Asked extends NumberField
      ? number
      : Asked extends OtherField
        ? unknown
        : string
}
