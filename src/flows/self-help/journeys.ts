import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { FlowResult, JourneyFlow } from '../journey.ts'
import type { RedirectInput } from './redirect/redirect-flow.ts'

const chatbot = async () => (await import('./chatbot/chatbot-flow.ts')).chatbotFlow
const deviceAccessories = async () => (await import('./accessories/device-accessories-flow.ts')).deviceAccessoriesFlow
const exploreDeviceContent = async () => (await import('./explore/explore-flow.ts')).exploreDeviceContentFlow
const iframe = async () => (await import('./embedded-page/iframe-flow.ts')).iframeFlow
const issueDriven = async () => (await import('./issues/issue-driven-flow.ts')).issueDrivenFlow as never as JourneyFlow
const promotions = async () => (await import('./promotions/promotions-flow.ts')).promotionsFlow
const redirect = async () => (await import('./redirect/redirect-flow.ts')).redirectFlow

export const journeys: JourneyFamily = {
  home: { chatbot, exploreDeviceContent, redirect },
  hooks: { chatbot, deviceAccessories, exploreDeviceContent, iframe, issueDriven, promotions, redirect },
  firstViews: {
    chatbot: 'Chatbot',
    deviceAccessories: 'DeviceAccessories',
    exploreDeviceContent: 'Tutorials',
    iframe: 'IFrame',
    promotions: 'Promotion',
    redirect: 'Redirect',
  },
}

declare module '../flow-registry.ts' {
  interface NamedFlows {
    redirect: { input: PartInput & RedirectInput; result: FlowResult }
  }
}
