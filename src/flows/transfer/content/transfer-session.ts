/*
 * Shapes a transfer for the device history and names a phone for display. The session starts in
 * progress with an empty list of transfers, to be filled as the transfer goes on.
 */
import type { MobileDeviceAttributes, TimelineSession } from '#contracts/history'
import type { Translate } from '#engine'
import { SessionStatus } from '#shared'
import type { GatheredDeviceDetails } from '../../toolkit/index.ts'
import { DataSelectionTextKey as TextKey } from './transfer-texts.ts'

type DeviceInfo = GatheredDeviceDetails['deviceInfo']

/** The transfer as the device's history lists it. */
export function createTransferSession(id: string, own: DeviceInfo, other?: DeviceInfo): TimelineSession {
  // While the other phone is unknown, its entry has a type but no attributes key.
  return {
    __typename: 'SessionTransfer',
    sessionInfo: { id, state: SessionStatus.InProgress, firstTime: '', lastTime: '' },
    deviceInfo: { type: 'MobileDevice', attributes: own as MobileDeviceAttributes },
    secondaryDeviceInfo: { type: 'MobileDevice', ...(other && { attributes: other as MobileDeviceAttributes }) },
    transferInfo: { dataTransfers: [] },
  }
}

/** What the customer calls the phone, or else its maker and model. */
export function friendlyNameOf({ friendlyName, make, model }: DeviceInfo, tx: Translate): string {
  // An empty friendly name also falls through to the caption made of make and model.
  return friendlyName || String(tx(TextKey.TransferFriendlyName, { make, model }))
}
