import { Null } from './null-transport.ts'
import type { ConnectionInfo, Mixin, ServiceTransport } from './service-transport.ts'
import { WebSocketTransport } from './web-socket-transport.ts'
import { HTTPRawData, phonegap, UIWebView, WebView } from './web-view-transport.ts'

/** Names a transport and says where it connects to. */
export interface TransportConnectionInfo {
  name: string
  connectionInfo?: ConnectionInfo
  mixins?: Mixin[]
}

type TransportClass = new (connectionInfo?: ConnectionInfo, mixins?: Mixin[]) => ServiceTransport

const transports = new Map<string | undefined, TransportClass>(
  [WebSocketTransport, HTTPRawData, WebView, UIWebView, phonegap, Null].map(each => [each.transportName, each]),
)

/** Makes transports by name. */
export const ServiceTransportFactory = {
  /** The first of the list whose name is known; one that connects nothing where none is. */
  fromTransportsConnectionInfo(list: TransportConnectionInfo[] = []): ServiceTransport {
    return ServiceTransportFactory.create(list.find(ServiceTransportFactory.isSupported))
  },

  /** Makes a transport known; a name that is taken keeps its own. */
  add(name: string, transport: TransportClass): void {
    if (!transports.has(name)) transports.set(name, transport)
  },

  isSupported(info: Partial<TransportConnectionInfo> = {}): boolean {
    return transports.has(info.name)
  },

  create(
    { name, connectionInfo, mixins }: Partial<TransportConnectionInfo> = {},
    more: Mixin[] = [],
  ): ServiceTransport {
    const Transport = transports.get(name) ?? Null
    return new Transport(connectionInfo, mixins ?? more)
  },
}
