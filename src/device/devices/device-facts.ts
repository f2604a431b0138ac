import type { DeviceQueryField as Field } from '#shared'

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

type NumberField = Field.InternalStorageCapacity | Field.BatteryLevel | Field.TotalStorageSpace | Field.FreeStorageSpace

type OtherField =
  | Field.SoftwareVersionCompare
  | Field.TradeinOfferAvailable
  | Field.ContentCategories
  | Field.ConnectivityWifiInfo
  | Field.DeviceOperatorInfo
  | Field.OptionalDeviceIdentifiers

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
