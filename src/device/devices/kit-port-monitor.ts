import { type ClientSet, fromURLs, getUrlScheme } from '#native'
import { debugLog } from '#shared'
import type { ApiFacade } from '../api-facade.ts'
import { Device } from './device.ts'
import { type DeviceKitNode, NodeType } from './device-node.ts'
import type { LdmKit, LdmKitSet } from './ldm-kit.ts'
import { createDeviceMonitor, createPortMonitor, type DeviceMonitor, type PortMonitor } from './port-monitor.ts'
import type { RemoteSession } from './remote-session.ts'
import { toRemoteSessionError } from './remote-session-error.ts'

const log = debugLog('qor:vantrel:api:deviceManager')

/** Every device that is on a port now, by its handle, with the monitor's place in the device manager. */
export const deviceHandleRegistry = new Map<
  string,
  { device: Device; kitId: number | string; mappingManagerId: number }
>()

export interface MonitorOptions {
  /** Hears of phones on ports only. */
  skipRemoteSession?: boolean
  /** Minutes after which a relay room that nobody has joined gives way to a new one. */
  sessionCodeTimeout?: number
}

/** Makes a `Device` of each phone that comes to a port of one kit, and tells its monitors of remote phones too. */
export class KitPortMonitor {
  readonly devices = new Map<DeviceKitNode['portId'], Device>()
  readonly monitors = new Set<PortMonitor>()
  readonly kit: LdmKit
  /** The monitors that want remote phones: while there are any, one session serves them all. */
  private readonly remoteMonitors = new Map<PortMonitor, number | undefined>()
  private remoteSession: RemoteSession | undefined
  private isSessionRunning = false

  constructor(
    readonly kitSet: LdmKitSet,
    readonly kitId: number | string,
    private readonly clients: ClientSet,
    private readonly apis: ApiFacade,
    private readonly mappingManagerId: number,
    private readonly filterNonQorDevices: boolean,
  ) {
    this.kit = kitSet.getKit(kitId)
    this.kit.added(node => this.addDevice(node))
    this.kit.removed(node => this.removeDevice(node))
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
      this.remoteMonitors.delete(monitor)
      this.remoteSession?.monitorLeft()
    })
    monitor.remoteConnect(code => this.remoteSession?.enterCode(code))
    if (!skipRemoteSession) {
      this.remoteMonitors.set(monitor, sessionCodeTimeout)
      this.remoteSession?.introduce(monitor)
      void this.runRemoteSession()
    }
    log('monitor done')
    return monitor
  }

  /** Tells what comes to the port of this device and leaves it. */
  monitorDevice({ portId }: Device): DeviceMonitor {
    const ofPort = createDeviceMonitor()
    const monitor = this.monitor()
    monitor.added(device => void (device.portId === portId && ofPort.callAdded(device)))
    monitor.removed(device => void (device.portId === portId && ofPort.callRemoved(device)))
    ofPort.stop(() => void monitor.callStop())
    return ofPort
  }

  getDevicesList(): Device[] {
    return this.kit.children.flatMap(({ portId }) => this.devices.get(portId) ?? [])
  }

  getChildren(): DeviceKitNode[] {
    return this.kit.children.filter(({ type }) => type === NodeType.Generic)
  }

  waitUntilReady(): Promise<void> {
    return new Promise(resolve => void this.kit.ready(() => resolve()))
  }

  forceDefaultDevice() {
    return this.kit.forceDefaultDevice()
  }

  /** The switch of that port, once the hub is known. */
  async getPort(portId: number | string) {
    if (!this.kit.hasPorts) {
      const hub = await new Promise(resolve => void this.kit.smartHubUpdate(resolve))
      if (!hub) throw new Error(`The hub of port ${portId} can't switch its ports`)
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
    deviceHandleRegistry.set(deviceManager, { device, kitId: this.kitId, mappingManagerId: this.mappingManagerId })
    for (const monitor of [...this.monitors]) monitor.callAdded(device)
  }

  private removeDevice(node: DeviceKitNode): void {
    const device = this.devices.get(node.portId)
    if (!device) return
    this.devices.delete(node.portId)
    deviceHandleRegistry.delete(this.handleOf(node))
    for (const monitor of [...this.monitors]) monitor.callRemoved(device)
  }

  private handleOf({ portId }: DeviceKitNode): string {
    return `deviceManager:///${this.kitId}/${portId}`
  }

  private async runRemoteSession(): Promise<void> {
    if (this.isSessionRunning) return
    this.isSessionRunning = true
    try {
      const { RemoteSession } = await import('./remote-session.ts')
      this.remoteSession ??= new RemoteSession(this.apis, this.remoteMonitors)
      while (this.remoteMonitors.size > 0) await this.remoteSession.run()
    } catch (error) {
      for (const monitor of this.remoteMonitors.keys()) monitor.callError(toRemoteSessionError(error))
    }
    this.isSessionRunning = false
  }
}
