import type { FlowToolkit } from '#engine'

/** What the home screen tells the app around it, by event name. */
export interface HostAppEvent {
  onLinkClick: { link: string }
  journeyStart: { id: string; journeyId?: string | undefined; variantId?: string | undefined }
  appLaunch: { count: number }
  userSatisfaction: object
  appVersion: { version: string }
  onBoardingStart: { isDisplayed: true }
  userAction: UserAction
  deviceInfo: { make: string; model: string }
  feedBackButton: { show: boolean }
  finishSplash: object
  connectivityTroubleshootingConnectedEnd: { connectivityStatus: unknown }
}

/** Something that the customer pressed. */
export interface UserAction {
  view: string
  id: string
  type: string
  info: object
}

export type HostAppEvents = ReturnType<typeof createHostAppEvents>

/** Tells the host app, with the data that each event has. */
export function createHostAppEvents(externalEvent: FlowToolkit['externalEvent']) {
  return <Name extends keyof HostAppEvent>(name: Name, data: HostAppEvent[Name]): void => externalEvent(name, data)
}
