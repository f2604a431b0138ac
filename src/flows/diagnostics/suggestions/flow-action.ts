import { runWithin } from '../../run-within.ts'
import type { SuggestionActionHandler } from './action-handlers.ts'
import { findFlowHandler, flowHandlerPassage } from './flow-handlers.ts'

/** Runs the flow that the action names over the page. */
export const runSuggestionFlowAction: SuggestionActionHandler = async (context, { flowId = '', input }, suggestion) => {
  const { session, onSuppressBack } = context
  const { device, document, toolkit } = session
  const { channel, decision, logger } = toolkit.input
  const flow = findFlowHandler(flowId)
  const flowInput = { ...input, device, logger, channel, decision, suggestion, strings: document.strings }
  return onSuppressBack(() => runWithin(toolkit, flow, flowInput, flowHandlerPassage))
}
