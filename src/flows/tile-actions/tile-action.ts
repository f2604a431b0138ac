import { apiRoot, type ContextLogger, type Device } from '#device'
import type { FlowToolkit } from '#engine'
import type { EligibilityDecision } from '../eligibility/eligibility-decision.ts'
import type { FlowResultsProvider, JourneyToolkit } from '../journey.ts'
import { createFlowLogger } from '../toolkit/index.ts'
import type { ActionTypeData } from './action-document.ts'

export const log = createFlowLogger('redirect:actionsHandlers')

/** Above every slot that the screens with the cards use, so that what an action opens takes the place of none of theirs. */
export const slotAboveScreens = 10

/** What an action works with: the toolkit of the flow that shows it, and what that flow knows. */
export interface ActionContext
  extends Pick<FlowToolkit, 'action' | 'ask' | 'flow' | 'tx' | 'views'>,
    Partial<Pick<JourneyToolkit, 'event' | 'on'>> {
  logger?: ContextLogger | undefined
  decision?: EligibilityDecision | undefined
  provider?: FlowResultsProvider | undefined
  imei?: string | undefined
  /** What that flow was given. */
  input?: unknown
  channel?: string | undefined
}

/** An action as its handler gets it: its configuration and its surroundings. */
export type TileAction = ActionTypeData & ActionContext

export type TileActionHandler = (device: Device | undefined, action: TileAction) => unknown

/** The phone that an action is for: the one that the app runs on, where the screen has no other. */
export function phoneOf(device: Device | undefined): Device {
  return device ?? apiRoot.api.deviceManager.defaultDevice
}
