/*
 * Turns the phase that useDrain is in into at most one snackbar. The table of prompts is built
 * anew on each render, and the phase picks the entry, so nothing here remembers what was shown
 * before. The buttons call retry, skip or abort of useDrain, which then changes the phase or ends
 * the test. Opening, closing and button presses are also reported through event, if the prompt has
 * an id.
 */
import { SuggestionKind } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { type SnackbarAction, TestSnackbar } from '../../../widgets/index.ts'
import type { DrainParams } from './drain-params.ts'
import type { useDrain } from './use-drain.ts'

interface DrainPromptsProps extends Pick<TestProps<DrainParams>, 'params' | 'event'> {
  drain: ReturnType<typeof useDrain>
}

interface Prompt {
  /** What whoever asked for the test knows it by. */
  promptId?: string
  message?: string | undefined
  submessage?: string | undefined
  picture?: string | undefined
  buttons: SnackbarAction[]
}

/** What the customer has to see to before the load can begin, or go on. */
export function DrainPrompts({ params, event, drain }: DrainPromptsProps) {
  const { strings } = params
  const { phase, isReconnecting, charges } = drain
  // Without a promptId nothing is reported, as with the reminder to reconnect. The action is left
  // out of the data unless a button was pressed.
  const tell = (promptId: string | undefined, status: string, action?: string) => {
    const data = { testId: 'batteryDrainTest', reportingName: 'Battery Drain Test', status, promptId }
    if (promptId) event(SuggestionKind.Prompt, { ...data, ...(action && { action }) })
  }
  // Acts first and reports second, so the report follows whatever act has set off. A missing text
  // leaves the key out altogether.
  const button = (promptId: string, action: string, text: string | undefined, act: () => void, main = false) =>
    ({
      type: 'normal',
      id: action,
      ...(text && { text }),
      main,
      onClick() {
        act()
        tell(promptId, 'action', action)
      },
    }) satisfies SnackbarAction
  const retryOf = (id: string) => button(id, 'retry', strings.testTimeoutRetryButton, drain.retry, true)
  const skipOf = (id: string) => button(id, 'skip', strings.testTimeoutSkipButton, drain.skip)

  // Three phases share this id: unplugging, stillPlugged and interrupted. Their reports look the
  // same to whoever receives them.
  const charger = 'removeCharger'
  const stillPlugged = {
    promptId: charger,
    message: strings.testTimeoutMessage,
    submessage: strings.testTimeoutSubMessage,
    buttons: params.forceWaitForChargerDisconnection ? [] : [retryOf(charger), skipOf(charger)],
  }
  // A phase that is absent here, such as waiting or starting, or whose entry is false shows
  // nothing. Unplugging therefore loses its prompt as soon as charges turns false, even before the
  // countdown moves the phase on. While draining there is only a skip button, and just its press
  // is reported, under the id skip.
  const prompts: Partial<Record<typeof phase, Prompt | false>> = {
    unplugging: charges && {
      promptId: charger,
      message: strings.disconnectDeviceInstruction,
      submessage: strings.disconnectDeviceInstructionSubMessage,
      picture: params.disconnectChargerGif,
      buttons: params.forceWaitForChargerDisconnection ? [] : [skipOf(charger)],
    },
    stillPlugged,
    interrupted: { ...stillPlugged, picture: params.disconnectChargerGif },
    low: {
      promptId: 'chargeBattery',
      message: strings.belowMinimumBatteryLevelMessage,
      submessage: strings.belowMinimumBatteryLevelSubMessage,
      picture: params.lowBatteryGif,
      buttons: [
        ...(params.forceUserToChargerDevice ? [] : [retryOf('chargeBattery'), skipOf('chargeBattery')]),
        ...(params.allowTestAbortOnLowBattery
          ? [button('chargeBattery', 'close', strings.lowBatteryAbort, drain.abort)]
          : []),
      ],
    },
    saving: {
      promptId: 'powerModeOn',
      message: strings.turnOffPowerSavingModeMessage,
      submessage: strings.turnOffPowerSavingModeSubMessage,
      picture: params.turnOffPowerSavingModeGif,
      buttons: params.forceUserToTurnOffPowerSavingMode ? [] : [retryOf('powerModeOn'), skipOf('powerModeOn')],
    },
    draining: params.showSnackBarWhileDraining && { buttons: [skipOf('skip')] },
    judged: isReconnecting && { message: strings.reconnectDeviceInstruction, buttons: [] },
  }
  const prompt = prompts[phase]
  if (!prompt) return null
  const { promptId, message, submessage, picture, buttons } = prompt
  // The key gives each phase a snackbar of its own, so no state is carried over from the prompt
  // before. The picture goes in only with showGifsInSnackbar, since pictureOf puts it on the page
  // otherwise; an empty path becomes undefined.
  return (
    <TestSnackbar
      key={phase}
      open
      testParams={params as Parameters<typeof TestSnackbar>[0]['testParams']}
      message={message}
      submessage={submessage}
      snackbarGif={(params.showGifsInSnackbar && picture) || undefined}
      action={buttons}
      onOpen={() => tell(promptId, 'start')}
      onClose={() => tell(promptId, 'end')}
    />
  )
}
