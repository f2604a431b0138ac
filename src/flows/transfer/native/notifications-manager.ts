import { type ApiFacade, type ContextLogger, NotificationKind } from '#device'
import type { FlowToolkit } from '#engine'
import { createFlowLogger, loadDomainConfiguration, loadTheme, record, recordWriters } from '../../toolkit/index.ts'
import { themeToNativeStyle } from '../../toolkit/native-style.ts'
import { type NotificationsDocument, notificationsDocument } from './notifications-document.ts'

const log = createFlowLogger('notifications')

/** What a press on the notification does, by the action's code. */
const actionTypes: Partial<Record<string, NotificationKind>> = { deleteApp: NotificationKind.Uninstall }

const records = {
  start: record('notification_start', (notificationId: string, notificationReportingName?: string) => ({
    notificationId,
    notificationReportingName,
  })),
}

/** Sends the notifications that are configured. */
export class NotificationsManager {
  private store: Promise<{ document: NotificationsDocument; color: string }> | undefined

  constructor(
    private readonly api: ApiFacade,
    private readonly toolkit: Pick<FlowToolkit, 'tx' | 'strings'>,
    private readonly logger: ContextLogger,
  ) {}

  private loadStore() {
    this.store ??= Promise.all([loadDomainConfiguration(notificationsDocument), loadTheme()]).then(
      ([document, theme]) => {
        this.toolkit.strings(document.strings)
        return { document, color: themeToNativeStyle(theme).color.primary }
      },
    )
    return this.store
  }

  /** One that is not configured is not sent. */
  async showNotification(id: string): Promise<void> {
    const store = await this.loadStore().catch(error => log.log('domain failed to load', error))
    if (!store) return
    const { runtimeNotification, availableActions, availableTriggers } = store.document
    const notification = runtimeNotification.find(each => each.id === id)
    if (!notification) return log.logError(`notification ${id} not found`)
    recordWriters(this.logger, records).start(id, notification.reportingName)

    const { tx } = this.toolkit
    const action = availableActions.find(each => each.id === notification.actions[0]?.id)
    const trigger = availableTriggers.find(each => each.id === notification.triggers?.triggerId)
    await this.api.notification
      .sendNotification(
        {
          headerColor: store.color,
          text: String(tx(notification.strings.body)),
          title: String(tx(notification.strings.title)),
          isExpandable: true,
          ...(action && {
            action: {
              actionParams: { hasNotificationButton: true, buttonText: String(tx(action.caption)) },
              actionType: actionTypes[action.data?.code ?? ''],
            },
          }),
        },
        trigger?.data.delay,
      )
      .promise()
  }
}
