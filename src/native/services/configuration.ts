import { ConfigurationStorageKind } from '#shared'
import { anything, flag, named, number, optional, record, request, serviceTable, text } from './service-table.ts'

export enum ConfigurationRequest {
  GetValue,
  SetValue,
  Sync,
  GetStore,
  GetCachePath,
  GetConfigurationEnvironment,
  GetRemote,
  GetRemoteStoreSubtree,
  SetRemote,
  GetTags,
  GetStoredStore,
  GetStoredValue,
  SetStoredStore,
  SetStoredValue,
  DeleteRemoteKeys,
}

/** What the configuration service's errors carry as their code. */
export enum ConfigurationErrorCode {
  SyncMissingInput = 92001,
  SyncInvalidInput = 92002,
  SyncDownloadError = 92003,
  SyncRequestError = 92004,
  ReadCorruptedConfiguration = 92010,
  SetValueReadError = 92020,
  SetValueParseError = 92021,
  SetValueWriteError = 92022,
  SendRequestError = 92030,
  DirectoryCreationFailed = 92040,
  GetValueNotFound = 92050,
}

/** Whom a store is for: lists of texts by kind, such as account and device. */
export type ConfigurationIdentifiers = Record<string, string[]>

const storeName = text('configurationStoreName')
const storeKey = text('configurationStoreKey')
const storeValue = anything('configurationStoreValue')
const identifiers = optional(named<ConfigurationIdentifiers>()('identifiers'), {})
const ignoreClientSet = optional(flag('ignoreClientSet'), false)
/** Where the phone keeps a store of the app's own. */
const storeType = optional(named<ConfigurationStorageKind>()('storeType'), ConfigurationStorageKind.LocalStorage)
const domainVersion = text('domainVersion')
const domainsVersions = optional(named<Record<string, string>>()('domainsVersions'), {})

/** Configuration documents by store name, those of the maker's cloud as well as the app's own. */
export const configuration = serviceTable('configuration', ConfigurationRequest, {
  getValue: request(ConfigurationRequest.GetValue, storeName, storeKey, identifiers, ignoreClientSet)
    .answers<{ value: unknown }>()
    .gives('value'),
  setValue: request(ConfigurationRequest.SetValue, storeName, storeKey, storeValue),
  sync: request(ConfigurationRequest.Sync, named<string[]>()('domains'), identifiers, domainsVersions),
  getStore: request(ConfigurationRequest.GetStore, storeName, identifiers, ignoreClientSet)
    .answers<{ store: unknown }>()
    .gives('store'),
  getCachePath: request(ConfigurationRequest.GetCachePath).answers<unknown>(),
  getConfigurationEnvironment: request(ConfigurationRequest.GetConfigurationEnvironment).answers<unknown>(),
  /** Answers the document itself; nothing where there is none. */
  getRemoteStore: request(
    ConfigurationRequest.GetRemote,
    storeName,
    identifiers,
    domainsVersions,
    optional(anything('resultType')),
  ).answers<unknown>(),
  fetchStoreSubtree: request(
    ConfigurationRequest.GetRemoteStoreSubtree,
    storeName,
    identifiers,
    domainVersion,
    number('depth'),
  ).answers<unknown>(),
  setStoredStore: request(ConfigurationRequest.SetStoredStore, storeName, identifiers, storeValue, storeType),
  setStoredValue: request(ConfigurationRequest.SetStoredValue, storeName, identifiers, storeKey, storeValue, storeType),
  getStoredValue: request(ConfigurationRequest.GetStoredValue, storeName, identifiers, storeKey, storeType)
    .answers<{ value: unknown }>()
    .gives('value'),
  getStoredStore: request(ConfigurationRequest.GetStoredStore, storeName, identifiers, storeType)
    .answers<{ store: unknown }>()
    .gives('store'),
  setRemoteStore: request(ConfigurationRequest.SetRemote, storeName, identifiers, record('value'), domainVersion),
  getRemoteTags: request(ConfigurationRequest.GetTags).answers<unknown>(),
  deleteRemoteKeys: request(
    ConfigurationRequest.DeleteRemoteKeys,
    storeName,
    identifiers,
    named<string[]>()('keys'),
    domainVersion,
  ),
})
