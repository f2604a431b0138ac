import { ContentKind } from '../device-kit/content-kind.ts'

export { ContentKind as ContentItemType }

/** Whose help it is. */
export enum ContentProviderKind {
  /** The carrier's own. */
  KintavoKms = 'KINTAVO_KMS',
  Orven = 'ORVEN',
}

/** How every operation of the content service ends. */
export enum ContentStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
}

/** The phone that help is wanted for, as it tells of itself. */
export interface DeviceAttributes {
  make?: string | undefined
  model?: string | undefined
  os?: string | undefined
  osVersion?: string | undefined
}

interface ForDevice {
  deviceAttributes: DeviceAttributes
}

export interface SearchItemsInput extends ForDevice {
  searchTerm: string
  locale: string
}

export interface ItemContentInput extends ForDevice {
  itemId: string
}

export interface CategoryTreeInput extends ForDevice {
  /** All of them, without one. */
  category?: string | undefined
  locale: string
}

export type ProviderMakeModelInput = ForDevice
