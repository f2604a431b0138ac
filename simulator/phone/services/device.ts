/*
 * Answers requests that name information, settings and controls by number. The enum turns the
 * number into a name, and the name picks the entry that reads, writes or runs it. Whatever has no
 * entry, or is refused by the phone, gets NotSupported as its own answer, so the other keys of the
 * same list are still served.
 */
import {
  DeviceRequestControlCodes,
  DeviceRequestInfoCodes,
  DeviceRequestSettingsCodes,
  DeviceResponseCodes,
  type DeviceValue,
  type serviceTables,
} from '#native/services'
import { isRecord } from '#shared'
import { deviceControl } from '../device-control.ts'
import { deviceInformation } from '../device-information.ts'
import { deviceSettings } from '../device-settings.ts'
import type { Handlers } from '../handlers.ts'
import { refusesToChange, refusesToDo, refusesToTell } from '../iphone-refusals.ts'
import type { PhoneState } from '../phone-state.ts'

/** Records travel as JSON text. */
const asSent = (value: unknown) => (isRecord(value) ? JSON.stringify(value) : value)

/**
 * A numeric enum also maps numbers back to names. An unknown number gives undefined, and no
 * setting is found under that.
 */
function setting(key: number) {
  return deviceSettings[DeviceRequestSettingsCodes[key] as keyof typeof deviceSettings]
}

function readInformation(key: number, state: PhoneState): DeviceValue {
  const name = DeviceRequestInfoCodes[key]
  // read is false after a refusal and undefined without an entry, and both lead to NotSupported.
  const read = !refusesToTell(state, name) && deviceInformation[name as keyof typeof deviceInformation]
  return read ? { key, value: asSent(read(state)) } : { key, errorCode: DeviceResponseCodes.NotSupported }
}

/**
 * Refusals are not asked about here: a setting that the phone refuses to change can still be read.
 */
function readSetting(key: number, state: PhoneState): DeviceValue {
  const found = setting(key)
  return found ? { key, value: asSent(found.read(state)) } : { key, errorCode: DeviceResponseCodes.NotSupported }
}

export const device: Handlers<typeof serviceTables.device> = {
  getHandle: () => ({ result: '' }),
  // The back key of this phone only ever goes back in the app's page.
  handleBackButtonBehavior() {},
  getInfo: ({ values }, { now }) => ({ values: values.map(({ key }) => readInformation(key, now)) }),
  getSettings: ({ values }, { now }) => ({ values: values.map(({ key }) => readSetting(key, now)) }),
  setSettings: ({ values }, call) => ({
    values: values.map(({ key, value }) => {
      // Needs both the phone's consent and an entry with a write function, so a setting without
      // one is read-only.
      const write = !refusesToChange(call.now, DeviceRequestSettingsCodes[key]) && setting(key)?.write
      if (!write) return { key, errorCode: DeviceResponseCodes.NotSupported }
      // Values are applied in the order given, and each write is handed call.now afresh.
      call.change(write(value, call.now))
      // Reads the setting back, so the answer carries what the phone now holds and not merely what
      // was sent.
      return { ...readSetting(key, call.now), errorCode: DeviceResponseCodes.Success }
    }),
  }),
  async execute({ code, params }, call) {
    const name = DeviceRequestControlCodes[code] as keyof typeof deviceControl
    const run = !refusesToDo(call.now, name) && deviceControl[name]
    if (!run) return { result: { type: name, value: '', errorCode: DeviceResponseCodes.NotSupported } }
    // The list of params becomes a record by key, and of two equal keys the last one counts.
    const result = await run(Object.fromEntries(params.map(({ key, value }) => [key, value])), call)
    // What the control returns is spread last and may replace the empty value or the other
    // defaults.
    return { result: { type: name, value: '', errorCode: DeviceResponseCodes.Success, ...result } }
  },
}
