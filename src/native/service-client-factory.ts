import { debugLog, isRecord } from '#shared'
import { hostConfigurations, type ServiceConfiguration } from './native-configuration.ts'
import { type ClientSet, createServiceClient, serviceNames } from './service-client-registry.ts'
import { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
import type { ServiceName } from './services/tables.ts'

const log = debugLog('qor:service-client-factory')

type AnyClient = ClientSet[ServiceName]

/** Clients over a connection of their own. */
const ownClients = new WeakSet<object>()

const nativeSets = new Map<string, Partial<ClientSet>>()

/** The clients of a host's services, each made when it is first read. */
export function getNativeSet(host: string): Partial<ClientSet> | undefined {
  const name = host.toLowerCase()
  const configuration = hostConfigurations.get(name)
  if (!nativeSets.has(name) && configuration) nativeSets.set(name, nativeSetOf(configuration))
  if (!nativeSets.has(name)) log('Insufficient information provided to create native set for host %s', host)
  return nativeSets.get(name)
}

function nativeSetOf(configuration: ServiceConfiguration): Partial<ClientSet> {
  const clients = new Map<string, AnyClient | undefined>()
  const clientOf = (service: string) => {
    const entry = configuration[service]
    const info = Array.isArray(entry) && entry.find(ServiceTransportFactory.isSupported)
    if (info && !clients.has(service))
      clients.set(service, createServiceClient(service, ServiceTransportFactory.create(info)))
    return clients.get(service)
  }
  const set = {}
  for (const service of serviceNames) {
    Object.defineProperty(set, service, { enumerable: true, get: () => clientOf(service) })
  }
  return set
}

/**
 * The client that a service address names, such as `webSocket+packageManager://host1`: that of the host's native set or,
 * where the address says how to connect (`?connectionInfo=…`), a new one.
 */
export function fromURL(address: unknown): AnyClient | undefined {
  const url = typeof address === 'string' ? parsed(address) : undefined
  if (!url?.hostname) return undefined
  const scheme = getUrlScheme(address as string) ?? ''
  const service = scheme.split('+')[1] ?? scheme
  const connectionInfo = url.searchParams.get('connectionInfo')
  if (connectionInfo) {
    const own = createServiceClient(service, ServiceTransportFactory.create(readInfo(connectionInfo)))
    if (own) ownClients.add(own)
    return own
  }
  return getNativeSet(url.hostname)?.[service as ServiceName]
}

/** Disconnects those clients that an address made for itself. Those of a host's set serve others too. */
export function releaseClients(clients: Partial<ClientSet>): void {
  for (const client of Object.values(clients)) if (ownClients.delete(client)) client.shutdown()
}

/** The clients of service addresses by service name. Of two for one service the later one counts. */
export function fromURLs(addresses: readonly string[]): Partial<ClientSet> {
  const clients: Record<string, AnyClient> = {}
  for (const address of addresses) {
    const client = fromURL(address)
    if (client) clients[client.serviceName] = client
    else log('unable to parse or find matching client for service url: "%s", skipping', address)
  }
  return clients
}

/** The address's scheme in the letter case in which it is written. */
export function getUrlScheme(address: string): string | undefined {
  return /^([a-z][a-z\d+.-]*):/i.exec(address)?.[1]
}

/** Only where the scheme is one of the web's do all browsers see that a host follows. */
function parsed(address: string): URL | undefined {
  const [, hostAndPath] = /^[a-z][a-z\d+.-]*:(\/\/[^/].*)/i.exec(address) ?? []
  try {
    return hostAndPath === undefined ? undefined : new URL(`http:${hostAndPath}`)
  } catch {
    return undefined
  }
}

function readInfo(text: string): Partial<TransportConnectionInfo> {
  try {
    const info: unknown = JSON.parse(text)
    if (isRecord(info)) return info
  } catch {}
  log('failed parsing connectionInfo')
  return {}
}
