import type { JourneyFamily } from '../flow-registry.ts'

const repairReturn = async () => (await import('./repair-return/repair-return-flow.ts')).repairReturnFlow
const submitDevice = async () => (await import('./submit-device/submit-device-flow.ts')).submitDeviceFlow

export const journeys: JourneyFamily = { home: { repairReturn, submitDevice }, hooks: { repairReturn, submitDevice } }
