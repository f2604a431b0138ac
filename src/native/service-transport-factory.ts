import { isRecord } from '#shared'
import { NullTransport } from './null-transport.ts'
import type { ConnectionInfo, Mixin, ServiceTransport } from './service-transport.ts'
import { WebViewTransport } from './web-view-transport.ts'

/** Names a transport and where it connects to. */
export interface TransportConnectionInfo {
  name: string
  connectionInfo?: ConnectionInfo
  mixins?: Mixin[]
}

type TransportClass = new (connectionInfo?: ConnectionInfo, mixins?: Mixin[]) => ServiceTransport

const transports = new Map<string, TransportClass>([
  ['webView', WebViewTransport],
  ['null', NullTransport],
])

/** Makes transports by name. */
export const ServiceTransportFactory = {
  /** The first of the list that this build knows. */
  fromTransportsConnectionInfo(list: TransportConnectionInfo[] = []): ServiceTransport {
    return ServiceTransportFactory.create(list.find(ServiceTransportFactory.isSupported))
  },

  /** Adds a transport; a name that is taken keeps its own. */
  add(name: string, transport: TransportClass): void {
    if (!transports.has(name)) transports.set(name, transport)
  },

  isSupported(info?: Partial<TransportConnectionInfo>): boolean {
    return isRecord(info) && transports.has(info.name ?? '')
  },

  create(info?: Partial<TransportConnectionInfo>, mixins: Mixin[] = []): ServiceTransport {
    const Transport = transports.get(info?.name ?? '') ?? NullTransport
    return new Transport(info?.connectionInfo, info?.mixins ?? mixins)
  },
}
