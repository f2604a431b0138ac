import { apiRoot, type ContextLogger } from '#device'
import type { FlowProcedure } from '#engine'
import { type DurationRecord, durationToMilliseconds, type SessionType } from '#shared'
import { configurationDomainNames, createFlowLogger } from '../../toolkit/index.ts'
import { TimelineQuery } from '../timeline-query.ts'
import { emailValidationFlow } from './email-validation-flow.ts'
import { reportLanguage } from './report-language.ts'
import type { TimelineContext } from './senders.ts'

export interface MessageTemplate {
  templateId?: string | undefined
  delay?: { useDelay?: boolean | undefined; time?: DurationRecord | undefined } | undefined
  messagingParameters?: Partial<Record<string, unknown>> | undefined
  searchPreviousSessions?: boolean | undefined
}

export interface MessagingFlowInput {
  action: 'notifyEmail' | 'sendSurvey'
  /** The session that the message is about. */
  reportContext: TimelineContext
  emailAddress?: string | undefined
  customerName?: string | undefined
  logger: ContextLogger
  template: MessageTemplate
  /** Has the customer confirm the address of an e-mail. */
  promptForEmailValidation?: boolean | undefined
  /** An e-mail takes the place of one that waits, and is not sent where one was sent before. */
  cancelPreviousEmail?: boolean | undefined
}

const log = createFlowLogger(configurationDomainNames.messaging)

/** Sends a mail or a survey about a session, now or after a while. What fails is not told to the customer. */
export const messagingFlow: FlowProcedure<MessagingFlowInput, void> = async toolkit => {
  const { logger, reportContext } = toolkit.input
  const { type, id } = reportContext
  const ownLogger = logger.copy(logger.getContext(type) === undefined ? { [type]: id } : {})
  log.flowEnd(String(await sendMessage({ ...toolkit, input: { ...toolkit.input, logger: ownLogger } })))
}

type Toolkit = Parameters<typeof messagingFlow>[0]

/** Answers how that ended. */
async function sendMessage(toolkit: Toolkit): Promise<unknown> {
  const { action, input } = toolkit
  const { reportContext: timelineContext, logger, template, cancelPreviousEmail } = input
  const { templateId, messagingParameters, delay } = template
  if (!templateId || !messagingParameters) {
    log.error('templateId does not exist, cannot send email/survey')
    return 'MISSING_TEMPLATE'
  }
  const message = { timelineContext, ...sendingTime(delay?.time, logger) }
  const { messaging } = apiRoot.api
  if (input.action === 'sendSurvey') {
    return send('survey', message, () => messaging.sendSurvey({ input: message }, logger))
  }

  const previous = cancelPreviousEmail ? await action(findPreviousEmail(timelineContext)) : undefined
  if (previous?.sent) return 'ALREADY_SENT'
  const known = input.emailAddress ?? ''
  const confirmed = input.promptForEmailValidation ? await confirmAddress(toolkit, templateId) : undefined
  const to = confirmed ?? known
  // The customer does without.
  if (!to) return 'NO_ADDRESS'
  if (previous) {
    // They may have taken a while to confirm it.
    const { scheduled, sent, delayedReference } =
      confirmed === known ? await action(findPreviousEmail(timelineContext)) : previous
    if (scheduled && delayedReference) await action(cancelEmail(delayedReference, logger))
    if (sent) return 'ALREADY_SENT'
  }
  const request = { ...message, to, emailTemplateId: templateId }
  return send('email', request, () => messaging.sendEmail({ input: request }, logger))
}

async function confirmAddress({ flow, input }: Toolkit, template: string): Promise<string | undefined> {
  const { emailAddress = '', customerName, logger, promptForEmailValidation, reportContext: timelineContext } = input
  const language = await reportLanguage()
  const reportInput = { reportParameters: {}, timelineContext, email: emailAddress, template, language }
  const confirmed = await flow(emailValidationFlow, {
    ...{ sendMail: false, emailAddress, promptForEmailValidation, logger, customerName, reportInput },
  })
  return confirmed?.emailAddress
}

/** What waits at the service is filed under all that the journey knows of itself. */
function sendingTime(time: DurationRecord | undefined, logger: ContextLogger) {
  if (!time) return {}
  const contexts = Object.entries(logger.getAllContext()).filter(([, value]) => value)
  return {
    sendAt: new Date(Date.now() + durationToMilliseconds(time)).toISOString(),
    loggingContext: contexts.map(([key, value]) => ({ key, value: String(value) })),
  }
}

async function send(name: string, request: object, call: () => Promise<{ status: unknown }>): Promise<unknown> {
  log.log(`send ${name} input: %j`, request)
  try {
    const answer = await call()
    log.log(`send ${name} result: %j`, answer)
    return answer.status
  } catch (error) {
    log.logError(error)
    return 'Error'
  }
}

interface PreviousEmailState {
  scheduled: boolean
  sent: boolean
  sendTime?: string | null | undefined
  delayedReference?: string | null | undefined
}

async function findPreviousEmail({ type, id }: TimelineContext): Promise<PreviousEmailState> {
  const [session] = await TimelineQuery.of({
    session: { sessionTypesIdsVariants: [{ type: type as SessionType, id }] },
  }).execute()
  const emails = (session?.sessionInfo?.notifications ?? []).filter(message => message.type === 'EMAIL')
  const scheduled = emails.find(({ deliveryStatus }) => deliveryStatus === 'SCHEDULED')
  return {
    scheduled: Boolean(scheduled),
    sent: emails.some(({ deliveryStatus }) => deliveryStatus === 'SENT'),
    sendTime: scheduled?.deliveryTime,
    delayedReference: scheduled?.delayedReference,
  }
}

/** One that can't be taken back goes out. */
async function cancelEmail(delayedReference: string, logger: ContextLogger): Promise<void> {
  await send('cancel', { delayedReference }, () =>
    apiRoot.api.messaging.cancelDelayedSending({ input: { delayedReference } }, logger),
  )
}
