import type { TimelineTransferContentType } from '#shared'

/** A node of what a legacy process tells of its run. The host may leave any member out. */
export interface LegacyTransactionReport {
  transaction_type?: string
  transaction_id?: string
  transaction_result?: string
  start_date_time?: LegacyTime
  finish_date_time?: LegacyTime
  transaction_specific_info?: {
    process_info?: LegacyProcessInfo
    transfer_specific_info?: {
      types?: string[]
      transaction_info_original?: Partial<Record<string, { quantity?: unknown; size?: unknown }>>
      source_device?: LegacyDevice
      target_device?: LegacyDevice
    }
    content_transaction_info?: {
      type?: string
      quantity_of_items?: unknown
      size_of_items?: unknown
      source_or_target?: string
    }
  }
  device_info?: LegacyDevice
  subs?: LegacyTransactionReport[]
}

interface LegacyTime {
  /** In seconds since 1970. */
  unix_time?: number
}

export interface LegacyProcessInfo {
  customerName?: string
  customerSurName?: string
  emailAddress?: string
  /** The customer's phone number. */
  ctn?: string
  workStationInfo?: { storeName?: string; [member: string]: unknown }
  return_fault?: string
  manual_return_fault?: string
  deviceCondition?: string
  tests?: { category?: string; status?: string; __id?: string; name?: string }[]
  apiResults?: {
    tradeInDeviceFinalOffer?: { response?: { grade?: object; finalOffer?: object } }
    tradeInDeviceInitialOffers?: { response?: { initialOffers?: object[] } }
  }
  questionnaire_fields?: LegacyQuestion[]
  /** Some processes write the name so. */
  'questionnaire_fields '?: LegacyQuestion[]
  // What a transfer at a store's station leaves for the phones.
  storeId?: string
  sourceDevice?: { filePath?: string }
  targetDevice?: { filePath?: string }
}

export interface LegacyQuestion {
  title?: string
  description?: string
}

export interface LegacyDevice {
  make?: string
  model?: string
  meid_or_imei?: string
  os?: string
  sw_version?: string
  serial_number?: string
  /** Such as "64GB". */
  capacity?: string
  nickname?: string
  /** "QOR1" for the phone that a transfer reads, "QOR2" for the one that it fills. */
  port?: string
  cached_deviceinfo?: { Signature?: string }
}

/** Kinds of nodes. Those of single customers are named here as their deployments name them. */
export enum LegacyTransactionType {
  DeviceInfo = 'DeviceInfo',
  Transfer = 'Transfer',
  Wipe = 'Wipe',
  ImagesCaptured = 'ImagesCaptured',
  VideoCaptured = 'VideoCaptured',
  ContactsMemory = 'ContactsMemory',
  ContactsSim = 'ContactsSim',
  TransferWrapperProcess = 'transfer_wrapper_process',
  WrapperProcess = 'wipeTransferFlash_wrapper_process',
  OldWrapperProcess = 'customer_wrapper_process',
  Gen3RetailDockyra = 'Gen3_Retail_Dockyra',
  StandaloneWipe = 'Standalone_Wipe',
  StandaloneTransfer = 'Standalone_Transfer_Machine',
  TransactionInfo = 'TransactionInfo',
  NewDeviceProcess = 'New_Device_Process',
  Returns = 'updated_return_process',
  TradeIn = 'customer_tradein_process',
  ManualReturns = 'customer_manual_returns_process',
  StrategicTradeIn = 'customer_strategic_tradein_process',
  DiagnosticsProcess = 'Diagnostics_2_Process',
  Diagnostics = 'Diagnostics',
  UserQuestionnaire = 'User_Questionnaire',
}

export enum LegacyResult {
  Success = 'Success',
  Canceled = 'Canceled',
}

export enum LegacyTransferSide {
  Target = 'target',
  Source = 'source',
}

/** What was moved, as the device's history calls it. */
export const legacyContentKinds: Partial<Record<string, `${TimelineTransferContentType}`>> = {
  CONTENT_CONTACT: 'Contacts',
  CONTENT_IMAGE: 'Photo',
  CONTENT_VIDEO: 'Video',
  CONTENT_AUDIO: 'Sound',
  CONTENT_SMS: 'SMS',
  CONTENT_MIGRATION: 'Migration',
}

/** The first node below this one that is of any of these types. */
export function findSub(
  node: LegacyTransactionReport | undefined,
  ...types: string[]
): LegacyTransactionReport | undefined {
  return node?.subs?.find(({ transaction_type = '' }) => types.includes(transaction_type))
}
