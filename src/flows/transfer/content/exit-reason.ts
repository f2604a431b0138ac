import { JourneyExitCode, SessionStatus } from '#shared'
import type { TransferProgressModel } from './transfer-progress-model.ts'

/** What brought the transfer to its end. */
export type TransferEnding = 'finished' | 'cancelled' | 'lost'

/** How the transfer went, in records and in the device's history. */
export function judgeTransfer(ending: TransferEnding, model: TransferProgressModel, cancelReason: JourneyExitCode) {
  if (ending === 'cancelled') return { reason: cancelReason, state: SessionStatus.Cancel }
  const isPartial = model.leavesSomething()
  const state = isPartial ? SessionStatus.Incomplete : SessionStatus.Success
  return {
    reason: reasonOf(ending, isPartial, model.hasFailedItems()),
    state: ending === 'lost' ? SessionStatus.Fail : state,
  }
}

function reasonOf(ending: TransferEnding, isPartial: boolean, hasFailed: boolean): JourneyExitCode {
  if (isPartial) return JourneyExitCode.PartiallyTransferred
  if (ending === 'lost') return JourneyExitCode.ConnectionTimeOut
  return hasFailed ? JourneyExitCode.Error : JourneyExitCode.Done
}
