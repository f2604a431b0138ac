import type { Device } from '#device'
import { DevicePanelStatus } from '#shared'
import type { Home } from '../shell/home.ts'
import type { HomeInput } from '../shell/shell-events.ts'
import { buildDevicePanelOptions } from './device-panel.ts'

/** How the phone is doing, as the home view shows it. What needs the customer's attention is reported. */
export async function readPhoneState(home: Home): Promise<Partial<HomeInput>> {
  const [isNotificationsEnabled, devicePanelOptions] = await Promise.all([
    checkPushNotificationsEnabled(home),
    buildDevicePanelOptions(home),
  ])
  const { sections = [] } = devicePanelOptions ?? {}
  home.reporter.deviceHubAlerts(sections.filter(({ status }) => status === DevicePanelStatus.Error))
  return { isNotificationsEnabled, devicePanelOptions }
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
