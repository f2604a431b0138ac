import { cameToNothing, type LogisticsNotificationInput, LogisticsNotificationStatus } from '#cloud'
import type { QuoteActionRequest, TimelineSession } from '#contracts/history'
import { apiRoot, type ContextLogger } from '#device'
import { ConsentAnswer, debugLog, RepairNotificationType, SessionType } from '#shared'
import { isAnswered, quotedPrice } from '../../history/repair-price.ts'
import { TimelineQuery } from '../../history/timeline-query.ts'

const log = debugLog('qor:apps:repairStatus.service')

/** What came of the answer to a price. */
export enum AnswerOutcome {
  Taken = 'taken',
  Lost = 'lost',
  /** It may have got there. */
  Unsure = 'unsure',
  /** It was not sent, for an earlier one is still on its way. */
  Waits = 'waits',
  /** It was not sent, for the repair costs something else by now. */
  Outdated = 'outdated',
  /** It was not sent, for somebody has answered by now. */
  Answered = 'answered',
  /** It was not sent, for nobody knows what the repair costs by now. */
  Unchecked = 'unchecked',
}

/** The repairs to which an answer is on its way, whichever journey sent it. */
const underWay = new Set<string | undefined>()

/** The repair as the cloud has it now, if that can be read. */
export async function readRepair(id = ''): Promise<TimelineSession | undefined> {
  const selector = { type: SessionType.RepairReturn, id }
  const [session] = await new TimelineQuery().setSession({ sessionTypesIdsVariants: [selector] }).execute()
  return session
}

/** Why an answer can't be sent: the customer has to know what they agree to. */
async function findObstacle({ price, sessionId }: QuoteActionRequest): Promise<AnswerOutcome | undefined> {
  const session = await readRepair(sessionId)
  if (!session) return AnswerOutcome.Unchecked
  const news = session.logisticsNotificationUpdates?.notificationsWithTimestamps ?? []
  const quoted = quotedPrice(news)
  const { amount, currency } = quoted?.notification?.repairQuotation ?? {}
  if (!quoted || amount !== price.amount || currency !== price.currency) return AnswerOutcome.Outdated
  return isAnswered(news, quoted) ? AnswerOutcome.Answered : undefined
}

/** Tells the repair shop what the customer says about its price. */
export const repairStatusService = {
  buildInput: (
    eventType: RepairNotificationType,
    partnerRef: string,
    qorRef: string | undefined,
  ): { input: LogisticsNotificationInput } => ({
    input: { eventType, partnerRef, qorRef, timestamp: new Date().toISOString() },
  }),

  /** Sends one answer at a time for each repair, with the repair's id on its records. */
  async handleAction(answer: QuoteActionRequest, logger: ContextLogger): Promise<AnswerOutcome> {
    const { action, qorRef, partnerRef = '', sessionId } = answer
    const repair = partnerRef || sessionId
    if (underWay.has(repair)) return AnswerOutcome.Waits
    const { PaymentApprovedByRep, PaymentRejectedByRep } = RepairNotificationType
    const eventType = action === ConsentAnswer.Accept ? PaymentApprovedByRep : PaymentRejectedByRep
    const input = repairStatusService.buildInput(eventType, partnerRef, qorRef)
    const ownLogger = logger.copy({ [SessionType.RepairReturn]: sessionId })
    underWay.add(repair)
    const outcome = (await findObstacle(answer)) ?? (await repairStatusService.sendLogisticsUpdate(input, ownLogger))
    underWay.delete(repair)
    return outcome
  },

  async sendLogisticsUpdate(
    input: { input: LogisticsNotificationInput },
    logger: ContextLogger,
  ): Promise<AnswerOutcome> {
    try {
      const { status } = await apiRoot.api.logisticsIntegration.logisticsNotification(input, logger)
      if (status === LogisticsNotificationStatus.Ok) return AnswerOutcome.Taken
      log('The repair shop did not take the answer: %s', status)
      return status ? AnswerOutcome.Lost : AnswerOutcome.Unsure
    } catch (error) {
      log('%O', error)
      return cameToNothing(error) ? AnswerOutcome.Lost : AnswerOutcome.Unsure
    }
  },
}
