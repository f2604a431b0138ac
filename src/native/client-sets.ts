import { debugLog } from '#shared'
import { VantrelEmitter } from './emitter.ts'
import { type NativeConfiguration, registerNativeSets, type ServiceConfiguration } from './native-configuration.ts'
import { type ClientSet, createServiceClient, serviceNames } from './service-client-registry.ts'
import { lastOutcomeOnly, ServiceTransport } from './service-transport.ts'
import { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
import type { ServiceName } from './services/tables.ts'

const log = debugLog('qor:vantrel:native')

/** Services that a configuration may name though the phone itself has no client for them. */
const elsewhere = ['acm', 'adb', 'apple', 'mtp', 'deviceFramework']
const defaultServices: string[] = serviceNames.filter(name => !elsewhere.includes(name))

/** Client sets by name. The clients of "default" exist from the start; their calls wait for the native configuration. */
export const clientSets: { default: ClientSet } & Record<string, ClientSet> = {
  default: Object.fromEntries(defaultServices.map(name => [name, createServiceClient(name)])) as unknown as ClientSet,
}
const attachedToDefault = new Set<string>()

/**
 * Reports lasting trouble: the third failure of a transport without a reconnection between, and every later one. Once the
 * app lacks none, they have `recovered`.
 */
export const transportErrorEmitter = new VantrelEmitter<unknown, { recovered: unknown }>([
  ...lastOutcomeOnly,
  { name: 'recovered', role: 'event' },
])
let transportErrors = 0
/** The transports that don't reach their service, and whether each ever did. */
const lost = new Map<ServiceTransport, boolean>()
let isStarting = true

/** Whether any service was ever reached. */
export let wasConnected = false

/** Whether the app lacks a service. Once it has started, it can do without those that were never reached. */
export const lacksServices = () => [...lost.values()].some(wasReached => wasReached || isStarting)

/** Tells that the app has started. */
export function endStart(): void {
  isStarting = false
  if (lost.size > 0) tellRecovery()
}

function tellRecovery(): void {
  if (!lacksServices()) transportErrorEmitter.callRecovered()
}

/** Connects the clients of every set that the configuration names. Calls of the phone's other services fail from then on. */
export function initializeNativeClientSets(configuration: NativeConfiguration): void {
  registerNativeSets(configuration)
  for (const [setName, services] of Object.entries(configuration)) {
    log('initializing ClientSet for setName=%s', setName)
    clientSets[setName] = buildClientSet(services, clientSets[setName], setName)
  }
  for (const client of Object.values(clientSets.default)) {
    if (client.serviceTransport.transportName !== 'queue') continue
    client.serviceTransport = ServiceTransportFactory.create()
    client.initialize()
  }
}

/**
 * Gives each configured service a client in the target set and connects it. The clients of "default" are connected
 * once: a later configuration leaves them as they are.
 */
export function buildClientSet(
  configuration: ServiceConfiguration,
  target = {} as ClientSet,
  setName?: string,
): ClientSet {
  const clients: Record<string, ClientSet[ServiceName]> = target
  for (const [name, entry] of Object.entries(configuration)) {
    if (!entry || typeof entry !== 'object' || Object.keys(entry).length === 0) {
      log('Invalid native configuration format in environment initialization %s', name)
      continue
    }
    const client = defaultServices.includes(name) ? (clients[name] ?? createServiceClient(name)) : undefined
    if (!client) {
      if (!elsewhere.includes(name)) log(undocumented, name)
      continue
    }
    if (setName === 'default') {
      if (attachedToDefault.has(name)) continue
      attachedToDefault.add(name)
    }
    clients[name] = client
    client.serviceTransport = entry instanceof ServiceTransport ? entry : configuredTransport(entry)
    client.initialize().done(() => {
      wasConnected = true
    })
  }
  return target
}

const undocumented =
  'Undocumented service name (%s) found in native configuration or no service client exists for such service'

function configuredTransport(list: TransportConnectionInfo[]): ServiceTransport {
  const transport = ServiceTransportFactory.fromTransportsConnectionInfo(list)
  transport.disconnected(() => void lost.set(transport, true))
  transport.error(() => {
    if (!lost.has(transport)) lost.set(transport, false)
    transportErrors += 1
    if (transportErrors >= 3) transportErrorEmitter.callError(new Error('Cannot connect to transport'))
  })
  transport.reconnected(() => {
    transportErrors = 0
    lost.delete(transport)
    tellRecovery()
  })
  return transport
}
