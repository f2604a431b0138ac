import { debugLog } from '#shared'
import { VantrelEmitter } from './emitter.ts'
import { type ClientSet, createServiceClient, serviceClientRegistry } from './service-client-registry.ts'
import { ServiceTransport } from './service-transport.ts'
import { ServiceTransportFactory, type TransportConnectionInfo } from './service-transport-factory.ts'
import type { ServiceName } from './services/tables.ts'

const log = debugLog('qor:vantrel:native')

/** How each service is reached: transports to try in order, or a transport to use as it is. */
export type ServiceConfiguration = { [Name in string]?: TransportConnectionInfo[] | ServiceTransport }

/** Service configurations by set name. The set "default" is the phone itself. */
export type NativeConfiguration = Record<string, ServiceConfiguration>

/** Services that a configuration may name though the phone itself has no client for them. */
const clientless = ['acm', 'adb', 'apple', 'mtp', 'deviceFramework']

/** Reports lasting trouble with the transports: the third failure in a row, and every later one. */
export const transportErrorEmitter = new VantrelEmitter()
let transportErrors = 0

const defaultServices = Object.keys(serviceClientRegistry).filter(name => !clientless.includes(name)) as ServiceName[]

/** Client sets by name. The clients of "default" exist from the start; their calls wait for the native configuration. */
export const clientSets: { default: ClientSet } & Record<string, ClientSet> = {
  default: Object.fromEntries(defaultServices.map(name => [name, createServiceClient(name)])) as unknown as ClientSet,
}
const attached = new Set<string>()

/** Connects the clients of every set that the configuration names. */
export function initializeNativeClientSets(configuration: NativeConfiguration): void {
  for (const [setName, services] of Object.entries(configuration)) {
    log('initializing ClientSet for setName=%s', setName)
    clientSets[setName] = buildClientSet(services, clientSets[setName], setName)
  }
}

/** Gives each configured service a client in the target set and connects it. */
export function buildClientSet(
  configuration: ServiceConfiguration,
  target = {} as ClientSet,
  setName?: string,
): ClientSet {
  for (const [name, entry] of Object.entries(configuration)) {
    if (!entry || typeof entry !== 'object') {
      log('Invalid native configuration format in environment initialization %s', name)
      continue
    }
    if (!defaultServices.includes(name as ServiceName)) {
      if (!clientless.includes(name)) {
        log(
          'Undocumented service name (%s) found in native configuration or no service client exists for such service',
          name,
        )
      }
      continue
    }
    if (setName === 'default' && attached.has(name)) continue

    const clients = target as Record<string, ClientSet[ServiceName]>
    clients[name] ??= createServiceClient(name as ServiceName)
    clients[name].serviceTransport = entry instanceof ServiceTransport ? entry : connectedTransport(entry)
    clients[name].initialize()
    if (setName === 'default') attached.add(name)
  }
  return target
}

function connectedTransport(list: TransportConnectionInfo[]): ServiceTransport {
  const transport = ServiceTransportFactory.fromTransportsConnectionInfo(list)
  transport.error(() => {
    transportErrors += 1
    if (transportErrors >= 3) transportErrorEmitter.callError(new Error('Cannot connect to transport'))
  })
  transport.reconnected(() => {
    transportErrors = 0
  })
  return transport
}
