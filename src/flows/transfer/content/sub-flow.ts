import type { Device } from '#device'
import type { FlowProcedure, FlowToolkit } from '#engine'
import { FlowExitCode, PromptAnswer, TransferRole, within } from '#shared'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import { createFlowLogger, showPrompt } from '../../toolkit/index.ts'
import { isConnectionTimeOut } from './connection-ping-counter.ts'
import type { TransferStore } from './transfer-document.ts'

const log = createFlowLogger('transfer')

/** A stage of the transfer. Its exit code says whether the phones have to find each other again. */
export type TransferStage<Input, Data = undefined> = FlowProcedure<
  Input,
  { exitCode: FlowExitCode; data?: Data; reason?: string },
  ShellEvents,
  JourneyNotifications
>

/** How long a phone that leaves waits until the other one has heard of it, in milliseconds. */
const farewellTime = 2000

/** Has the other phone hear that this one leaves, before the line closes. */
export async function sayGoodbye(role: TransferRole, { api: { transfer } }: Device): Promise<void> {
  const farewell =
    role === TransferRole.Target
      ? transfer.emitTargetFlowEvent('targetAborted', {})
      : transfer.emitSourceFlowEvent('sourceAborted', {})
  await within(farewellTime, farewell).catch(log.logError)
}

/** What follows when a wait on the other phone has failed. */
export function exitCodeFor(error: unknown): FlowExitCode {
  return isConnectionTimeOut(error) ? FlowExitCode.ConnectionTimeOut : FlowExitCode.Restart
}

/**
 * Whether the customer means it. Where no question is configured, they need not say so twice. What makes the question
 * pointless takes it away.
 */
export async function confirms(
  store: TransferStore,
  question: string,
  toolkit: Pick<FlowToolkit, 'view' | 'views' | 'tx'>,
  pending?: Promise<unknown>,
): Promise<boolean> {
  if (!store.prompts[question]) return true
  return (await showPrompt(store, question, toolkit, pending && { pending })) === PromptAnswer.Yes
}
