import { apiRoot } from '#device'
import { returnSettings } from '#device/borrowing'
import { createDefaultSmsHandler } from '../../transfer/content/default-sms-handler.ts'
import { smsRole } from '../../transfer/sms-role.ts'

/** Gives the phone back what tests and journeys had of it when the app was closed in their midst. */
export async function returnBorrowed(): Promise<void> {
  returnSettings()
  // As the phone's app for text messages, this one would lose them.
  if (!(await smsRole().getEntry('isHeld'))) return
  const { defaultDevice } = apiRoot.api.deviceManager
  await (await createDefaultSmsHandler(defaultDevice)).revertSmsOwnershipPermission()
}
