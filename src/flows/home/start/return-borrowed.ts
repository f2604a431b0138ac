import { apiRoot } from '#device'
import { returnSettings } from '#device/borrowing'
import { createDefaultSmsHandler } from '../../transfer/content/default-sms-handler.ts'
import { smsRole } from '../../transfer/sms-role.ts'

/** Gives the phone back what tests and journeys had of it when the app was closed in their midst. */
export async function returnBorrowed(): Promise<void> {
  returnSettings()
  // As the phone's app for text messages, this one would lose them.
  if (!(await smsRole().getEntry('isHeld'))) return
  const sms = await createDefaultSmsHandler(apiRoot.api.deviceManager.defaultDevice)
  // Otherwise the customer may yet allow what the phone has asked them, and the next start looks again.
  if (await sms.isDefaultSmsAppEnabled()) await sms.revertSmsOwnershipPermission()
}
