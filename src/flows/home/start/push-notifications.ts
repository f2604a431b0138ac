import { apiRoot } from '#device'
import { runPermissionsFlow } from '../../toolkit/index.ts'
import { readPushPermission } from '../panel/panel-facts.ts'
import { log } from '../shell/home.ts'
import { homeDocument } from '../shell/home-document.ts'
import type { HomePass } from '../shell/home-pass.ts'

/** Turns push notifications on or off as the customer asks, with the phone's permission where it is still missing. */
export async function managePushNotifications(
  pass: HomePass,
  { value, linkId }: { value: boolean; linkId: string },
): Promise<void> {
  const { device, document, reporter, toolkit } = pass.home
  const show = (isNotificationsEnabled: boolean) => pass.update({ isNotificationsEnabled })
  if (!document.landingPageSettings?.disableNotificationToggleOff) show(value)

  if ((await readPushPermission(device)) !== 'true') {
    const permissions = toolkit.flow(runPermissionsFlow, {
      device,
      permissionsListForRequest: ['postNotifications'],
      logger: reporter.logger,
      flowId: homeDocument.name,
      forceAccept: false,
    })
    await permissions.catch(log.logError)
    if ((await readPushPermission(device)) !== 'true') {
      show(false)
      reporter.overflowMenuItemNotifications(linkId, false, false)
      return
    }
  }
  show((await enable(value)) && value)
}

async function enable(value: boolean): Promise<boolean> {
  try {
    return Boolean(await apiRoot.api.notification.enableRemotePushNotification(value))
  } catch (error) {
    log.log('handleRemoteNotificationChange Error', error)
    return false
  }
}
