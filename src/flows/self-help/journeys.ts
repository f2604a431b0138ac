import type { JourneyFamily } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

const chatbot = async () => (await import('./chatbot/chatbot-flow.ts')).chatbotFlow
const exploreDeviceContent = async () => (await import('./explore/explore-flow.ts')).exploreDeviceContentFlow
const issueDriven = async () => (await import('./issues/issue-driven-flow.ts')).issueDrivenFlow as never as JourneyFlow
const redirect = async () => (await import('./redirect/redirect-flow.ts')).redirectFlow

export const journeys: JourneyFamily = {
  home: { chatbot, exploreDeviceContent, redirect },
  hooks: { chatbot, exploreDeviceContent, issueDriven, redirect },
}
