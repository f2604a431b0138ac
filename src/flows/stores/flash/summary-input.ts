import type { Sent, TranslateableString } from '#contracts'
import type { AccordionSummaryView, SummarySection } from '#contracts/stores'
import type { Translate } from '#engine'
import { ButtonId, FlashDeviceInfoField, FlashInfoKind, FlashResult, MessageSeverity, OperationResult } from '#shared'
import type { DeviceStoreRecord } from '../../toolkit/index.ts'
import type { FlashDocument, FlashedDevice, SectionConfig } from './flash-document.ts'
import { translateActions } from './preconditions.ts'
import { FlashTextKey } from './text-keys.ts'

/** Where pictures are that the catalogue knows by their file's name. */
const imageServer: string = import.meta.env.VITE_DEVICE_IMAGES_URL ?? ''

const states: Record<FlashResult, OperationResult> = {
  [FlashResult.Success]: OperationResult.Success,
  [FlashResult.Failed]: OperationResult.Failed,
  [FlashResult.Canceled]: OperationResult.Cancelled,
  [FlashResult.Unsupported]: OperationResult.Cancelled,
  [FlashResult.OEMLocked]: OperationResult.Cancelled,
  [FlashResult.Aborted]: OperationResult.Cancelled,
}

interface Outcome {
  result: FlashResult
  /** What the maker's tool said about the failure, in words for the clerk. */
  textToShow?: TranslateableString | undefined
  isRecoveryDevice: boolean
  /** What the chosen system is for, where the phone could not say what it is. */
  recoveryRomModel?: string | undefined
}

/** What the summary says, with the phone's own facts in its texts. */
export function createFlashSummaryHelper(
  { summary }: Pick<FlashDocument, 'summary'>,
  tx: Translate,
  facts: DeviceStoreRecord,
  device: FlashedDevice | undefined,
) {
  const dictionary: Record<string, unknown> = { ...facts }

  function section(config: SectionConfig, outcome: Outcome): Sent<SummarySection> {
    const { result, textToShow, isRecoveryDevice, recoveryRomModel } = outcome
    const { id, title = '', icon, type, deviceInfo, alert } = config
    const isAboutFlash = type === FlashInfoKind.FlashInfo
    const isGood = !isAboutFlash || result === FlashResult.Success
    const isAborted = result === FlashResult.Aborted
    const ofDevice = isRecoveryDevice && recoveryRomModel ? { ...dictionary, model: recoveryRomModel } : dictionary
    const text = ({ pass = '', fail = '', abort }: SectionConfig['description']) => {
      if (type === FlashInfoKind.DeviceInfo) return tx(pass, ofDevice)
      const key = isGood ? pass : (isAborted && abort) || fail
      if (!isAboutFlash || !textToShow || isAborted) return tx(key, dictionary)
      return tx('${text}$ ${meaning}$', { text: tx(key, dictionary), meaning: textToShow })
    }
    const chosen = isGood ? alert?.pass : alert?.fail
    return {
      name: id,
      title: tx(title),
      description: text(config.description),
      subtitle: text(config.subtitle),
      icon,
      severity: isGood ? MessageSeverity.Success : MessageSeverity.Error,
      deviceInfo: deviceInfo && {
        image: imageAddress(device?.imageUrl),
        details: Object.entries(deviceInfo.info)
          .filter(([field]) => !(isRecoveryDevice && field === FlashDeviceInfoField.Capacity))
          .map(([, key]) => tx(key, ofDevice)),
      },
      alert: alert && {
        ...chosen,
        title: tx(chosen?.title ?? ''),
        description: chosen?.description && tx(chosen.description),
      },
    }
  }

  return {
    addToTxDictionary: (values: object) => void Object.assign(dictionary, values),
    getSummaryInput(outcome: Outcome): Sent<AccordionSummaryView['input']> {
      const { result } = outcome
      const isAborted = result === FlashResult.Aborted
      const actions = translateActions(summary.actions, tx)
      return {
        strings: {
          title: tx(FlashTextKey.SummaryTitle),
          alertTitleFail: tx(isAborted ? FlashTextKey.SummaryAbortAlertTitle : FlashTextKey.SummaryFailAlertTitle),
          alertTitleSuccess: tx(FlashTextKey.SummarySuccessAlertTitle),
        },
        state: states[result],
        sections: summary.sections.map(config => section(config, outcome)),
        actions: result === FlashResult.Success ? actions.filter(({ id }) => id === ButtonId.Continue) : actions,
      }
    },
  }
}

function imageAddress(image = ''): string {
  return !image || /^(http|data:)/.test(image) ? image : `${imageServer}${image}`
}
