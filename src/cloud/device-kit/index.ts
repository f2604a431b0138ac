import { registerKit } from '#device'
import { CloudDeviceKit } from './cloud-device-kit.ts'

// Every question about a device may come to it, so it is there from the start.
registerKit(CloudDeviceKit)
