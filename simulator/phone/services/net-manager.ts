/*
 * Answers network questions from the Wi-Fi state and runs a hotspot that lasts as long as its
 * call.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const netManager: Handlers<typeof serviceTables.netManager> = {
  isWifiConnected: (_, { now }) => now.wifi,
  isLanConnected: () => false,
  getHostIp: (_, { now }) => (now.wifi ? '192.168.1.23' : ''),
  getDefaultGatewayDetails: (_, { now }) => ({ ipAddress: now.wifi ? '192.168.1.1' : '' }),
  async setupHotSpot({ listenToClientConnections }, { change, fire, stopped }) {
    change({ hotspot: true })
    // A client joins after three seconds, if the app asked to hear of it. The timer is cleared on
    // stopping, so that none joins a closed hotspot.
    const client = setTimeout(
      () => listenToClientConnections && fire('clientConnected', { ipAddress: '192.168.43.2' }),
      3000,
    )
    await stopped()
    clearTimeout(client)
    change({ hotspot: false })
  },
  setupDHCP: (_, { stopped }) => stopped(),
}
