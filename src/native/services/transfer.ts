import {
  anything,
  flag,
  named,
  nothing,
  number,
  optional,
  record,
  request,
  serviceTable,
  sticky,
  text,
} from './service-table.ts'
import type { StorageKind } from './storage.ts'

export enum TransferRequest {
  Transfer,
  GetSupportedContentTypes,
  ListItems,
  GetLinkDetails,
  WriteItems,
  LinkDevice,
  OpenTransferLinkServer,
  ListenToContentWrite,
  GetSupportedLinkConnectionTypes,
  GetQuantityAndSize,
  RequestDefaultSmsApp,
  RevertDefaultSmsApp,
  IsDefaultSmsAppEnabled,
  IsWifiDirectEnabled,
  CreateWifiDirectService,
  GetWifiDirectLinkDetails,
  GetWifiDirectGroupName,
  WifiDirectConnectToPeer,
  WifiDirectCreateDestroyGroup,
  DeprecatedReserved1,
  DeprecatedReserved2,
  Control,
  TestConnection,
}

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

/** Where the other phone's link server is reached. */
export interface LinkDetails {
  type: LinkType
  details: Record<string, unknown>
}

/** One piece of content: a contact, a picture and so on. */
export interface TransferItem {
  uuid: string
  type: TransferContentType
  status?: TransferStatus
  details: Record<string, unknown>
}

export interface TransferResult {
  results: { uuid: string; transferStatus: TransferStatus; [member: string]: unknown }[]
  batchSize: number
}

/** What the target has written, or could not write. Records come in batches, of which the first result gives the size. */
export interface ArrivedItems {
  results: TransferItem[]
  /** In bytes; 0 for files, which tell their own. */
  batchSize: number
}

/** How much of a large file has come. */
export interface InFileProgress {
  id: string
  /** In bytes, since the file began. */
  size: number
  type: TransferContentType
}

/** A command of free form, such as "transferStart". */
export interface TransferCommand {
  name: string
  data?: unknown
}

const storageTypes = named<(StorageKind | TransferStorageType)[]>()('storageTypes')
const contentTypes = named<TransferContentType[]>()('contentTypes')
const serviceName = text('serviceName')
const linkDetails = named<Partial<LinkDetails>>()('linkDetails')
const items = named<TransferItem[]>()
const itemsArrived = named<ArrivedItems>()('itemsArrived')
const inFileProgress = named<InFileProgress>()('inFileProgress')
const wifiDirectEvents = [
  anything('serviceRequested'),
  anything('serviceFound'),
  anything('peerFound'),
  anything('address'),
  anything('connect'),
] as const

/** What the flows on the two phones tell each other: the source's events first, then the target's. */
const flowEvents = [
  anything('gotSelectedDataArray'),
  anything('gotProgress'),
  anything('sourceFlowListening'),
  sticky(anything('sourceInfo')),
  anything('sourceAborted'),
  anything('sourcePingTarget'),
  anything('sourceACKTarget'),
  anything('permissionsRequested'),
  anything('targetFriendlyName'),
  anything('targetPingSource'),
  anything('targetACKsource'),
  anything('targetCancelled'),
  anything('targetAborted'),
] as const

/** Moves a person's content from one phone to another. */
export const transfer = serviceTable('transfer', TransferRequest, {
  /** Between two phones attached to a store's computer. */
  transfer: request(TransferRequest.Transfer, text('sourceHandle'), text('targetHandle'), optional(record('options')))
    .answers<unknown>()
    .streams(anything('progress'), anything('userInteraction'))
    .notifies(nothing('abort')),
  getSupportedContentTypes: request(TransferRequest.GetSupportedContentTypes).answers<TransferContentType[]>(),
  listItems: request(TransferRequest.ListItems, storageTypes, contentTypes, number('sendEventForXValues'))
    .answers<unknown>()
    .streams(items('contentAvailable'))
    .convertsErrors(),
  /** How this phone's own link server is reached. */
  getLinkDetails: request(TransferRequest.GetLinkDetails).answers<LinkDetails>(),
  writeItems: request(TransferRequest.WriteItems, items('items')).answers<unknown>(),
  /** The source's end of a link, over which it sends its items. */
  linkDevice: request(TransferRequest.LinkDevice, linkDetails)
    .streams(
      sticky(nothing('ready')),
      named<TransferResult>()('transferResult'),
      inFileProgress,
      anything('pong'),
      anything('targetEvent'),
    )
    .notifies(
      nothing('close'),
      items('transfer'),
      nothing('cancel'),
      nothing('noMoreItems'),
      items('transferBatch'),
      anything('ping'),
    ),
  /** The target's end of a link. */
  openTransferLinkServer: request(
    TransferRequest.OpenTransferLinkServer,
    optional(named<LinkType[]>()('preferredConnectionTypes'), []),
  )
    .streams(sticky(nothing('ready')), itemsArrived, anything('cancel'), inFileProgress, anything('pong'))
    .notifies(nothing('close'), anything('ping')),
  listenToContentWrite: request(TransferRequest.ListenToContentWrite).streams(itemsArrived),
  getSupportedLinkConnectionTypes: request(TransferRequest.GetSupportedLinkConnectionTypes).answers<LinkType[]>(),
  getQuantityAndSize: request(TransferRequest.GetQuantityAndSize, storageTypes, contentTypes).answers<unknown>(),
  requestDefaultSmsApp: request(TransferRequest.RequestDefaultSmsApp).answers<boolean>(),
  revertDefaultSmsApp: request(TransferRequest.RevertDefaultSmsApp).answers<unknown>().convertsErrors(),
  isDefaultSmsAppEnabled: request(TransferRequest.IsDefaultSmsAppEnabled).answers<boolean>(),
  supportWifiDirect: request(TransferRequest.IsWifiDirectEnabled).answers<boolean>(),
  getWifiDirectGroup: request(TransferRequest.GetWifiDirectGroupName).answers<string>(),
  createWifiDirectService: request(TransferRequest.CreateWifiDirectService, serviceName).answers<boolean>(),
  wifiDirectConnectToPeer: request(TransferRequest.WifiDirectConnectToPeer, serviceName)
    .answers<LinkDetails>()
    .streams(...wifiDirectEvents),
  getWifiDirectLinkDetails: request(TransferRequest.GetWifiDirectLinkDetails)
    .answers<LinkDetails>()
    .streams(...wifiDirectEvents),
  wifiDirectCreateDestroyGroup: request(
    TransferRequest.WifiDirectCreateDestroyGroup,
    flag('createGroup'),
  ).answers<boolean>(),
  /** The commands "setSourceFlowEventListener" and "setTargetFlowEventListener" bring the flows' events. */
  control: request(TransferRequest.Control, named<TransferCommand>()('command'))
    .answers<unknown>()
    .streams(...flowEvents),
  testConnection: request(TransferRequest.TestConnection, flag('isTarget'), linkDetails)
    .answers<unknown>()
    .streams(linkDetails),
})
