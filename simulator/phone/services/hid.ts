/*
 * Reports key presses from the phone's state and throws notSupported for rerouting and capture.
 */
import { HidPhysicalKey, type serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const hid: Handlers<typeof serviceTables.hid> = {
  getAvailablePhysicalKeys: (_, { now }) => now.physicalKeys,
  listenToKeyPress: ({ physicalKeys, durationMs }, { fire, watch }) =>
    watch(
      'pressedKey',
      keyName => {
        // The state holds a key's name but the app lists numbers, so the enum translates. Without
        // a pressed key nothing is fired.
        if (keyName && physicalKeys.includes(HidPhysicalKey[keyName])) fire('keyPressed', { keyName })
      },
      durationMs,
    ),
  startRerouting() {
    throw new Error('notSupported')
  },
  capture() {
    throw new Error('notSupported')
  },
  resetFIDO2key: () => true,
}
