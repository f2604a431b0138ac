import type { ApiFacade } from '#device'
import { callService } from '../call-service.ts'
import { RemoteDiagnosticsSdk } from './remote-diagnostics-sdk.ts'
import { RemoteDiagnosticsIdentifierType } from './remote-diagnostics-types.ts'

const { getCategories, StartCategory, getRealTimeDiagnosticsStatus, GetDiagnosticsHistory } = RemoteDiagnosticsSdk

const ofDevice = (imei: string) => ({
  deviceIdentifier: { type: RemoteDiagnosticsIdentifierType.Imei, value: imei },
})

export function remoteDiagnosticsGetCategories(api: ApiFacade, imei: string) {
  return callService(api, getCategories, { input: ofDevice(imei) })
}

/** Starts a category, which then runs at the provider; its real-time status tells how far it has come. */
export function remoteDiagnosticsStartCategory(api: ApiFacade, imei: string, providerCategoryId: string) {
  return callService(api, StartCategory, { input: { ...ofDevice(imei), providerCategoryId } })
}

export function remoteDiagnosticsGetRealTimeDiagnosticsStatus(api: ApiFacade, imei: string) {
  return callService(api, getRealTimeDiagnosticsStatus, { input: ofDevice(imei) })
}

export function remoteDiagnosticsGetDiagnosticsHistory(
  api: ApiFacade,
  imei: string,
  numberOfSessionsToReturn?: number,
  earliestTime?: string,
  latestTime?: string,
) {
  const input = { ...ofDevice(imei), numberOfSessionsToReturn, earliestTime, latestTime }
  return callService(api, GetDiagnosticsHistory, { input })
}
