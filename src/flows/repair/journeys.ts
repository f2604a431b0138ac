import type { JourneyFamily } from '../flow-registry.ts'

const repairReturn = async () => (await import('./repair-return/repair-return-flow.ts')).repairReturnFlow
const submitDevice = async () => (await import('./submit-device/submit-device-flow.ts')).submitDeviceFlow
const repairParts = async () => (await import('./repair-parts/repair-parts-flow.ts')).repairPartsFlow
const repairStatus = async () => (await import('./repair-status/repair-status-flow.ts')).repairStatusFlow

const all = { repairReturn, submitDevice, repairParts, repairStatus }
export const journeys: JourneyFamily = {
  home: all,
  hooks: all,
  firstViews: { repairStatus: 'LookupDevice', repairParts: 'RepairParts', submitDevice: 'ManualEntry' },
  parts: { repairReturn: ['eligibility', 'troubleshoot'], submitDevice: ['eligibility'] },
}
