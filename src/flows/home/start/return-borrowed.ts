import { apiRoot } from '#device'
import { returnSettings } from '#device/borrowing'
import { returnLeftSmsRole } from '../../transfer/default-sms-handler.ts'

/** Gives the phone back what tests and journeys had of it when the app was closed in their midst. */
export async function returnBorrowed(): Promise<void> {
  returnSettings()
  await returnLeftSmsRole(apiRoot.api.deviceManager.defaultDevice, 'move', 'store')
}
