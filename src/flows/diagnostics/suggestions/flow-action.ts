import { whenAborted } from '#shared'
import { runWithin } from '../../run-within.ts'
import type { SuggestionActionHandler } from './action-handlers.ts'
import { findFlowHandler, flowHandlerPassage } from './flow-handlers.ts'

/** Runs the flow that the action names over the page. Back belongs to it until it is gone. */
export const runSuggestionFlowAction: SuggestionActionHandler = async (context, { flowId = '', input }, suggestion) => {
  const { session, onSuppressBack } = context
  const { device, document, toolkit } = session
  const { channel, decision, logger } = toolkit.input
  return runWithin(
    toolkit,
    findFlowHandler(flowId),
    { ...input, device, logger, channel, decision, suggestion, strings: document.strings },
    {
      ...flowHandlerPassage,
      prepare({ signal }) {
        onSuppressBack?.(true)
        // Whoever else hears of the Back that ended it shall still know.
        whenAborted(signal, () => setTimeout(() => onSuppressBack?.(false)))
      },
    },
  )
}
