import type { Device } from '#device'
import { isSamePhone } from '#device/identity'
import { borrowedFrom, returnLeftSmsRole } from '../../transfer/default-sms-handler.ts'
import { getFrameworkAgentInjectedAppDetails } from '../connection/device-agent.ts'
import { log } from './store-home.ts'
import type { StoreTab } from './store-tab.ts'

/** Has a phone on which no journey runs get its role for text messages back, where one at a counter was cut off before that. */
export async function returnSmsRole(tab: StoreTab, device: Device | undefined): Promise<void> {
  if (tab.run || !device || device.isVirtual()) return
  try {
    const { qorFramework } = device.api
    const needsAgent = !(await qorFramework.supports(qorFramework.features.Vantrel)) && (await leftWithRole(device))
    if (needsAgent) await qorFramework.ensureFrameworkReady(await getFrameworkAgentInjectedAppDetails()).promise()
    await returnLeftSmsRole(device, 'store')
    // The end of a journey takes it off the phone, too.
    if (needsAgent && !tab.run) await qorFramework.removeFramework()
  } catch (error) {
    log.logError(error)
  }
}

/** Whether this very phone was taken off its cable while the store's app had the role. */
async function leftWithRole(device: Device): Promise<boolean> {
  for (const left of borrowedFrom) {
    if (!left.hasLeft || !(await isSamePhone(left, device))) continue
    borrowedFrom.delete(left)
    return true
  }
  return false
}
