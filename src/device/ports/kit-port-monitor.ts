import { type ClientSet, fromURLs, getUrlScheme, releaseClients } from '#native'
import { debugLog } from '#shared'
import type { ApiFacade } from '../facade/api-facade.ts'
import { Device } from '../model/device.ts'
import { deviceHandleRegistry } from '../model/device-handle-registry.ts'
import { type DeviceKitNode, NodeType } from '../model/device-node.ts'
import type { LdmKit } from './ldm-kit.ts'
import type { Address } from './logical-mapping.ts'
import { createDeviceMonitor, createPortMonitor, type DeviceMonitor, type PortMonitor } from './port-monitor.ts'
import { RemoteSession } from './remote-session.ts'
import type { SmartPortHandler } from './smart-port-handler.ts'

const log = debugLog('qor:vantrel:api:deviceManager')

export interface MonitorOptions {
  /** Hears of phones on ports only. */
  skipRemoteSession?: boolean
  /** Minutes after which a relay room that nobody has joined gives way to a new one. */
  sessionCodeTimeout?: number
}

/** Makes a `Device` of each phone that comes to a port of one kit, and tells its monitors of remote phones too. */
export class KitPortMonitor {
  readonly devices = new Map<Address, Device>()
  private readonly monitors = new Set<PortMonitor>()
  private readonly remoteSession: RemoteSession

  constructor(
    readonly kit: LdmKit,
    private readonly kitId: Address,
    private readonly clients: ClientSet,
    private readonly apis: ApiFacade,
    private readonly mappingManagerId: number,
    private readonly filterNonQorDevices: boolean,
  ) {
    this.remoteSession = new RemoteSession(apis)
    kit.added(node => this.addDevice(node)).removed(node => this.removeDevice(node))
  }

  get numberOfPorts(): number {
    return this.kit.numberOfPorts
  }

  /** Tells of phones that come from now on, until it is stopped. */
  monitor({ skipRemoteSession, sessionCodeTimeout }: MonitorOptions = {}): PortMonitor {
    log('monitor start')
    const monitor = createPortMonitor()
    this.monitors.add(monitor)
    monitor.stop(() => {
      log('monitor on stop')
      this.monitors.delete(monitor)
    })
    if (!skipRemoteSession) this.remoteSession.serve(monitor, sessionCodeTimeout)
    log('monitor done')
    return monitor
  }

  /** Tells what comes to the port of this device and leaves it. */
  monitorDevice({ portId }: Device): DeviceMonitor {
    const ofPort = createDeviceMonitor()
    const monitor = this.monitor({ skipRemoteSession: true })
    monitor.added(device => void (device.portId === portId && ofPort.callAdded(device)))
    monitor.removed(device => void (device.portId === portId && ofPort.callRemoved(device)))
    ofPort.stop(() => void monitor.callStop())
    return ofPort
  }

  /** Reads anew what is on the ports of this device's computer. */
  async lookFor({ kitDevice }: Device): Promise<void> {
    await this.kit.getPdmClient(kitDevice.physicalInfo.host ?? 'default').look()
  }

  getDevicesList(): Device[] {
    return this.kit.devices().flatMap(({ portId }) => this.devices.get(portId) ?? [])
  }

  /** The logical ports. */
  getChildren(): DeviceKitNode[] {
    return this.kit.devices()
  }

  waitUntilReady(): Promise<void> {
    return new Promise(resolve => void this.kit.ready(() => resolve()))
  }

  forceDefaultDevice() {
    return this.kit.forceDefaultDevice()
  }

  /** The switch of that port. It fails once all hubs have been looked at and none has switches. */
  async getPort(portId: Address): Promise<SmartPortHandler> {
    if (!this.kit.hasPorts) {
      const found = new Promise(resolve => void this.kit.smartHubUpdate(resolve))
      await Promise.race([found, this.waitUntilReady()])
    }
    return this.kit.getPorts(portId, this.clients)
  }

  private addDevice(node: DeviceKitNode): void {
    log('port event: %j', node)
    const isWanted = node.type === NodeType.Generic && (node.isQorDevice || !this.filterNonQorDevices)
    if (!isWanted || this.devices.has(node.portId)) return

    const { instancePaths } = node.physicalInfo
    const ownClients = fromURLs(instancePaths)
    for (const client of Object.values(ownClients)) client.initialize()
    const handles = Object.fromEntries(instancePaths.map(path => [getUrlScheme(path), path]))
    const deviceManager = this.handleOf(node)

    const device = new Device({ ...this.clients, ...ownClients }, this.apis, { ...handles, deviceManager }, node)
    device.kitId = this.kitId
    device.mappingManagerId = this.mappingManagerId
    this.devices.set(node.portId, device)
    deviceHandleRegistry.set(deviceManager, device)
    for (const monitor of [...this.monitors]) monitor.callAdded(device)
  }

  private removeDevice(node: DeviceKitNode): void {
    const device = this.devices.get(node.portId)
    if (!device) return
    this.devices.delete(node.portId)
    deviceHandleRegistry.delete(this.handleOf(node))
    device.hasLeft = true
    for (const monitor of [...this.monitors]) monitor.callRemoved(device)
    releaseClients(device.clientSet)
  }

  private handleOf({ portId }: DeviceKitNode): string {
    return `deviceManager:///${this.kitId}/${portId}`
  }
}
