import type { DhcpOptions, HotspotOptions, VantrelEmitter } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import { HttpClient } from './http-client.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    net: NetApi
  }
}

/** Requests over HTTP, and the network that the phone itself can set up. */
export class NetApi extends BridgeApi {
  static override readonly apiName = 'net'
  readonly http = new HttpClient()
  readonly HTTP = HttpClient

  /** Whether the network reaches anything at all. It never fails. */
  isConnected(): VantrelEmitter<boolean> {
    return this.http.isConnected()
  }

  setupHotSpot(options: HotspotOptions, listenToClientConnections = false) {
    return this._clients.netManager.setupHotSpot(options, listenToClientConnections)
  }

  setupDHCP(options: DhcpOptions, listenToClientConnections = false) {
    return this._clients.netManager.setupDHCP(options, listenToClientConnections)
  }

  getHostIp() {
    return this._clients.netManager.getHostIp()
  }

  getDefaultGatewayDetails() {
    return this._clients.netManager.getDefaultGatewayDetails()
  }

  isLanConnected(timeout = 30_000, interval = 1000) {
    return this._clients.netManager.isLanConnected(timeout, interval)
  }
}
registerApi(NetApi)
