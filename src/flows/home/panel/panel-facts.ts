import type { Device } from '#device'
import { DevicePanelStatus } from '#shared'
import type { Home } from '../shell/home.ts'
import type { HomePass } from '../shell/home-pass.ts'
import type { HomeInput } from '../shell/shell-events.ts'
import { buildDevicePanelOptions, type DevicePanelReading } from './device-panel.ts'

type DevicePanelSections = NonNullable<HomeInput['devicePanelOptions']>['sections']

/** Shows what the home screen did not wait for, each fact once it is known, and reports what needs the customer's attention. */
export async function showPhoneState(pass: HomePass, panel: DevicePanelReading): Promise<void> {
  void pass.wait(panel.soon).then(devicePanelOptions => pass.update({ devicePanelOptions }))
  void pass
    .wait(checkPushNotificationsEnabled(pass.home))
    .then(isNotificationsEnabled => pass.update({ isNotificationsEnabled }))
  const complete = await pass.wait(panel.complete())
  const { sections = [] } = complete ?? {}
  renewSections(pass, sections, (_, shown) => shown.caption === undefined)
  pass.home.reporter.deviceHubAlerts(sections.filter(({ status }) => status === DevicePanelStatus.Error))
}

/** Reads the phone again. What only the cloud can tell stays, and so does what the phone keeps to itself this time. */
export async function refreshPhoneState(pass: HomePass): Promise<void> {
  const { sections = [] } = (await pass.wait(buildDevicePanelOptions(pass.home).soon)) ?? {}
  renewSections(pass, sections, (read, shown) => shown.visible && read.status !== DevicePanelStatus.Unknown)
}

/** Puts those of the sections that count in the places of the shown ones. */
function renewSections(
  pass: HomePass,
  found: DevicePanelSections,
  counts: (found: DevicePanelSections[number], shown: DevicePanelSections[number]) => boolean,
): void {
  const { devicePanelOptions } = pass.shown
  if (!devicePanelOptions) return
  const sections = devicePanelOptions.sections.map((shown, index) => {
    const section = found[index]
    return section && counts(section, shown) ? section : shown
  })
  pass.update({ devicePanelOptions: { ...devicePanelOptions, sections } })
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
