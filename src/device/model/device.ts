import { type ClientSet, VantrelEmitter } from '#native'
import { type DebugLog, DeviceQueryField, debugLog } from '#shared'
import type { ApiFacade } from '../facade/api-facade.ts'
import { namesOnePhone } from '../identity/names-one-phone.ts'
import type { DeviceHandles, DeviceKit } from '../kits/device-kit.ts'
import { type DeviceKits, deviceKitRegistry, type KitName, kitClassFor, rareKits } from '../kits/kit-registry.ts'
import { VirtualKit } from '../kits/virtual-kit.ts'
import type { DeviceFacts } from './device-facts.ts'
import { type DeviceKitNode, DevicePortId, type DeviceProperties } from './device-node.ts'

/** Whoever comes first decides a fact: the makers' own tools know best, the cloud sees what nobody else can tell. */
const queryOrder = [
  'samsung',
  'kyocera',
  'lg',
  'sonim',
  'cat',
  'android',
  'apple',
  'acm',
  'mtp',
  'qorFramework',
  'qorCloud',
  'virtual',
] as const

type QueriedKit = (typeof queryOrder)[number]

/** What the node itself tells of a phone that answers nothing. */
const nodeFacts = [
  [DeviceQueryField.Make, 'manufacturer'],
  [DeviceQueryField.Model, 'model'],
  [DeviceQueryField.SerialNumber, 'serialNumber'],
  [DeviceQueryField.FrameworkId, 'frameworkId'],
] as const

/**
 * One phone that the app works on: the phone it runs on, one on a cable or at the far end of a relay room, or a virtual
 * one whose details the app sets.
 *
 *     const { [DeviceQueryField.Make]: make } = await device.query([DeviceQueryField.Make])
 *     const { host } = device.api.qorFramework.vantrel.api
 */
export class Device {
  static readonly apiName = 'realDevice'

  /** Tells when a virtual device gets a physical one to work with, and when it loses it. */
  readonly physicalDevice = new VantrelEmitter<unknown, { attached: Device; detached: Device }>([
    { name: 'attached', role: 'event' },
    { name: 'detached', role: 'event' },
  ])
  readonly debugLog: DebugLog
  properties: DeviceProperties
  portId: DeviceKitNode['portId']
  readonly productId: number
  portLabel: string
  mappingManagerId = -1
  kitId: number | string = -1
  readonly api = {} as DeviceKits
  /** The phone is not on its port any more, or not reached from afar. Another one may be there under the same handles. */
  hasLeft = false
  /** What the phone has told of itself that no other one has. */
  identity: Pick<DeviceFacts, DeviceQueryField.SerialNumber | DeviceQueryField.IMEI> = {}
  /** Which kit told that. Another one may know another number. */
  readonly identifiedBy = new Map<DeviceQueryField, QueriedKit>()
  /** What it has told since in place of that: numbers of its own, too, or of another phone of which the port has yet to tell. */
  readonly otherNumbers = new Map<DeviceQueryField, string>()

  /** Lets go of a phone that is reached from afar. One on a cable stays there. */
  disconnect: () => void = () => {}

  constructor(
    readonly clientSet: ClientSet,
    public apiSet: ApiFacade,
    public deviceHandleMapping: DeviceHandles,
    readonly kitDevice: DeviceKitNode,
  ) {
    const { portId, productId, portLabel, properties, physicalInfo } = kitDevice
    this.debugLog = debugLog(`qor:vantrel:device:portid${portId}(${properties.serialNumber?.slice(-4) ?? ''})`)
    this.properties = Object.assign(properties, { physicalDeviceId: physicalInfo.deviceId })
    this.portId = portId
    this.productId = productId
    this.portLabel = portLabel
    this.assignDeviceApi(clientSet, kitDevice, apiSet, deviceHandleMapping)
  }

  /** The fields to query, for callers that hold only a device. */
  get values() {
    return DeviceQueryField
  }

  get isConnectedViaUsb3(): boolean {
    return this.kitDevice.isUsb3
  }

  isDefaultDevice(): boolean {
    return this.portId === DevicePortId.DefaultDevice
  }

  isVirtual(): boolean {
    return this.api.virtual instanceof VirtualKit
  }

  /** Asks the kits one after another, each for what is still open. The port fills in what no kit tells. */
  async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    let facts: DeviceFacts = {}
    let open = [...fields]
    for (const name of queryOrder) {
      if (open.length === 0) break
      const kit: DeviceKit | undefined = this.api[name]
      if (!(await kit?.supports(kit.features.Query))) continue
      try {
        const answers = withoutPlaceholders((await kit?.query(open)) ?? {})
        const added = Object.fromEntries(Object.entries(answers).filter(([field]) => !(field in facts)))
        const named = Object.entries(added).map(([field, fact]) => [DeviceQueryField[Number(field)], fact])
        this.debugLog('results from "%s": %j', name, Object.fromEntries(named))
        this.learnIdentity(name, added)
        facts = { ...added, ...facts }
      } catch (error) {
        this.debugLog(`api "${name}" query error:`, error)
      }
      open = open.filter(field => !(field in facts))
    }
    for (const [field, property] of nodeFacts) {
      if (open.includes(field)) facts[field] = this.properties[property]
    }
    return facts
  }

  private learnIdentity(kit: QueriedKit, facts: DeviceFacts): void {
    for (const field of [DeviceQueryField.SerialNumber, DeviceQueryField.IMEI] as const) {
      const { [field]: told } = facts
      // What comes late may be told by the next phone on the port.
      if (!told || this.hasLeft) continue
      const known = this.identity[field]
      if (!known) {
        this.identity[field] = told
        this.identifiedBy.set(field, kit)
      } else if (told !== known && this.identifiedBy.get(field) === kit && namesOnePhone(told)) {
        this.otherNumbers.set(field, told)
      }
    }
  }

  /** What is configured for this make and model. */
  async getDeviceConfiguration(): Promise<Record<string, unknown>> {
    const fields = [DeviceQueryField.OS, DeviceQueryField.Make, DeviceQueryField.Model] as const
    const facts = await this.query([...fields])
    const device = fields.map(field => (facts[field] ?? '').toLowerCase())
    return this.apiSet.configuration.fetchStore('devices', { device }).promise()
  }

  /** Lets a virtual device work through a physical one; the details set on it stay. */
  extendWithPhysicalDevice(physical: Device): boolean {
    if (!this.isVirtual()) {
      this.debugLog('Error, cannot extend a non virtual device')
      return false
    }
    const { properties, portId, portLabel, deviceHandleMapping, mappingManagerId, kitId, apiSet } = physical
    Object.assign(this, { properties, portId, portLabel, deviceHandleMapping, mappingManagerId, kitId, apiSet })
    this.assignDeviceApi(this.clientSet, this.kitDevice, apiSet, deviceHandleMapping, ['virtual'])
    this.physicalDevice.callAttached(this)
    return true
  }

  detachPhysicalDevice(): boolean {
    if (!this.isVirtual()) {
      this.debugLog('Error, cannot remove extension from a non virtual device')
      return false
    }
    this.properties = { physicalDeviceId: '' }
    this.portId = VirtualKit.apiName
    this.portLabel = VirtualKit.apiName
    this.deviceHandleMapping = { [VirtualKit.apiName]: VirtualKit.apiName }
    this.mappingManagerId = -1
    this.kitId = -1
    this.assignDeviceApi(this.clientSet, this.kitDevice, this.apiSet, this.deviceHandleMapping, ['virtual'])
    this.physicalDevice.callDetached(this)
    return true
  }

  /** Makes the kits anew, but for those to leave alone. */
  assignDeviceApi(
    clients: ClientSet,
    node: DeviceKitNode,
    apis: ApiFacade,
    handles: DeviceHandles,
    leaveAlone: KitName[] = [],
  ): void {
    for (const Kit of rareKits) {
      if (!Kit.isFunctional(clients, node)) continue
      Object.assign(this.api, { [Kit.apiName]: new Kit(clients, apis, handles, this.api, this, node) })
    }
    for (const name of Object.keys(deviceKitRegistry) as KitName[]) {
      if (leaveAlone.includes(name)) continue
      let kit: DeviceKit | undefined
      Object.defineProperty(this.api, name, {
        enumerable: true,
        configurable: true,
        // A kit is made when it is first needed, and again if its class was registered only after that.
        get: () => {
          const Kit = kitClassFor(name, clients, node)
          if (kit?.constructor !== Kit) kit = new Kit(clients, apis, handles, this.api, this, node)
          return kit
        },
      })
    }
  }
}

/** Phones that were never given an IMEI tell a number that others have, too. */
function withoutPlaceholders(answers: DeviceFacts): DeviceFacts {
  const facts = { ...answers }
  for (const field of [DeviceQueryField.IMEI, DeviceQueryField.IMEI2] as const) {
    if (facts[field] && !namesOnePhone(facts[field])) facts[field] = ''
  }
  return facts
}
