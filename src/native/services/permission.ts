import { named, request, serviceTable } from './service-table.ts'

export enum PermissionServiceRequest {
  GetSupportedPermissions,
  RequestPermissions,
}

export enum PermissionKind {
  Normal,
  Runtime,
  Special,
  System,
}

export enum PermissionStatus {
  Granted,
  NotDetermined,
  Denied,
  NotSupported,
  PermissionError,
}

export enum PermissionName {
  ReadContacts = 'ReadContacts',
  WriteContacts = 'WriteContacts',
  ReadSMS = 'ReadSMS',
  ReadCallLog = 'ReadCallLog',
  WriteCallLog = 'WriteCallLog',
  PhotoLibraryAdd = 'PhotoLibraryAdd',
  PhotoLibrary = 'PhotoLibrary',
  Camera = 'Camera',
  LocationAlways = 'LocationAlways',
  Contacts = 'Contacts',
  Calendars = 'Calendars',
  Reminders = 'Reminders',
  HealthShare = 'HealthShare',
  HealthUpdate = 'HealthUpdate',
  NFCReader = 'NFCReader',
  BluetoothPeripheral = 'BluetoothPeripheral',
  BluetoothAlways = 'BluetoothAlways',
  Microphone = 'Microphone',
  Siri = 'Siri',
  SpeechRecognition = 'SpeechRecognition',
  Motion = 'Motion',
  VideoSubscriberAccount = 'VideoSubscriberAccount',
  AppleMusic = 'AppleMusic',
  FaceID = 'FaceID',
}

export interface PermissionState {
  permissionName: `${PermissionName}`
  permissionStatus: PermissionStatus
}

/** What the customer lets the app do, on phones that tell it by name. */
export const permission = serviceTable('permission', PermissionServiceRequest, {
  getSupportedPermissions: request(PermissionServiceRequest.GetSupportedPermissions).answers<PermissionState[]>(),
  /** Asks the customer, and answers how things stand afterwards. */
  requestPermissions: request(
    PermissionServiceRequest.RequestPermissions,
    named<`${PermissionName}`[]>()('permissionNames'),
  ).answers<PermissionState[]>(),
})
