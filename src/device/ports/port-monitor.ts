import { lastOutcomeOnly, type MemberDescriptor, VantrelEmitter } from '#native'
import type { RelayedEmitter } from '../apis/relay-api.ts'
import type { Device } from '../model/device.ts'

/** Tells what comes to the ports and leaves them, until it is stopped. */
export type DeviceMonitor = VantrelEmitter<unknown, PortEvents>

/** Tells of remote phones as well, and takes the code that another phone shows. */
export type PortMonitor = VantrelEmitter<unknown, PortEvents & RemoteEvents>

interface PortEvents {
  added: Device
  removed: Device
  changed: Device
  stop: void
  removeDevice: Device
}

interface RemoteEvents {
  /** A remote phone can be worked with; the emitter is that of its relay room. */
  remote: { device: Device; emitter: RelayedEmitter }
  /** The room that waits for a phone: its id is the code to show. */
  remoteDetails: RoomDetails
  isRemoteConnectReady: void
  remoteConnect: string
}

export interface RoomDetails {
  id: string
  cookie: string
}

const portMembers: MemberDescriptor[] = [
  ...lastOutcomeOnly,
  { name: 'added', role: 'event' },
  { name: 'removed', role: 'event' },
  { name: 'changed', role: 'event' },
  { name: 'stop', role: 'notify' },
  { name: 'removeDevice', role: 'notify' },
]

const remoteMembers: MemberDescriptor[] = [
  { name: 'remote', role: 'event' },
  { name: 'remoteDetails', role: 'event', stickyLast: true },
  { name: 'isRemoteConnectReady', role: 'event', stickyLast: true },
  { name: 'remoteConnect', role: 'notify' },
]

export function createDeviceMonitor(): DeviceMonitor {
  return new VantrelEmitter<unknown, PortEvents>(portMembers)
}

export function createPortMonitor(): PortMonitor {
  return new VantrelEmitter<unknown, PortEvents & RemoteEvents>([...portMembers, ...remoteMembers])
}
