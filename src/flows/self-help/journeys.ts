import type { JourneyFamily } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

const exploreDeviceContent = async () => (await import('./explore/explore-flow.ts')).exploreDeviceContentFlow
const issueDriven = async () => (await import('./issues/issue-driven-flow.ts')).issueDrivenFlow as never as JourneyFlow

export const journeys: JourneyFamily = {
  home: { exploreDeviceContent },
  hooks: { exploreDeviceContent, issueDriven },
}
