/*
 * Answers the computer's adb calls for the phone that the handle's cable leads to. Calls look the
 * cable up anew, so they fail once the phone is unplugged. Reading the authorization works without
 * trust, while shell, getDeviceIMEI and wipe go through allowed first. Shell output comes from a
 * table that reads the phone's current state, so a changed switch shows in the next command.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../../phone/handlers.ts'
import { type PhoneState, usedStorage } from '../../phone/phone-state.ts'
import { cableOf, whenPhone } from '../cables.ts'
import { eraseItself, restart } from '../system.ts'

/** What the phone prints for commands that begin so. */
const commands: Record<string, (phone: PhoneState) => unknown> = {
  'getprop ro.product.manufacturer': phone => phone.make,
  'getprop ro.product.brand': phone => phone.make,
  'getprop ro.product.model': phone => phone.model,
  'getprop ro.build.version.release': phone => phone.softwareVersion.split('/')[0],
  'getprop ro.build.version.sdk': phone => phone.softwareVersion.split('/')[1],
  'getprop ro.build.display.id': phone => `${phone.model}.${phone.softwareVersion.split('/')[0]}.0`,
  'getprop gsm.version.baseband': phone => phone.build,
  'getprop ro.csc.sales_code': phone => phone.salesCode,
  'getprop ril.serialnumber': phone => phone.serialNumber,
  'getprop ro.boot.serialno': phone => phone.serialNumber,
  'getprop gsm.sim.state': phone => (phone.simInserted ? 'LOADED' : 'ABSENT'),
  'service call iphonesubinfo': phone => `Result: Parcel( '${phone.hidesImei ? '' : phone.imei}')`,
  "dumpsys battery | grep 'level:'": phone => `  level: ${phone.batteryLevel}`,
  'dumpsys mount': phone => `Internal storage total size: ${phone.storageTotal}`,
  "dumpsys devicestoragemonitor | grep 'mRomTotalBytes": phone => `mRomTotalBytes : ${phone.storageTotal}`,
  "dumpsys devicestoragemonitor | grep 'mUsableBytes": phone =>
    `mUsableBytes : ${phone.storageTotal - usedStorage(phone)}`,
  'dumpsys account': phone => (phone.resetLock ? 'Account {name=ann, type=com.google}' : ''),
  'su ': phone => (phone.rooted ? '' : 'su: not found'),
}

/**
 * Throwing makes a call that the simulation lacks fail visibly, where an empty answer could pass
 * for success.
 */
function refuse(): never {
  throw new Error('This phone does not do that over its cable')
}

/** Works on a phone whose owner has allowed this computer. */
function allowed(deviceHandle: string): PhoneState {
  const { current } = cableOf(deviceHandle).state
  if (!current.trustsComputer) throw new Error('The phone has not allowed this computer')
  return current
}

export const adb: Handlers<typeof serviceTables.adb> = {
  async monitor({ deviceHandle }, { fire, stopped }) {
    const cable = cableOf(deviceHandle)
    // A phone that already trusts the computer skips this event, but still gets 'authorized',
    // because whenPhone looks at the current state at once.
    if (!cable.state.current.trustsComputer) fire('pendingAuthorization')
    // Not awaited, so the monitor goes on to wait for its stop. The empty handler takes the
    // rejection that comes when the phone is unplugged before its owner agrees; without it that
    // would be an unhandled rejection.
    whenPhone(cable, ({ trustsComputer }) => trustsComputer).then(
      () => fire('authorized'),
      () => {},
    )
    await stopped()
  },
  getAuthorizationState: ({ deviceHandle }) => Boolean(cableOf(deviceHandle).state.current.trustsComputer),
  getState: ({ deviceHandle }) => (cableOf(deviceHandle).state.current.trustsComputer ? 'device' : 'unauthorized'),
  shell({ deviceHandle, command }) {
    const phone = allowed(deviceHandle)
    // The command answers without waiting for the restart. While an Android has waitsForSystem
    // set, its port offers no adb handle.
    if (command === 'reboot download') void restart(cableOf(deviceHandle).state, { waitsForSystem: true })
    // The first entry that the command begins with wins, so arguments may follow: 'su -c id' finds
    // 'su ' and prints 'su: not found' unless the phone is rooted. A new entry that begins like an
    // existing one has to stand before it if it is longer.
    const [, print] = Object.entries(commands).find(([start]) => command.startsWith(start)) ?? []
    // Unknown commands print nothing, and so do values that the phone lacks, such as build on a
    // phone without one.
    return String(print?.(phone) ?? '')
  },
  shellStream: (_, { stopped }) => stopped(),
  getDeviceIMEI: ({ deviceHandle }) => allowed(deviceHandle).imei,
  wipe({ deviceHandle }) {
    // Called for its error alone: a phone that has not allowed the computer is not erased.
    allowed(deviceHandle)
    return eraseItself(cableOf(deviceHandle))
  },
  install: refuse,
  uninstall: refuse,
  stat: refuse,
  writeContacts: refuse,
  push: refuse,
  getADBServerConnectionParams: refuse,
  // Succeeds with nothing to do, unlike the refused calls around it.
  closePIMSession() {},
  checkWallpaperChanged: () => false,
  rerouteHID: (_, { stopped }) => stopped(),
  loadAndBindDeviceFramework: refuse,
  removeDeviceFramework: refuse,
  forwardTCPPort: refuse,
}
