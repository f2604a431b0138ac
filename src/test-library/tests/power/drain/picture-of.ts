import type { DrainParams } from './drain-params.ts'
import type { useDrain } from './use-drain.ts'

/** Shows on the page what the customer has to do, unless the messages do. */
export function pictureOf(params: DrainParams, { phase, charges }: ReturnType<typeof useDrain>): string | undefined {
  if (params.showGifsInSnackbar) return undefined
  if (phase === 'low') return params.lowBatteryGif
  if (phase === 'saving') return params.turnOffPowerSavingModeGif
  return charges && phase !== 'judged' ? params.disconnectChargerGif || './images/DisconnectionGIF.gif' : undefined
}
