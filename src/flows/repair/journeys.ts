import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { RepairReturnInput } from './repair-return/repair-journey.ts'
import type { RepairReturnResult } from './repair-return/repair-return-flow.ts'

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

declare module '../flow-registry.ts' {
  interface NamedFlows {
    repairReturn: { input: PartInput & RepairReturnInput; result: RepairReturnResult }
  }
}
