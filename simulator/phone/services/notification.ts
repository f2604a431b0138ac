/*
 * Keeps the notifications shown, the user properties and the push switch in the phone's state. A
 * notification can be withdrawn through the call that sent it or by its id.
 */
import type { serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'

export const notification: Handlers<typeof serviceTables.notification> = {
  sendNotification({ notificationParams }, call) {
    // The random fraction keeps notifications sent within the same millisecond apart.
    const id = Date.now() + Math.random()
    // Reads call.now only when it runs, so notifications that came later are kept.
    const withdraw = () => call.change({ notifications: call.now.notifications.filter(each => each.id !== id) })
    call.change({ notifications: [...call.now.notifications, { id, content: notificationParams }] })
    call.fire('notificationId', id)
    call.hear('cancelNotification', withdraw)
  },
  cancelNotification: ({ notificationId }, { now, change }) =>
    change({ notifications: now.notifications.filter(({ id }) => id !== notificationId) }),
  // No hand sees them on the phone, and to draw it anew would take time from the app.
  setUserProperty({ key, value }, { now }) {
    now.userProperties[key] = value
  },
  // Answers with text, not a boolean. Only a refusal for good counts as disabled.
  isNotificationEnabled: (_, { now }) =>
    now.permissions['android.permission.POST_NOTIFICATIONS'] === 'refusedForGood' ? 'false' : 'true',
  enableRemotePushNotification({ enable }, { change }) {
    change({ pushNotifications: enable })
    return enable
  },
  isRemotePushNotificationEnabled: (_, { now }) => now.pushNotifications,
}
