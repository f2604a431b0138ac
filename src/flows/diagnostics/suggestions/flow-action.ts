import { whenAborted } from '#shared'
import { type Passage, runWithin } from '../../run-within.ts'
import type { SuggestionActionHandler } from './action-handlers.ts'
import { flowHandlers } from './flow-handlers.ts'

const passage: Passage = {
  events: [
    'setAppTitle',
    'toggleAppBar',
    'toggleAppBarBackButton',
    'toggleDeviceInfoPanel',
    'status',
    'progressBarCurrentStepId',
    'toggleCloseButton',
    'continueOnDisconnect',
  ],
  notifications: ['back', 'showSearch', 'stopSearch', 'deviceArrival', 'deviceRemoval'],
}

/** Runs the flow that the action names over the page. Back belongs to it until it is gone. */
export const runSuggestionFlowAction: SuggestionActionHandler = async (context, { flowId = '', input }, suggestion) => {
  const { session, onSuppressBack } = context
  const { device, document, toolkit } = session
  const { channel, decision, logger } = toolkit.input
  const handler = Object.hasOwn(flowHandlers, flowId) ? flowHandlers[flowId] : undefined
  if (!handler) throw new Error(`Suggestions have no flow "${flowId}"`)
  await runWithin(
    toolkit,
    handler,
    { ...input, device, logger, channel, decision, suggestion, strings: document.strings },
    {
      ...passage,
      prepare({ signal }) {
        onSuppressBack?.(true)
        // Whoever else hears of the Back that ended it shall still know.
        whenAborted(signal, () => setTimeout(() => onSuppressBack?.(false)))
      },
    },
  )
}
