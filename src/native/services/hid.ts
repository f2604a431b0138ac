import { flag, named, nothing, number, optional, record, request, serviceTable, text } from './service-table.ts'

export enum HidRequest {
  StartRerouting,
  Capture,
  GetAvailablePhysicalKeys,
  ListenToKeyPress,
  ResetFIDO2Key,
}

export enum HidRerouteType {
  Mouse = 1,
  Keyboard,
}

export enum HidPhysicalKey {
  Camera,
  Search,
  Back,
  Home,
  Power,
  VolumeUp,
  VolumeDown,
  RecentApps,
  Silent,
}

/** Input devices, and the phone's own keys. */
export const hid = serviceTable('hid', HidRequest, {
  startRerouting: request(HidRequest.StartRerouting, named<HidRerouteType>()('type'))
    .streams(record('keyPress'), nothing('ready'))
    .stops(),
  capture: request(HidRequest.Capture, text('deviceHandle')).streams(named<{ base64Str: string }>()('data')).stops(),
  getAvailablePhysicalKeys: request(HidRequest.GetAvailablePhysicalKeys).answers<
    (HidPhysicalKey | keyof typeof HidPhysicalKey)[]
  >(),
  /** For that many milliseconds; -1 until stopped. */
  listenToKeyPress: request(
    HidRequest.ListenToKeyPress,
    named<HidPhysicalKey[]>()('physicalKeys'),
    optional(number('durationMs'), -1),
    optional(flag('triggerPowerWhenAppOnBg')),
  )
    .streams(named<{ keyName: keyof typeof HidPhysicalKey }>()('keyPressed'))
    .stops(),
  resetFIDO2key: request(HidRequest.ResetFIDO2Key).answers<unknown>(),
})
