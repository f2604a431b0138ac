import { nothing, optional, request, serviceTable, text } from './service-table.ts'

export enum AppleRequest {
  GetTrustedState,
  Monitor,
  GetLockdownValue,
  Activate,
  WipeDevice,
  GetBatteryInfo,
  GetGenuinePartsInfo,
}

/** Capacities in milliampere hours. */
interface AppleBattery {
  cycleCount: number
  designCapacity: number
  maxCapacity: number
}

interface AppleParts {
  appleAuthCPAID?: string
  appleAuthCPRelay?: string
  appleH13CamIn?: string
}

const deviceHandle = text('deviceHandle')

/** An iPhone on a store's computer. */
export const apple = serviceTable('apple', AppleRequest, {
  /** Whether its owner trusts the computer. */
  getTrustedState: request(AppleRequest.GetTrustedState, deviceHandle).answers<boolean>(),
  monitor: request(AppleRequest.Monitor, deviceHandle).streams(nothing('paired')).stops(),
  /** A fact that the phone tells computers that it trusts, such as "ProductVersion". */
  getLockdownValue: request(
    AppleRequest.GetLockdownValue,
    deviceHandle,
    text('key'),
    optional(text('domain')),
  ).answers<string>(),
  activate: request(AppleRequest.Activate, deviceHandle).answers<unknown>(),
  wipeDevice: request(AppleRequest.WipeDevice, deviceHandle).answers<unknown>(),
  getBatteryInfo: request(AppleRequest.GetBatteryInfo, deviceHandle).answers<AppleBattery>(),
  /** By part, whether it is the maker's own. */
  getGenuinePartsInfo: request(AppleRequest.GetGenuinePartsInfo, deviceHandle).answers<AppleParts>(),
})
