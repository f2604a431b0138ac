import { apiRoot } from '#device'
import { readPushPermission } from '../panel/panel-facts.ts'
import { log } from '../shell/home.ts'
import type { HomePass } from '../shell/home-pass.ts'
import { askAboveHome } from './ask-above-home.ts'

/** Turns push notifications on or off as the customer asks, with the phone's permission where it is still missing. */
export async function managePushNotifications(
  pass: HomePass,
  { value, linkId }: { value: boolean; linkId: string },
): Promise<void> {
  const { device, document, reporter } = pass.home
  const show = (isNotificationsEnabled: boolean) => pass.update({ isNotificationsEnabled })
  if (!document.landingPageSettings?.disableNotificationToggleOff) show(value)

  if ((await readPushPermission(device)) !== 'true') {
    // The menu with the switch would cover the question.
    pass.restyle('toggleOverflowMenu', { show: false })
    const request = { device, permissionsListForRequest: ['postNotifications'], forceAccept: false }
    await askAboveHome(pass.home, request)
    pass.restyle('toggleOverflowMenu', { show: true })
    if ((await readPushPermission(device)) !== 'true') {
      show(false)
      reporter.overflowMenuItemNotifications(linkId, false, false)
      return
    }
  }
  show(await switchTo(value))
}

/** Answers whether notifications are on now. */
async function switchTo(value: boolean): Promise<boolean> {
  try {
    return Boolean(await apiRoot.api.notification.enableRemotePushNotification(value)) && value
  } catch (error) {
    log.log('handleRemoteNotificationChange Error', error)
    return !value
  }
}
