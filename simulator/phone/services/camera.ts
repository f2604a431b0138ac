/*
 * Offers two fixed cameras and keeps the lit flashes as a list in the phone's state. Taking a
 * still image throws notSupported.
 */
import { CameraPosition, type serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const camera: Handlers<typeof serviceTables.camera> = {
  getCameraList: () => [
    { id: 'front', position: CameraPosition.Front },
    { id: 'rear', position: CameraPosition.Rear },
  ],
  captureStillImageNoPreview() {
    throw new Error('notSupported')
  },
  getAvailableFlashDevices: (_, { now }) => now.flashes,
  triggerFlashDevice({ enable, position }, { now, change }) {
    if (!now.flashes.includes(position)) throw new Error('notSupported')
    // Taking the position out first keeps a flash that is lit twice from being listed twice.
    const others = now.litFlashes.filter(lit => lit !== position)
    change({ litFlashes: enable ? [...others, position] : others })
  },
}
