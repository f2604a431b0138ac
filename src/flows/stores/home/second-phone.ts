import type { Device } from '#device'
import { readDeviceCard } from './device-card.ts'
import { returnSmsRole } from './return-sms-role.ts'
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
export function placeSecond(tab: StoreTab, device: Device | undefined): void {
  const { second, home } = tab
  if (second) second.device = device
  home.show()
  if (!device) return
  void readDeviceCard(device, home.toolkit.tx).then(() => {
    home.show()
    void returnSmsRole(tab, device)
  })
}
