import {
  type ClientSet,
  CodedError,
  ConfigurationErrorCode,
  type ConfigurationIdentifiers,
  failedEmitter,
  VantrelEmitter,
} from '#native'
import { isRecord, packageVersion } from '#shared'
import { type ApiFacade, registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    configuration: ConfigurationApi
  }
}

/** A configuration document as it comes; `readDocument` checks it where it is used. */
export type Store = Record<string, unknown>

/** A document of more characters is fetched anew each time. */
const longestCached = Number(import.meta.env.DATA_LOADER_ITEM_SIZE_LIMIT ?? 1_048_576)

/**
 * Configuration by store name: the documents that decide what the app shows, and what the app itself keeps on the
 * phone. Operations that are not written here are those of the configuration client.
 */
export class ConfigurationApi extends clientApi('configuration', {
  emitters: 'all',
  own: ['sync', 'setRemoteStore', 'deleteRemoteKeys'],
}) {
  /** Fetched documents as text, so that every reader gets a copy of its own. */
  private readonly fetched = new Map<string, Promise<string>>()

  /** The document of that name for those identifiers, from memory where it has been fetched before. */
  fetchStore(
    storeName: string,
    identifiers: ConfigurationIdentifiers = {},
    domainVersion = '',
    uncached = false,
  ): VantrelEmitter<Store> {
    const request = { storeName, identifiers, domainVersion }
    return VantrelEmitter.emitifyFromAsync(async () =>
      JSON.parse(await (uncached ? this.fetchText(request) : this.fetchOnce(request))),
    )()
  }

  /** Brings the phone's copy of these domains up to date. */
  sync(domains: string | string[], identifiers: ConfigurationIdentifiers = {}, domainsVersions = {}) {
    if (!domains) return failedEmitter(new Error('Unable to sync configuration for an empty domain'))
    if (!isRecord(identifiers)) {
      return failedEmitter(new Error('Unable to sync configuration for non-object identifiers'))
    }
    return this.forgetting(this._clients.configuration.sync(domains, identifiers, domainsVersions))
  }

  deleteRemoteKeys(
    storeName: string,
    identifiers: ConfigurationIdentifiers | undefined,
    keys: string[],
    domainVersion: string,
  ): Promise<unknown> {
    const { configuration } = this._clients
    return this.forgetting(configuration.deleteRemoteKeys(storeName, identifiers, keys, domainVersion)).promise()
  }

  setRemoteStore(...store: Parameters<ClientSet['configuration']['setRemoteStore']>) {
    return this.forgetting(this._clients.configuration.setRemoteStore(...store))
  }

  /** What was fetched before such a call, or during it, may be out of date. */
  private forgetting<Call extends Pick<VantrelEmitter, 'always'>>(call: Call): Call {
    call.always(() => this.fetched.clear())
    return call
  }

  /** The identifiers on one line: `account$kintavo$digital|device$android`. */
  stringifyIdentifiers(identifiers: ConfigurationIdentifiers): string {
    return Object.entries(identifiers)
      .map(([kind, values]) => `${kind}$${values.join('$')}`)
      .join('|')
  }

  parseIdentifiers(text: string): ConfigurationIdentifiers {
    return Object.fromEntries(
      text.split('|').map(segment => {
        const [kind = '', ...values] = segment.split('$')
        return [kind, values]
      }),
    )
  }

  private fetchOnce(request: StoreRequest): Promise<string> {
    const key = JSON.stringify(request)
    const known = this.fetched.get(key)
    if (known) return known

    const text = this.fetchText(request)
    const forget = () => {
      if (this.fetched.get(key) === text) this.fetched.delete(key)
    }
    this.fetched.set(key, text)
    text.then(({ length }) => length > longestCached && forget(), forget)
    return text
  }

  private async fetchText({ storeName, identifiers, domainVersion }: StoreRequest): Promise<string> {
    const versions = domainVersion ? { [storeName]: domainVersion } : {}
    const store = await this._clients.configuration.getRemoteStore(storeName, identifiers, versions).promise()
    if (!store)
      throw new CodedError(`There is no configuration store "${storeName}"`, ConfigurationErrorCode.GetValueNotFound)
    return JSON.stringify(store)
  }
}
registerApi(ConfigurationApi)

/** For a fetch's `catch`: where there is no such store the answer is nothing. Any other failure stays one. */
export function nothingIfAbsent(error: unknown): undefined {
  if (isRecord(error) && error.code === ConfigurationErrorCode.GetValueNotFound) return undefined
  throw error
}

/** The configuration document of a domain; nothing where there is none. */
export function readDomain({ configuration }: ApiFacade, domain: string): Promise<Store | undefined> {
  return configuration.fetchStore(domain, {}, packageVersion).promise().catch(nothingIfAbsent)
}

interface StoreRequest {
  storeName: string
  identifiers: ConfigurationIdentifiers
  domainVersion: string
}
