import type { Sent } from '#contracts'
import type { PreconditionsView, StepAction, StepResult } from '#contracts/stores'
import type { Translate } from '#engine'
import { ActionState, ButtonId, createTemplateScope, DeviceMode, inOrder, MessageSeverity } from '#shared'
import type { DeviceStoreRecord } from '../../toolkit/index.ts'
import type { ActionConfig, FlashDocument, FlashPrecondition } from './flash-document.ts'
import { FlashTextKey } from './text-keys.ts'

/** By precondition and handler, what the handler said last. */
export type PreconditionRecord = Record<string, Record<string, unknown>>

/** How far the download of a system is. */
export interface DownloadProgress {
  percent: number
  /** Until it is here; nothing as long as that can't be told. */
  minutes: number | ''
}

/** Draws configured buttons. */
export function translateActions(actions: ActionConfig[], tx: Translate): Sent<StepAction>[] {
  return actions.map(({ id, caption = '', state, variant }) => ({ id, caption: tx(caption), state, variant }))
}

/** One that can't be read is for every phone, and holds of none. */
function asReadable(condition: FlashPrecondition): FlashPrecondition {
  const { id, misread } = condition
  if (!misread) return condition
  console.error(`The precondition "${id}" can't be read, and counts as not passed: ${misread}`)
  const forEveryPhone = {
    supportedDeviceModes: Object.values(DeviceMode),
    supportedMake: undefined,
    supportedModel: undefined,
  }
  return { ...condition, ...forEveryPhone, handler: [{ id: 'misread', type: 'misread' }] }
}

const hasPassed = (handlers: Record<string, unknown>) => Object.values(handlers).every(result => result !== false)

/** What must hold for one phone, and how that is told. */
export function createFlashPreconditionsHelper(
  { preconditions }: Pick<FlashDocument, 'preconditions'>,
  isBricked: boolean,
  tx: Translate,
  make = '',
  model = '',
) {
  const mode = isBricked ? DeviceMode.Recovery : DeviceMode.Normal
  const isFor = (supported: string[] | undefined, name: string) =>
    !supported || !name || supported.some(each => each.toLowerCase() === name.toLowerCase())
  const conditions = inOrder(preconditions.conditions.map(asReadable))
    .filter(({ supportedDeviceModes }) => supportedDeviceModes.includes(mode))
    .filter(({ supportedMake, supportedModel }) => isFor(supportedMake, make) && isFor(supportedModel, model))

  const line = (
    condition: FlashPrecondition,
    results: Record<string, unknown> | undefined,
    download?: DownloadProgress,
  ) => {
    const { id, passTitle = '', failTitle = '', passIcon, failIcon, passSeverity, noActionRequired } = condition
    if (results && hasPassed(results)) {
      const severity = passSeverity ?? MessageSeverity.Success
      return { id, title: tx(passTitle), icon: passIcon, severity, noActionRequired: false }
    }
    const isDownloading = download && condition.downloadTitle
    return {
      id,
      title: isDownloading ? tx(condition.downloadTitle ?? '', createTemplateScope(download)) : tx(failTitle),
      icon: failIcon,
      severity: !results ? MessageSeverity.Error : isDownloading ? MessageSeverity.Info : MessageSeverity.Warning,
      noActionRequired,
    }
  }

  return {
    conditions,
    getInitialPreconditionStatus: (): PreconditionRecord =>
      Object.fromEntries(
        conditions.map(({ id, handler }) => [id, Object.fromEntries(handler.map(({ id }) => [id, false]))]),
      ),
    getUpdatedAdditionalResults: (record: PreconditionRecord, download?: DownloadProgress): Sent<StepResult>[] =>
      conditions.map(condition => line(condition, record[condition.id], download)),
    isAllPreconditionsPassed: (record: PreconditionRecord) =>
      conditions.every(({ id }) => hasPassed(record[id] ?? { [id]: false })),
    /** The page as it opens: nothing is known to hold yet. */
    getInitialPreconditionsInput(strings: object = {}): Sent<PreconditionsView['input']> {
      return {
        strings: { title: tx(FlashTextKey.PreconditionsTitle), ...strings },
        resultList: conditions.map(({ id, failTitle = '', failIcon }) => ({
          id,
          title: tx(failTitle),
          icon: failIcon,
          severity: MessageSeverity.Warning,
        })),
        actions: translateActions(preconditions.actions, tx),
        alerts: preconditions.alerts.map(({ title = '', description = '', ...alert }) => ({
          ...alert,
          title: tx(title),
          description: description && tx(description),
        })),
      }
    },
    getEnableContinueButtonAction: () =>
      translateActions(preconditions.actions, tx).map(action =>
        action.id === ButtonId.Continue ? { ...action, state: ActionState.Enabled } : action,
      ),
    getDataForPreconditionsEndLog: (record: PreconditionRecord) =>
      conditions.map(({ id, reportingName }) => ({
        id,
        reportingName,
        value: '',
        result: hasPassed(record[id] ?? { [id]: false }) ? 'pass' : 'fail',
      })),
  }
}

export type FlashPreconditionsHelper = ReturnType<typeof createFlashPreconditionsHelper>

interface ChosenRom {
  carrier?: string | undefined
  osVersion?: string | undefined
}

/** Says which phone gets which system where the clerk has chosen that, with the way back to the choice. */
export function getSamsungDownloadPreconditionStrings(
  { make }: Pick<DeviceStoreRecord, 'make'>,
  nickname: string,
  rom: ChosenRom | undefined,
  model: string,
  tx: Translate,
) {
  if (!rom?.carrier) return undefined
  const values = {
    make,
    nickname,
    model: model.toUpperCase(),
    osVersion: rom.osVersion ?? '',
    carrierName: rom.carrier,
  }
  return { subTitle: tx(FlashTextKey.PreconditionsSubTitle, values), back: tx(FlashTextKey.PreconditionsBack) }
}
