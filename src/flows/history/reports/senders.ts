import { cameToNothing, EmailReportStatus, SmsSendStatus } from '#cloud'
import { apiRoot, type ContextLogger } from '#device'
import { createFlowLogger, type SharedFlowsReporter } from '../../toolkit/index.ts'

const log = createFlowLogger('webShare')

/** Which session a message belongs to. */
export interface TimelineContext {
  id: string
  type: string
}

/** What the service makes a mail with the report of. */
export interface EmailReportInput {
  /** The kind of session, or the template of a message. */
  template: string
  timelineContext: TimelineContext
  reportParameters: object
  email: string
  language: string
}

interface Answer<Status> {
  status: Status
  errorMessage?: string | null | undefined
  /** It may have been sent. */
  isUnsure: boolean
}

/** Has the session's report sent to the address. A call that fails is a service that fails. */
export async function sendEmailReport(
  input: EmailReportInput,
  reporter: SharedFlowsReporter,
  sendPdfMail = false,
): Promise<Answer<EmailReportStatus>> {
  const { messaging } = apiRoot.api
  const request = { input: { ...input, ...(sendPdfMail && { sendPdfMail }) } }
  const sending = messaging.sendReport(request, reporter.vantrelLogger)
  const answer = await answerTo(sending, EmailReportStatus.ServerError)
  reporter.webShareSend(answer.status === EmailReportStatus.Ok)
  return answer
}

interface TextMessage {
  msisdn: string
  isOtacSms: boolean
  templateId: string
  parameters: Record<string, unknown>
  timelineContext?: TimelineContext | undefined
}

/** Sends a text message from a template, or a one-time code. Its record is filed under the session that it belongs to. */
export async function sendTextMessage(message: TextMessage, logger: ContextLogger): Promise<Answer<SmsSendStatus>> {
  const { msisdn, isOtacSms, templateId: smsTemplateId, parameters, timelineContext } = message
  const { messaging } = apiRoot.api
  const ownLogger = logger.copy(timelineContext && { [timelineContext.type]: timelineContext.id })
  const sending = isOtacSms
    ? messaging.sendOtacSms(
        { input: { msisdn: msisdn.replace(/[#_,;\-*\s]/g, ''), smsTemplateId, smsParameters: {} } },
        ownLogger,
      )
    : messaging.sendSms({ input: { msisdn, smsTemplateId, smsParameters: parameters } }, ownLogger)
  return answerTo(sending, SmsSendStatus.ServerError)
}

/** What the service says, which has failed where it gives no status. */
async function answerTo<Status>(
  sending: Promise<{ status?: Status | null; errorMessage?: string | null }>,
  failed: Status,
): Promise<Answer<Status>> {
  try {
    const { status, errorMessage } = await sending
    return { status: status ?? failed, errorMessage, isUnsure: !status }
  } catch (error) {
    log.logError(error)
    return { status: failed, isUnsure: !cameToNothing(error) }
  }
}
