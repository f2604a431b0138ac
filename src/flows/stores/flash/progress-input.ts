import type { Sent } from '#contracts'
import type { InProgressView } from '#contracts/stores'
import type { Translate } from '#engine'
import { ActionState, ButtonId, createTemplateScope, MessageSeverity, WaitingState } from '#shared'
import type { FlashDocument } from './flash-document.ts'
import { translateActions } from './preconditions.ts'
import { FlashTextKey as Key } from './text-keys.ts'

type Input = Sent<InProgressView['input']>

/** What the page of a running installation shows. */
export function createFlashInProgressHelper(
  { flashInProgress, icons }: Pick<FlashDocument, 'flashInProgress' | 'icons'>,
  tx: Translate,
) {
  const notice = (title: string, description: string, severity = MessageSeverity.Info) => ({
    variant: 'outlined' as const,
    title: tx(title),
    description: tx(description),
    severity,
  })
  const queue = notice(Key.FlashInQueueAlertTitleCaption, Key.FlashInQueueAlertDescriptionCaption)
  const estimation = {
    ...notice(Key.FlashEstimationAlertTitleCaption, Key.FlashEstimationAlertDescriptionCaption),
    icon: icons.timeEstimation,
  }
  const waiting = notice(
    Key.WaitingDeviceAlertTitleCaption,
    Key.WaitingDeviceAlertDescriptionCaption,
    MessageSeverity.Warning,
  )
  const restarting = notice('The phone restarts', "It leaves its cable for a moment. Don't unplug it.")
  const actions = () =>
    translateActions(flashInProgress.actions, tx).map(action => ({
      ...action,
      doneOnClick: action.id === ButtonId.Continue,
    }))
  const strings = (timeLeft?: Input['strings']['timeLeft']) => ({ title: tx(Key.InProgressTitle), timeLeft })

  return {
    getInProgressInitialInput(state: string, since: number): Input {
      const input = { strings: strings(), actions: actions(), progress: 0 }
      if (state === WaitingState.Waiting) return { ...input, buffer: 0, alerts: [queue] }
      const { dummyProgressBar } = flashInProgress
      return {
        ...input,
        buffer: 10,
        alerts: [estimation],
        dummyProgressBar: dummyProgressBar && {
          useDummyProgressBar: true,
          ...dummyProgressBar,
          startTimestamp: since,
        },
      }
    },
    /** Before the maker's tool has begun. */
    getPreparation: (): Input => ({ strings: strings(), actions: actions() }),
    getRestart: (): Input => ({ strings: strings(), actions: actions(), alerts: [restarting] }),
    updateInProgressAfterFlash: (): Partial<Input> => ({
      strings: strings(),
      actions: actions().map(action => ({ ...action, state: ActionState.Disabled })),
      alerts: [estimation],
      progress: 100,
      dummyProgressBar: undefined,
    }),
    addWaitingDeviceAlert: (): Partial<Input> => ({ alerts: [estimation, waiting] }),
    removeWaitingDeviceAlert: (): Partial<Input> => ({ alerts: [estimation] }),
    /** How far it is, and how long it still takes if it goes on like that. */
    getProgress(progress: number, elapsedMs: number): Partial<Input> {
      const { timeLeft } = flashInProgress
      if (!timeLeft || progress < 5) return { progress }
      const minutes = Math.ceil((elapsedMs * (100 - progress)) / progress / 60_000)
      return { progress, strings: strings(tx(timeLeft, createTemplateScope({ minutes }))) }
    },
  }
}
