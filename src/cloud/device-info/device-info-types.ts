/** What kind of identifier a lookup is given. */
export enum DeviceIdentifierType {
  IMEI,
  SerialNumber,
}

/** How a device's software stands beside the newest that its maker has for it. */
export enum VersionCompareResult {
  Error = 'ERROR',
  Lower = 'LOWER',
  Same = 'SAME',
  Higher = 'HIGHER',
}

/** What a carrier says of a device. */
export enum BlacklistStatus {
  Clean = 'CLEAN',
  Blocked = 'BLOCKED',
  UnpaidBills = 'UNPAID_BILLS',
  UnderContract = 'UNDER_CONTRACT',
  ActiveAccount = 'ACTIVE_ACCOUNT',
  Fraud = 'FRAUD',
  Lost = 'LOST',
  Stolen = 'STOLEN',
  LostOrStolen = 'LOST_OR_STOLEN',
  NotFound = 'NOT_FOUND',
  IncorrectIdentifier = 'INCORRECT_IDENTIFIER',
}

/** Whether the service may answer from what its providers told it before. */
export enum CacheBehavior {
  Default = 'DEFAULT',
  IgnoreCache = 'IGNORE_CACHE',
  OnlyCache = 'ONLY_CACHE',
}

/** Why the service can't tell. Checks fail with these as their messages. */
export enum DeviceInfoErrorCode {
  TokenConfigurationProblem = 'TOKEN_CONFIGURATION_PROBLEM',
  NoProviderConfigured = 'NO_PROVIDER_CONFIGURED',
  CannotProvideForDeviceMake = 'CANNOT_PROVIDE_FOR_DEVICE_MAKE',
  CannotProvideForDeviceAttributes = 'CANNOT_PROVIDE_FOR_DEVICE_ATTRIBUTES',
  CannotProvide = 'CANNOT_PROVIDE',
  BadBillingId = 'BAD_BILLING_ID',
  Timeout = 'TIMEOUT',
  NoCachedData = 'NO_CACHED_DATA',
  InsufficientFunds = 'INSUFFICIENT_FUNDS',
  IncorrectImei = 'INCORRECT_IMEI',
  MissingImsi = 'MISSING_IMSI',
  MissingDeviceAttributes = 'MISSING_DEVICE_ATTRIBUTES',
  ProviderUnreachable = 'PROVIDER_UNREACHABLE',
  OtherError = 'OTHER_ERROR',
}

/** What the service warns of on a device. */
export enum AlertCategory {
  BatteryDrain = 'BATTERY_DRAIN',
  FrequentReboots = 'FREQUENT_REBOOTS',
  LowStorage = 'LOW_STORAGE',
  AppCrashes = 'APP_CRASHES',
}
