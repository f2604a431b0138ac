import { returnSettings } from '#device/borrowing'
import { createDefaultSmsHandler } from '../../transfer/content/default-sms-handler.ts'
import { smsRole } from '../../transfer/sms-role.ts'
import type { Home } from '../shell/home.ts'

/** Gives the phone back what tests and journeys had of it when the app was closed in their midst. */
export async function returnBorrowed({ device }: Home): Promise<void> {
  returnSettings()
  // As the phone's app for text messages, this one would lose them.
  if (await smsRole().getEntry('isHeld')) await (await createDefaultSmsHandler(device)).revertSmsOwnershipPermission()
}
