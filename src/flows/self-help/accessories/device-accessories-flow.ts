import { apiRoot } from '#device'
import { whenAborted } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import {
  createFlowLogger,
  isIosDevice,
  loadDomainConfiguration,
  Slot,
  showPromptConfig,
  unlessBack,
} from '../../toolkit/index.ts'
import { deviceAccessoriesDocument } from './device-accessories-document.ts'

const log = createFlowLogger('deviceAccessories')

/** What the question says where the document has no words for it. */
const plainWords = {
  device_accessories_page_title: 'Reset your security key',
  device_accessories_subtitle: 'It forgets every account that you sign in to with it.',
  device_accessories_reset_caption: 'Reset the key',
  device_accessories_keep_caption: 'Keep it as it is',
}

const question = {
  title: 'device_accessories_page_title',
  description: 'device_accessories_subtitle',
  options: [
    { id: 'keep', caption: 'device_accessories_keep_caption', level: 'secondary' },
    { id: 'reset', caption: 'device_accessories_reset_caption', level: 'primary' },
  ],
}

/** Gives the customer's security key back its first state, once they know what it forgets. */
export const deviceAccessoriesFlow: JourneyFlow<object, object> = async toolkit => {
  const { action, event, input, on, signal, strings, tx, view, views } = toolkit
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  strings({ english: plainWords })
  const document = await unlessBack(toolkit, loadDomainConfiguration(deviceAccessoriesDocument))
  if (!document) return {}
  strings(document.strings)
  const deviceNotEligible = await isIosDevice(apiRoot, device)
  if (!deviceNotEligible) {
    const answer = await action(showPromptConfig(question, toolkit, { pending: on('back') }))
    if (answer !== 'reset') return {}
  }
  const page = view(Slot.Page, views.DeviceAccessories, {
    strings: {
      title: tx('device_accessories_page_title'),
      deviceAccessoriesInProgress: tx('device_accessories_in_progress'),
      errorDeviceAccessories: tx('device_accessories_process_error'),
      deviceNotEligible: tx('device_accessories_os_not_eligible'),
      resetFIDO2keySuccess: tx('device_accessories_success'),
    },
    deviceNotEligible,
    deviceAccessoriesInProgress: !deviceNotEligible,
  })
  event('toggleAppBarBackButton', { show: true })
  whenAborted(signal, () => event('toggleAppBarBackButton', { show: false }))
  on('back', () => page.done(undefined))
  if (!deviceNotEligible) void reset()
  await action(page)
  return {}

  async function reset(): Promise<void> {
    try {
      await device.api.qorFramework.vantrel.api.hid.resetFIDO2key()
      page.updateIfShown({ deviceAccessoriesInProgress: false, resetFIDO2keySuccess: true })
    } catch (error) {
      log.logError(error)
      page.updateIfShown({ deviceAccessoriesInProgress: false, errorDeviceAccessories: true })
    }
  }
}
