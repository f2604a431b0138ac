import type { Device } from '#device'
import { LocationMode } from '#device'
import { PromptAnswer } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { createFlowLogger, createPreloaderHelper, showPrompt } from '../../toolkit/index.ts'
import type { TransferStore } from '../content/transfer-document.ts'
import { getOs } from './pairing-utils.ts'

const log = createFlowLogger('transfer:pairing')

/** How long an iPhone may take to find out where it is, in milliseconds. */
const locationTime = 30_000

/** Whether the phone can look for others. The customer hears what is missing, and may give up on it. */
export async function canSearch(toolkit: JourneyToolkit, store: TransferStore, device: Device): Promise<boolean> {
  const { action } = toolkit
  const { location } = device.api.qorFramework.vantrel.api
  /** Asks until the phone is ready, or the customer has had enough. Without a question nothing would change. */
  const insist = async (prompt: string, isReady: () => Promise<boolean>): Promise<boolean> => {
    while (!(await action(isReady()))) {
      const answer = await showPrompt(store, prompt, toolkit)
      if (answer === undefined || answer === PromptAnswer.Dismiss) return false
    }
    return true
  }

  const hasLocation = async () => (await location.getLocationState()) !== LocationMode.Off
  if (!(await insist('locationServicesPairing', hasLocation))) return false
  if ((await action(getOs(device))) !== 'ios') return true

  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const hasNetwork = async () => (await device.api.transfer.control({ name: 'getLocalNetworkStatus' })) !== false
  if (!(await insist('localNetworkAccessPrompt', hasNetwork))) return false
  preloader.remove()

  const mayLocate = async () => {
    try {
      await location.getLocation(locationTime).promise()
      return true
    } catch (error) {
      log.logError(error)
      return !String(error instanceof Error ? error.message : error).includes('missingPermission')
    }
  }
  // Without it the phones may still find each other.
  await insist('locationNotEnabledPrompt', mayLocate)
  return true
}
