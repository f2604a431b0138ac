/** How flashing a ROM ended. */
export enum FlashResult {
  Success = 'Success',
  Failed = 'Failed',
  Canceled = 'Canceled',
  Unsupported = 'Unsupported',
  OEMLocked = 'OEMLocked',
  Aborted = 'Aborted',
}

/** The sections of the flash summary. */
export enum FlashInfoKind {
  DeviceInfo = 'DeviceInfo',
  FlashInfo = 'FlashInfo',
  AppDownload = 'AppDownload',
}

/** The flashing tool of each make. */
export enum FlashingTool {
  Odin = 'odin',
  IDeviceRestore = 'iDeviceRestore',
}

/** The facts of the device in the flash summary. */
export enum FlashDeviceInfoField {
  Make = 'make',
  Model = 'model',
  Capacity = 'capacity',
  OsVersion = 'osVersion',
}

/** What must hold before a ROM is flashed. */
export enum PreconditionName {
  MinBatteryLevel = 'minBatteryLevel',
  OsVersion = 'osVersion',
  DeviceMake = 'deviceMake',
  RomAvailable = 'romAvailable',
  SystemLock = 'systemLock',
  StorageAvailable = 'storageAvailable',
  LocalStorageAvailable = 'localStorageAvailable',
  DeviceAvailable = 'deviceAvailable',
  Dummy = 'dummy',
  DeviceModel = 'deviceModel',
  USB2Connection = 'usb2Connection',
}

/** The mode in which a connected device has started. */
export enum DeviceMode {
  Normal = 'Normal',
  Recovery = 'Recovery',
  Download = 'Download',
  DFU = 'DFU',
}

/** The facts of a ROM. */
export enum RomField {
  DeviceMake = 'deviceMake',
  DeviceModel = 'deviceModel',
  DeviceModelVariant = 'deviceModelVariant',
  DeviceOs = 'deviceOs',
  RomCarrier = 'romCarrier',
  FileName = 'fileName',
  FileSize = 'fileSize',
  DownloadingStatus = 'downloadingStatus',
  DownloadingPercent = 'downloadingPercent',
}

/** A step that has yet to begin. */
export enum WaitingState {
  Waiting = 'waiting',
  Starting = 'starting',
}

/** How far the service has come with a ROM. */
export enum ProcessingState {
  Processing = 'PROCESSING',
  Ready = 'READY',
  NotFound = 'NOT_FOUND',
}

/** How far a download has come. */
export enum DownloadState {
  Completed = 'completed',
  Queued = 'queued',
  Downloading = 'downloading',
  Error = 'error',
}

/** Carriers whose ROMs are told apart. Nothing reads it yet. */
export enum CarrierKey {
  Kintavo = 'Kintavo',
}
