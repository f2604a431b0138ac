import { apiRoot } from '#device'
import type { JourneyFlow } from '../../journey.ts'
import { createFlowLogger, isIosDevice, loadDomainConfiguration, Slot } from '../../toolkit/index.ts'
import { deviceAccessoriesDocument } from './device-accessories-document.ts'

const log = createFlowLogger('deviceAccessories')

/** Gives the customer's security key back its first state. It asks for a touch of the key before it forgets anything. */
export const deviceAccessoriesFlow: JourneyFlow<object, object> = async toolkit => {
  const { action, input, on, strings, tx, view, views } = toolkit
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  strings((await loadDomainConfiguration(deviceAccessoriesDocument)).strings)
  const page = view(Slot.Page, views.DeviceAccessories, {
    strings: {
      title: tx('device_accessories_page_title'),
      deviceAccessoriesInProgress: tx('device_accessories_in_progress'),
      errorDeviceAccessories: tx('device_accessories_process_error'),
      deviceNotEligible: tx('device_accessories_os_not_eligible'),
      resetFIDO2keySuccess: tx('device_accessories_success'),
    },
  })
  on('back', () => page.done(undefined))
  void reset()
  await action(page)
  return {}

  async function reset(): Promise<void> {
    if (await isIosDevice(apiRoot, device)) return page.updateIfShown({ deviceNotEligible: true })
    page.updateIfShown({ deviceAccessoriesInProgress: true })
    try {
      await device.api.qorFramework.vantrel.api.hid.resetFIDO2key()
      page.updateIfShown({ deviceAccessoriesInProgress: false, resetFIDO2keySuccess: true })
    } catch (error) {
      log.logError(error)
      page.updateIfShown({ deviceAccessoriesInProgress: false, errorDeviceAccessories: true })
    }
  }
}
