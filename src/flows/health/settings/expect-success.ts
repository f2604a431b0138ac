import { DeviceResponseCodes } from '#native'
import { RefusedByPhoneError } from '../../toolkit/index.ts'

/** What the customer has to finish on the phone's own screens counts as done. */
export function expectSuccess(errorCode: number | undefined): void {
  if (errorCode && errorCode !== DeviceResponseCodes.ContinueOnDevice) {
    throw new RefusedByPhoneError(`The phone answered: ${DeviceResponseCodes[errorCode] ?? errorCode}`)
  }
}
