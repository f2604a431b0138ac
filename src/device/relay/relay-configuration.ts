import { buildClientSet, type ClientSet } from '#native'
import { isRecord } from '#shared'
import { readDomain } from '../apis/configuration-api.ts'
import type { ApiFacade } from '../facade/api-facade.ts'

/** What the other side says once it works with the phone. From then on the app shows that somebody is connected. */
export const greetingType = 'vyd-remote-connection-handshake'

/** Where relay rooms are registered, and where they are held. */
export interface RelayServer {
  relayAPIURL: string
  relayServerURL: string
}

export interface RelayConfiguration {
  server: RelayServer
  /** The services that a phone offers to whoever drives it through a room, and no others. */
  services: string[]
}

const defaultRelayServices = [
  'configuration',
  'device',
  'diagnostics',
  'display',
  'storage',
  'location',
  'connectivity',
  'sensor',
  'camera',
  'host',
  'packageManager',
  'transfer',
  'dataStore',
  'permission',
]

/** What the domain "relay" says. Unless it does, the relay is in the maker's cloud, or where the app comes from. */
export async function readRelayConfiguration(apis: ApiFacade): Promise<RelayConfiguration> {
  const { legacyRelay } = (await readDomain(apis, 'relay')) ?? {}
  const { relayAPIURL, relayServerURL, relayServices } = isRecord(legacyRelay) ? legacyRelay : {}
  const inCloud = (path: string) => `${import.meta.env.VITE_CLOUD_URL || location.origin}${path}`
  return {
    server: {
      relayAPIURL: String(relayAPIURL || inCloud('/v3/Api/Connector')),
      relayServerURL: String(relayServerURL || inCloud('/v3/Api/Connector/ws').replace(/^http/, 'ws')),
    },
    services: Array.isArray(relayServices) && relayServices.length > 0 ? relayServices : defaultRelayServices,
  }
}

/** Clients that reach nothing until the relay takes their calls over. */
export function buildRelayClientSet(services = defaultRelayServices): ClientSet {
  return buildClientSet(Object.fromEntries(services.map(name => [name, [{ name: 'null', connectionInfo: {} }]])))
}
