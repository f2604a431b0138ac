/** The facts one can ask a device for. The answer of a query is keyed by these numbers. */
export enum DeviceQueryField {
  Make,
  Model,
  IMEI,
  BasebandVersion,
  OS,
  OSVersion,
  InternalStorageCapacity,
  OSBuildNumber,
  SerialNumber,
  SIMPresent,
  AndroidRooted,
  AppleJailbroken,
  AppleFMIPEnabled,
  GoogleFRPEnabled,
  SamsungKnoxWarrantyExpired,
  SamsungReactivationLockEnabled,
  Blacklisted,
  SoftwareVersionAvailable,
  SoftwareVersionCompare,
  TradeinOfferAvailable,
  ContentCategories,
  StockKeepingUnit,
  SalesReceiptNumber,
  MaximumResolution,
  NumberOfHDMIPorts,
  IsWiFiCompatible,
  IsEthernetCompatible,
  OptionalDeviceIdentifiers,
  ProductBrand,
  ProductCode,
  GlobalTradeItemNumber,
  IcecatId,
  Color,
  HDType,
  IsHotspotCompatible,
  APILevel,
  ConnectivityWifiInfo,
  MSISDN,
  IMEI2,
  BatteryLevel,
  DeviceOperatorInfo,
  TotalStorageSpace,
  FreeStorageSpace,
  ECID,
  IsRecoveryMode,
  FrameworkId,
  Sku,
}

/** The facts of a device as screens show them. */
export enum DeviceDetailField {
  Nickname = 'nickname',
  Make = 'make',
  Model = 'model',
  Capacity = 'capacity',
  ImageUrl = 'imageUrl',
  Carrier = 'carrier',
  UniqueIdentifier = 'IMEI',
  SerialNumber = 'serialNumber',
}

/** Settings of the phone that checks and actions name. */
export enum DeviceSettingKey {
  DisplayAutoScreenBrightness = 'displayAutoScreenBrightness',
  DisplayScreenOffTimeout = 'displayScreenOffTimeout',
  DisplayScreenBrightnessLevel = 'displayScreenBrightnessLevel',
  ConnectivityBluetoothEnabled = 'connectivityBluetoothEnabled',
  ConnectivityWIFIEnabled = 'connectivityWIFIEnabled',
  ConnectivityGPSEnabled = 'connectivityGPSEnabled',
  ConnectivityAirplaneModeEnabled = 'connectivityAirplaneModeEnabled',
  ConnectivityDataRoamingEnabled = 'connectivityDataRoamingEnabled',
  ConnectivityNFCEnabled = 'connectivityNFCEnabled',
  ConnectivitySimCardExistence = 'connectivitySimCardExistence',
  ConnectivityDataSync = 'connectivityDataSync',
  ConnectivityDoNotDisturb = 'connectivityDoNotDisturb',
  ConnectivityDataStateQualification = 'connectivityDataStateQualification',
  DisplayLiveWallpaper = 'displayLiveWallpaper',
  ConnectivityBluetoothDiscoverable = 'connectivityBluetoothDiscoverable',
  ConnectivitySetBluetoothDiscoverable = 'connectivitySetBluetoothDiscoverable',
  SoundAlarmVolumeLevel = 'soundAlarmVolumeLevel',
  SoundNotificationVolumeLevel = 'soundNotificationVolumeLevel',
  SoundMediaVolumeLevel = 'soundMediaVolumeLevel',
  SoundRingtoneVolumeLevel = 'soundRingtoneVolumeLevel',
  SoundSystemVolumeLevel = 'soundSystemVolumeLevel',
  SoundVoiceVolumeLevel = 'soundVoiceVolumeLevel',
  SoundBluetoothVolumeLevel = 'soundBluetoothVolumeLevel',
  ConnectivityHotSpot = 'connectivityHotSpot',
  PowerSavingModeEnabled = 'powerSavingModeEnabled',
  ConnectivityApnSettings = 'connectivityApnSettings',
  ConnectivityEnableWifiP2p = 'connectivityEnableWifiP2p',
  GetPermissionData = 'getPermissionData',
  SystemResetLock = 'systemResetLock',
  KeepScreenOn = 'keepScreenOn',
  GeneralHasRuntimePermissions = 'generalHasRuntimePermissions',
  ConnectivityNetworkLocationEnabled = 'connectivityNetworkLocationEnabled',
}

/** What kind of device a session was about. */
export enum DeviceCategory {
  MobileDevice = 'MobileDevice',
  Msd = 'MSD',
  Tv = 'TV',
}

/** The two platforms, as cloud services write them. */
export enum MobilePlatform {
  Android = 'Android',
  IOs = 'iOS',
}

/** The state of a section of the home screen's device panel. */
export enum DevicePanelStatus {
  OK = 'OK',
  Error = 'error',
  Warning = 'warning',
  Unknown = 'unknown',
}

/** What the customer did with the device panel. */
export enum DevicePanelAction {
  Open = 'open',
  Close = 'close',
  StartJourney = 'startJourney',
}

/** When the device panel stands open. */
export enum DevicePanelState {
  Open = 'open',
  OpenOnError = 'open_on_error',
}

/** The side on which a panel stands. Nothing reads it yet. */
export enum PanelSide {
  Left = 'left',
  Right = 'right',
}

/** The colours of a panel. Nothing reads it yet. */
export enum PanelColorMode {
  Dark = 'dark',
  Light = 'light',
}

/** Identifiers of the host and the phone; also the names of their logging contexts. */
export enum HostIdentifierKind {
  FrameworkId = 'FrameworkId',
  IMEI = 'IMEI',
  StoreValidation = 'StoreValidation',
  MSISDN = 'MSISDN',
  Serial = 'Serial',
  ECID = 'ECID',
}

/** Where a stored configuration value is kept. */
export enum ConfigurationStorageKind {
  LocalStorage,
  SessionStorage,
  InMemory,
}
