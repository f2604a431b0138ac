import { DeviceResponseCodes } from '#native'

/** What the customer has to finish on the phone's own screens counts as done. */
export function expectSuccess(errorCode: number | undefined): void {
  if (errorCode && errorCode !== DeviceResponseCodes.ContinueOnDevice) {
    throw new Error(`The phone answered: ${DeviceResponseCodes[errorCode] ?? errorCode}`)
  }
}
