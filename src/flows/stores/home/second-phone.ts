import type { Device } from '#device'
import { type DeviceCard, readDeviceCard } from './device-card.ts'
import type { StoreTab } from './store-tab.ts'

/** The customer's new phone, in a tab for journeys between two. */
export interface SecondPhone {
  /** The label of its port. */
  readonly port: string
  readonly role: string
  device?: Device | undefined
  card?: DeviceCard | undefined
}

/** Shows a phone that is on the second one's port. False for any other. */
export function receiveSecond({ second, home }: StoreTab, device: Device): boolean {
  if (device.portLabel !== second?.port) return false
  if (device === second.device) return true
  Object.assign(second, { device, card: undefined })
  home.show()
  void readDeviceCard(device, home.toolkit.tx).then(card => {
    if (second.device !== device) return
    second.card = card
    home.show()
  })
  return true
}

export function loseSecond({ second, home }: StoreTab, device: Device): boolean {
  if (second?.device !== device) return false
  Object.assign(second, { device: undefined, card: undefined })
  home.show()
  return true
}
