import { flag, named, number, optional, request, serviceTable } from './service-table.ts'

export enum NetManagerRequest {
  GetRequestConfiguration,
  SetupHotSpot,
  SetupDHCP,
  GetHostIp,
  IsLanConnected,
  IsWifiConnected,
  GetDefaultGatewayDetails,
}

export interface DhcpOptions {
  ipAddress: string
  ipAddressRangeStart: string
  ipAddressRangeEnd: string
  netmask: string
  networkInterface: string
}

export interface HotspotOptions extends DhcpOptions {
  ssid: string
  passphrase: string
}

const listenToClientConnections = optional(flag('listenToClientConnections'), false)
const clientConnected = named<{ ipAddress: string }>()('clientConnected')

/** The network of the machine that the framework runs on. */
export const netManager = serviceTable('netManager', NetManagerRequest, {
  setupHotSpot: request(
    NetManagerRequest.SetupHotSpot,
    named<HotspotOptions>()('hotspotOptions'),
    listenToClientConnections,
  )
    .streams(clientConnected)
    .stops(),
  setupDHCP: request(NetManagerRequest.SetupDHCP, named<DhcpOptions>()('dhcpOptions'), listenToClientConnections)
    .streams(clientConnected)
    .stops(),
  getHostIp: request(NetManagerRequest.GetHostIp).answers<string>(),
  /** Looks every `interval` for up to `timeout`, both in milliseconds. */
  isLanConnected: request(NetManagerRequest.IsLanConnected, number('timeout'), number('interval')).answers<boolean>(),
  isWifiConnected: request(NetManagerRequest.IsWifiConnected).answers<boolean>(),
  getDefaultGatewayDetails: request(NetManagerRequest.GetDefaultGatewayDetails).answers<unknown>(),
})
