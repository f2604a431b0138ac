import { type PdmDeviceNode, PdmNodeKind } from '#native/services'
import { deferred } from '#shared'
import type { SimulatedPhone } from '../phone/phone.ts'
import type { PhoneState, SharedState } from '../phone/phone-state.ts'

declare module '../phone/phone-state.ts' {
  interface PhoneState {
    /** The box on the store's counter that its cable is in, counted from 1. */
    box?: number | undefined
    /** Which of the cables of that box; the first where it is not said. */
    port?: number | undefined
    /** By which its port knows it, where that is not the serial number that it tells itself. */
    portSerialNumber?: string
    /** An Android lets computers work on it. Its owner switches that on in its settings. */
    usbDebugging?: boolean
    /** Its owner lets this very computer in. */
    trustsComputer?: boolean
    /** The store's app runs on it. */
    agentRuns?: boolean
    /** It waits for a system, and can do nothing else. */
    waitsForSystem?: boolean
    isStarting?: boolean
    /** What its maker calls the software, and the carrier that this is for. */
    build?: string
    salesCode?: string
  }
}

/** The cables that join phones to the computer, by their boxes. The last box has one for an old phone and one for the new. */
export const places = [
  { box: 1, port: 1, name: '1' },
  { box: 2, port: 1, name: '2' },
  { box: 3, port: 1, name: '3' },
  { box: 4, port: 1, name: '4 old' },
  { box: 4, port: 2, name: '4 new' },
]
export const boxes = [...new Set(places.map(({ box }) => box))]

/** A phone of the bench, and how the computer reaches its services. */
export interface BenchPhone {
  state: SharedState
  phone: SimulatedPhone
}

/** A phone on a cable, from its plugging in until it is taken off. */
export interface Cable extends BenchPhone {
  node: PdmDeviceNode
  unplugged: Promise<void>
}

type PortChange = { name: 'added' | 'removed'; data: PdmDeviceNode }

/** By their place, which is all that the services' handles name: the next phone there is reached by the same ones. */
const cables = new Map<string, Cable>()
const boxesOff = new Set<number>()
const listeners = new Set<(change: PortChange) => void>()

function tell(name: PortChange['name'], data: PdmDeviceNode): void {
  for (const listener of [...listeners]) listener({ name, data })
}

/** What comes to the computer's ports and leaves them. Returns the way to stop listening. */
export function watchPorts(listener: (change: PortChange) => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** The phone that a service of the computer reaches by this handle. */
export function cableOf(handle: string): Cable {
  const cable = cableOnPort(handle)
  if (!cable) throw new Error('There is no phone on this cable')
  return cable
}

/** The phone that is on this port now, if there is one. */
export function cableOnPort(handle: string): Cable | undefined {
  return cables.get(handle.replace(/^.*\//, ''))
}

/** Waits until the phone is like that. It fails when the phone is taken off its cable before. */
export async function whenPhone(cable: Cable, isReady: (phone: PhoneState) => unknown): Promise<void> {
  const ready = deferred<void>()
  const look = (phone: PhoneState) => isReady(phone) && ready.resolve()
  const stop = cable.state.listen(look)
  look(cable.state.current)
  const gone = cable.unplugged.then(() => Promise.reject(new Error('The phone was taken off its cable')))
  await Promise.race([ready.promise, gone]).finally(stop)
}

/** Lets the computer see the phone whenever hands plug it in. Returns the way to take it off the bench. */
export function layOnBench(phone: BenchPhone): () => void {
  let unplug: (() => void) | undefined
  let place = ''
  const look = ({ box, port = 1, operatingSystem, usbDebugging, waitsForSystem = false, isStarting }: PhoneState) => {
    // A phone that opens itself to computers, or has started anew, comes to its port anew.
    const now =
      box && !isStarting ? `${box}/${port} ${operatingSystem === 'ios' || usbDebugging} ${waitsForSystem}` : ''
    if (now === place) return
    place = now
    unplug?.()
    unplug = now && box ? plug(phone, box, port) : undefined
  }
  look(phone.state.current)
  const stop = phone.state.listen(look)
  return () => {
    stop()
    unplug?.()
  }
}

function plug(phone: BenchPhone, box: number, port: number): () => void {
  const place = `${box}.${port}`
  const off = deferred<void>()
  const cable: Cable = { ...phone, node: phoneNode(phone.state.current, box, port, place), unplugged: off.promise }
  cables.set(place, cable)
  if (!boxesOff.has(box)) tell('added', cable.node)
  return () => {
    cables.delete(place)
    phone.state.change({ agentRuns: false, appWanted: false })
    off.resolve()
    if (!boxesOff.has(box)) tell('removed', cable.node)
  }
}

export function isBoxOn(box: number): boolean {
  return !boxesOff.has(box)
}

/** Plugs a box into the computer or takes it off, with the phone on its cable. */
export function switchBox(box: number, isOn: boolean): void {
  if (isOn === isBoxOn(box)) return
  const phones = cablesOf(box)
  if (isOn) {
    boxesOff.delete(box)
    tell('added', boxNode(box))
    for (const { node } of phones) tell('added', node)
  } else {
    for (const { node } of phones) tell('removed', node)
    tell('removed', boxNode(box))
    boxesOff.add(box)
  }
}

/** The phones that are on the cables of a box. */
export function cablesOf(box: number): Cable[] {
  return [...cables.values()].filter(({ node }) => node.qorInstanceId.startsWith(`${box}/`))
}

/** All that is plugged into the computer. */
export function portTree(): PdmDeviceNode {
  const connected = boxes.filter(isBoxOn).map(box => {
    return { ...boxNode(box), children: cablesOf(box).map(({ node }) => node) }
  })
  return { ...node, type: PdmNodeKind.Root, children: connected }
}

const node: PdmDeviceNode = {
  type: PdmNodeKind.Generic,
  address: 1,
  qorInstanceId: '',
  qorInstancePaths: [],
  deviceID: '',
  vendorId: 0,
  productId: 0,
  isQorDevice: false,
  protocols: [],
  properties: {},
  isUsb3: true,
  children: [],
}

function boxNode(box: number): PdmDeviceNode {
  return { ...node, type: PdmNodeKind.Hub, address: box, qorInstanceId: String(box), deviceID: `store-box-${box}` }
}

function phoneNode(phone: PhoneState, box: number, port: number, place: string): PdmDeviceNode {
  const { operatingSystem, usbDebugging, make, model, friendlyName, waitsForSystem } = phone
  const { portSerialNumber: serialNumber = phone.serialNumber } = phone
  const isApple = operatingSystem === 'ios'
  const isSamsung = make === 'Samsung'
  const services = isApple ? ['apple', 'deviceFramework'] : usbDebugging ? ['adb', 'deviceFramework'] : []
  const reached = waitsForSystem && !isApple ? [] : services.map(service => `${service}://computer/${place}`)
  const tools = isApple || isSamsung ? [`vendorTool://computer/${place}`] : []
  return {
    ...node,
    address: port,
    qorInstanceId: `${box}/${port}`,
    qorInstancePaths: [...reached, ...tools],
    deviceID: `usb#${serialNumber}`,
    vendorId: isApple ? 0x05ac : isSamsung ? 0x04e8 : 0x18d1,
    productId: !waitsForSystem ? 0x4ee1 : isApple ? 0x1281 : 0x685d,
    isQorDevice: true,
    isUsb3: !isApple,
    properties: {
      manufacturer: make,
      serialNumber,
      ...(!(waitsForSystem && isSamsung) && { model, friendlyName }),
    },
  }
}
