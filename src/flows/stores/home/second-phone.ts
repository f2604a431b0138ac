import type { Device } from '#device'
import { readDeviceCard } from './device-card.ts'
import type { StoreTab } from './store-tab.ts'

/** Where a phone stands in a tab. */
export interface PhonePlace {
  device?: Device | undefined
}

/** The customer's new phone, in a tab for journeys between two. */
export interface SecondPhone extends PhonePlace {
  /** The label of its port. */
  readonly port: string
  readonly role: string
}

/** Shows the phone that is on the second one's port by now, or that there is none. */
export function placeSecond({ second, home }: StoreTab, device: Device | undefined): void {
  if (second) second.device = device
  home.show()
  if (device) void readDeviceCard(device, home.toolkit.tx).then(() => home.show())
}
