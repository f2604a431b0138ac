import { VantrelEmitter } from '../emitter.ts'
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
    storeType?: number,
  ): VantrelEmitter {
    return orDefault(this.send(getStoredValue, storeName, identifiers, key, storeType), defaultValue)
  }

  /** Fetches the newest documents of configuration domains. */
  sync(domains: string | string[], identifiers?: ConfigurationIdentifiers, domainsVersions?: Record<string, string>) {
    const synchronised = new VantrelEmitter<void, { updateAvailable: unknown; updateDone: unknown }>([
      { name: 'updateAvailable', role: 'event' },
      { name: 'updateDone', role: 'event' },
    ])
    this.send(sync, [domains].flat(), identifiers, domainsVersions)
      .done(() => void synchronised.callDone())
      .error(error => {
        console.error('Client Error', error)
        synchronised.callError(error)
      })
    return synchronised
  }
}

function orDefault(call: VantrelEmitter, defaultValue: unknown): VantrelEmitter {
  const value = new VantrelEmitter()
  call.done(found => void value.callDone(found))
  call.error(error => void (defaultValue === undefined ? value.callError(error) : value.callDone(defaultValue)))
  return value
}
