import { apiRoot } from '#device'
import { ActionType, generateGuid, LogSeverity } from '#shared'
import { openAddress } from '../toolkit/index.ts'
import { createInstructionsInput, createShowQrInput } from './guide-inputs.ts'
import { launchFlow, launchLegacyProcess } from './launch-flow.ts'
import { runSettingsAction } from './settings-action.ts'
import { log, phoneOf, slotAboveScreens, type TileActionHandler } from './tile-action.ts'

/** Types that only some screens answer, each in its own way. */
const leaveToScreen: TileActionHandler = () => log.debug('Selected action type is not implemented!')

/** What a press on an action does, by the action's type. */
export const tileActionHandlers: Readonly<Record<Exclude<ActionType, ActionType.Update>, TileActionHandler>> = {
  [ActionType.Url]: (_, { url = '' }) => apiRoot.api.host.openBrowser({ url }).promise(),
  [ActionType.CompanionUrl]: (device, { url = '' }) => openAddress(phoneOf(device), url),
  [ActionType.Dialer]: (device, { dialerNumber = '' }) =>
    openAddress(phoneOf(device), dialerNumber.startsWith('tel:') ? dialerNumber : `tel:${dialerNumber}`),
  [ActionType.Settings]: runSettingsAction,
  [ActionType.Flow]: launchFlow,
  [ActionType.LegacyFlow]: launchLegacyProcess,

  async [ActionType.ShowQR](_, { ask, qrData, logger, tx, views }) {
    log.debug('launching ShowQR')
    if (!qrData) return
    await ask(1, views.ShowQR, createShowQrInput(qrData, generateGuid(), tx, logger?.getContext('StoreId')))
  },
  async [ActionType.Instructions](_, { ask, instructionsData = {}, tx, views }) {
    log.debug('launching Instructions')
    await ask(slotAboveScreens, views.Instructions, createInstructionsInput(instructionsData, tx))
  },

  [ActionType.Dismiss]: () => log.debug('dismiss action'),
  [ActionType.Log]: (_, { logData, logger }) => void logger?.log(LogSeverity.info, 'log_action', { ...logData }),
  [ActionType.EventTrigger]: (_, { eventName = '', event }) => event?.('actionTrigger', { name: eventName }),
  [ActionType.Category]: leaveToScreen,
  [ActionType.Execute]: leaveToScreen,
  [ActionType.VantrelCloud]: leaveToScreen,
  [ActionType.Retest]: leaveToScreen,
}
