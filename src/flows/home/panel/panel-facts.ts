import type { Device } from '#device'
import { DevicePanelStatus } from '#shared'
import type { Home } from '../shell/home.ts'
import type { HomePass } from '../shell/home-pass.ts'
import type { DevicePanelReading } from './device-panel.ts'

/** Shows what the home screen did not wait for, each fact once it is known, and reports what needs the customer's attention. */
export async function showPhoneState(pass: HomePass, panel: DevicePanelReading): Promise<void> {
  void pass.wait(panel.soon).then(devicePanelOptions => pass.update({ devicePanelOptions }))
  void pass
    .wait(checkPushNotificationsEnabled(pass.home))
    .then(isNotificationsEnabled => pass.update({ isNotificationsEnabled }))
  const devicePanelOptions = await pass.wait(panel.complete())
  pass.update({ devicePanelOptions })
  const { sections = [] } = devicePanelOptions ?? {}
  pass.home.reporter.deviceHubAlerts(sections.filter(({ status }) => status === DevicePanelStatus.Error))
}

/** Whether the phone lets the app notify the customer, and the customer wants it to. */
async function checkPushNotificationsEnabled({ device, reporter }: Home): Promise<boolean> {
  const permission = await readPushPermission(device)
  reporter.pushPermissionStatus(permission)
  const { notification } = device.api.qorFramework.vantrel.api
  const isWanted = await notification.isRemotePushNotificationEnabled().catch(() => false)
  return permission === 'true' && isWanted
}

/** The phone's own word for it: "true" or "false". */
export function readPushPermission(device: Device): Promise<string> {
  return device.api.qorFramework.vantrel.api.notification.isNotificationEnabled().catch(() => 'false')
}
