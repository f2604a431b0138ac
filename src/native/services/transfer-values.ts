export enum LinkType {
  LAN,
  WifiDirect,
  Hotspot,
  Bluetooth,
}

export enum TransferContentType {
  Contacts,
  Sms,
  Images,
  Video,
  Audio,
  CallLog,
  Calendar,
  Wallpaper,
  Documents,
  Apps,
}

export enum TransferStorageType {
  Internal,
  External,
}

/** How a batch or an item went, as the link tells it. */
export enum TransferStatus {
  Ok = 0,
  MissingPermission = 1,
  NotSupported = 2,
  InsufficientStorage = 5,
}

/** How an item went, as the journey records it. */
export enum TransferItemStatus {
  Ok,
  GeneralError,
  MissingContent,
  NotSupported,
  MissingPermission,
  InsufficientStorage,
}

export enum TransferCallLogType {
  IncomingCall = 1,
  OutgoingCall,
  MissedCall,
  Voicemail,
  RestrictedCall,
  BlockedCall,
  AnsweredExternallyCall,
}

export enum TransferSmsType {
  MessageTypeAll,
  MessageTypeInbox,
  MessageTypeSent,
  MessageTypeDraft,
  MessageTypeOutbox,
  MessageTypeFailed,
  MessageTypeQueued,
}
