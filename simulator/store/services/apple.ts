/*
 * Answers a computer's questions about an Apple phone on a cable: trust, device values, battery,
 * parts and erasing. Handlers that need the phone find its cable by the device handle and read the
 * state at that moment, so a change on the phone shows in the next answer. Only erasing changes
 * the phone.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../../phone/handlers.ts'
import type { PhoneState } from '../../phone/phone-state.ts'
import { cableOf, whenPhone } from '../cables.ts'
import { eraseItself } from '../system.ts'

const lockdownValues: Record<string, (phone: PhoneState) => string> = {
  ProductName: phone => phone.model,
  ProductVersion: phone => phone.softwareVersion,
  SerialNumber: phone => phone.serialNumber,
  InternationalMobileEquipmentIdentity: phone => phone.imei,
  ActivationState: () => 'Activated',
  UniqueChipID: phone => phone.imei,
  BatteryCurrentCapacity: phone => String(phone.batteryLevel),
  IsAssociated: phone => String(phone.findMyPhone ?? false),
}

export const apple: Handlers<typeof serviceTables.apple> = {
  getTrustedState: ({ deviceHandle }) => Boolean(cableOf(deviceHandle).state.current.trustsComputer),
  async monitor({ deviceHandle }, { fire, stopped }) {
    const paired = whenPhone(cableOf(deviceHandle), ({ trustsComputer }) => trustsComputer)
    // A wait that fails fires nothing, and the empty second handler keeps its rejection from going
    // unhandled.
    paired.then(
      () => fire('paired'),
      () => {},
    )
    await stopped()
  },
  getLockdownValue({ deviceHandle, key }) {
    const phone = cableOf(deviceHandle).state.current
    const read = lockdownValues[key]
    // Its name and version are on the outside, so to speak.
    const isKnown = read && !(phone.waitsForSystem && key === 'ProductVersion')
    // Before trust, "ProductName" is answered but "SerialNumber" throws. A phone that waits for a
    // system refuses "ProductVersion" even when trusted.
    if (!isKnown || !(phone.trustsComputer || /^Product/.test(key))) throw new Error(`The phone does not tell "${key}"`)
    return read(phone)
  },
  activate: ({ deviceHandle }) => void cableOf(deviceHandle),
  getBatteryInfo: ({ deviceHandle }) => {
    const isGood = cableOf(deviceHandle).state.current.batteryHealth === 'good'
    // Good health gives 2984 of 3279, about 91 %; otherwise 2361, about 72 %.
    return { cycleCount: isGood ? 212 : 1043, designCapacity: 3279, maxCapacity: isGood ? 2984 : 2361 }
  },
  getGenuinePartsInfo: () => ({ appleAuthCPAID: 'Pass', appleAuthCPRelay: 'Pass', appleH13CamIn: 'Pass' }),
  wipeDevice: ({ deviceHandle }) => eraseItself(cableOf(deviceHandle)),
}
