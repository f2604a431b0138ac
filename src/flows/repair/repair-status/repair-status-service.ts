import { type LogisticsNotificationInput, LogisticsNotificationStatus } from '#cloud'
import type { QuoteActionRequest } from '#contracts/history'
import { apiRoot, type ContextLogger } from '#device'
import { ConsentAnswer, debugLog, RepairNotificationType, SessionType } from '#shared'

const log = debugLog('qor:apps:repairStatus.service')

/** Tells the repair shop what the customer says about its price. */
export const repairStatusService = {
  buildInput: (
    eventType: RepairNotificationType,
    partnerRef: string,
    qorRef: string | undefined,
  ): { input: LogisticsNotificationInput } => ({
    input: { eventType, partnerRef, qorRef, timestamp: new Date().toISOString() },
  }),

  /** Whether the answer got there. Its records belong to the repair. */
  handleAction(
    { action, qorRef, partnerRef = '', sessionId }: QuoteActionRequest,
    logger: ContextLogger,
  ): Promise<boolean> {
    const { PaymentApprovedByRep, PaymentRejectedByRep } = RepairNotificationType
    const eventType = action === ConsentAnswer.Accept ? PaymentApprovedByRep : PaymentRejectedByRep
    const input = repairStatusService.buildInput(eventType, partnerRef, qorRef)
    return logger.within({ [SessionType.RepairReturn]: sessionId }, () =>
      repairStatusService.sendLogisticsUpdate(input, logger),
    )
  },

  async sendLogisticsUpdate(input: { input: LogisticsNotificationInput }, logger: ContextLogger): Promise<boolean> {
    try {
      const { status } = await apiRoot.api.logisticsIntegration.logisticsNotification(input, logger)
      if (status !== LogisticsNotificationStatus.Ok) log('The repair shop did not take the answer: %s', status)
      return status === LogisticsNotificationStatus.Ok
    } catch (error) {
      log('%O', error)
      return false
    }
  },
}
