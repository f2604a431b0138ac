import type { Device } from './device.ts'

/** Every device that is on a port of this computer now, by its handle. */
export const deviceHandleRegistry = new Map<string, Device>()
