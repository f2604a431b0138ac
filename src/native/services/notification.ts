import { anything, flag, nothing, optional, record, request, serviceTable, text } from './service-table.ts'

export enum NotificationRequest {
  SendNotification,
  CancelNotification,
  SetUserProperty,
  IsNotificationEnabled,
  EnableRemotePushNotification,
  IsRemotePushNotificationEnabled,
}

export enum NotificationKind {
  Uninstall,
}

/** Notifications that the phone shows, and the push service's facts about the user. */
export const notification = serviceTable('notification', NotificationRequest, {
  sendNotification: request(
    NotificationRequest.SendNotification,
    record('notificationParams'),
    optional(record('delayParams'), {}),
  )
    .streams(anything('notificationId'))
    .notifies(nothing('cancelNotification'))
    .convertsErrors(),
  cancelNotification: request(NotificationRequest.CancelNotification, anything('notificationId')).convertsErrors(),
  setUserProperty: request(NotificationRequest.SetUserProperty, text('key'), anything('value')),
  isNotificationEnabled: request(NotificationRequest.IsNotificationEnabled).answers<'true' | 'false'>(),
  /** Answers whether push notifications are now on. */
  enableRemotePushNotification: request(
    NotificationRequest.EnableRemotePushNotification,
    flag('enable'),
  ).answers<boolean>(),
  isRemotePushNotificationEnabled: request(NotificationRequest.IsRemotePushNotificationEnabled).answers<boolean>(),
})
