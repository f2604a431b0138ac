import type { ConfigurationStorageKind } from '#shared'
import { emitterCoroutine, type VantrelEmitter } from '../emitter.ts'
import type { MemberDescriptor } from '../emitter-member.ts'
import { clientOf } from '../service-client.ts'
import { type ConfigurationIdentifiers, configuration } from '../services/configuration.ts'

const { getValue, getStoredValue, sync, ...requests } = configuration.requests

/** Documents and values by store name: those of the maker's cloud, and those that the app keeps on the phone. */
export class ConfigurationClient extends clientOf({ ...configuration, requests }) {
  /** A default value is answered in place of a failure. */
  getValue(
    storeName: string,
    key: string,
    defaultValue?: unknown,
    identifiers?: ConfigurationIdentifiers,
    ignoreClientSet?: boolean,
  ): VantrelEmitter {
    return orDefault(this.send(getValue, storeName, key, identifiers, ignoreClientSet), defaultValue)
  }

  /** A default value is answered in place of a failure. */
  getStoredValue(
    storeName: string,
    identifiers: ConfigurationIdentifiers | undefined,
    key: string,
    defaultValue?: unknown,
    storeType?: ConfigurationStorageKind,
  ): VantrelEmitter {
    return orDefault(this.send(getStoredValue, storeName, identifiers, key, storeType), defaultValue)
  }

  /** Fetches the newest documents of configuration domains. */
  sync(domains: string | string[], identifiers?: ConfigurationIdentifiers, domainsVersions?: Record<string, string>) {
    return emitterCoroutine<void, { updateAvailable: unknown; updateDone: unknown }>(async () => {
      try {
        await this.send(sync, [domains].flat(), identifiers, domainsVersions).promise()
      } catch (error) {
        console.error('Client Error', error)
        throw error
      }
    }, synchronisationEvents)
  }
}

const synchronisationEvents: MemberDescriptor[] = [
  { name: 'updateAvailable', role: 'event' },
  { name: 'updateDone', role: 'event' },
]

function orDefault(call: VantrelEmitter, defaultValue: unknown): VantrelEmitter {
  return emitterCoroutine(() =>
    call.promise().catch(error => {
      if (defaultValue === undefined) throw error
      return defaultValue
    }),
  )
}
