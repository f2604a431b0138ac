import { apiRoot, type ContextLogger } from '#device'
import type { FlowProcedure } from '#engine'
import { isRecord } from '#shared'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import type { ShareReportRequest } from '../share-session.ts'
import { emailValidationFlow } from './email-validation-flow.ts'
import { generateReportFlow } from './generate-report-flow.ts'
import { type MessageTemplate, messagingFlow } from './messaging-flow.ts'
import { msisdnValidationFlow } from './msisdn-validation-flow.ts'
import { printFlow } from './print-flow.ts'
import { reportLanguage } from './report-language.ts'
import type { TimelineContext } from './senders.ts'

/** What can be done with a report, in the order in which it is. */
export enum ShareReportActionName {
  PrintReport = 'printReport',
  SendEmail = 'sendEmail',
  SendPdfEmail = 'sendPdfEmail',
  SendSms = 'sendSms',
  NotifyEmail = 'notifyEmail',
  SendSurvey = 'sendSurvey',
}

/** Runs a flow as a part of the caller's. */
type RunFlow = <Input, Output>(
  procedure: FlowProcedure<Input, Output, ShellEvents, JourneyNotifications>,
  input: Input,
) => PromiseLike<Output | undefined>

type EmailDetails = NonNullable<ShareReportRequest['emailDetails']>
type Action = ShareReportRequest['actions'][number]

/** The session can't be printed: there is none, or nothing to report of its kind. */
export class MissingReportError extends Error {}

/** Hands the report of a session to the customer. */
export function createShareReportActions(run: RunFlow, logger: ContextLogger) {
  async function printReport(context: TimelineContext, customerName?: string): Promise<void> {
    const report = await run(generateReportFlow, {
      ...{ context, presentEmail: false, format: { customerName }, isNotStandAlone: true },
    })
    if (!report?.reportHtml) throw new MissingReportError(`There is no report of ${context.type} ${context.id}`)
    await run(printFlow, {
      store: { templateHTML: report.reportHtml, params: [] },
      schemeLessInput: {},
      device: apiRoot.api.deviceManager.defaultDevice,
      logger,
    })
  }

  /** Answers the address, as the customer has left it. */
  async function sendEmail(
    emailDetails: EmailDetails,
    timelineContext: TimelineContext,
    canEditEmail = true,
    asPdf = false,
  ): Promise<string | undefined> {
    const { emailAddress = '', customerName } = emailDetails
    const language = await reportLanguage()
    const template = timelineContext.type
    const sent = await run(emailValidationFlow, {
      emailAddress,
      customerName,
      reportInput: { template, timelineContext, reportParameters: emailDetails, email: emailAddress, language },
      promptForEmailValidation: canEditEmail,
      logger,
      sendPdfMail: asPdf,
    })
    return sent?.emailAddress
  }

  async function sendSms(
    templateId: string,
    parameters: Record<string, unknown>,
    msisdn: string,
    timelineContext?: TimelineContext,
  ): Promise<void> {
    await run(msisdnValidationFlow, { templateId, msisdn, isOtacSms: false, parameters, logger, timelineContext })
  }

  /** What takes a template, in the words of the flow that sends it. */
  function message({ emailDetails = {}, sessionContext }: ShareReportRequest, template: MessageTemplate) {
    const { customerName, emailAddress } = emailDetails
    return { reportContext: sessionContext, customerName, emailAddress, logger, template }
  }

  const steps: Record<ShareReportActionName, (request: ShareReportRequest, action: Action) => unknown> = {
    printReport: ({ sessionContext, emailDetails }) => printReport(sessionContext, emailDetails?.customerName),
    sendEmail: ({ emailDetails, sessionContext, canEditEmail }) =>
      emailDetails && sendEmail(emailDetails, sessionContext, canEditEmail),
    sendPdfEmail: ({ emailDetails, sessionContext, canEditEmail }) =>
      emailDetails && sendEmail(emailDetails, sessionContext, canEditEmail, true),
    sendSms({ deviceContext: { msisdn = '' }, asksForMsisdn, sessionContext }, action) {
      if (!msisdn && !asksForMsisdn) return undefined
      const parameters = valuesOf(action.templateParameters?.messagingParameters)
      const hasParameters = Object.keys(parameters).length > 0
      return sendSms(templateOf(action) ?? '', parameters, msisdn, hasParameters ? undefined : sessionContext)
    },
    notifyEmail: (request, action) =>
      action.templateParameters &&
      run(messagingFlow, {
        action: 'notifyEmail',
        ...message(request, {
          ...messageTemplate(action),
          searchPreviousSessions: action.templateParameters.searchPreviousSessions,
        }),
        cancelPreviousEmail: action.templateParameters.cancelPreviousEmail,
        promptForEmailValidation: request.canEditEmail ?? true,
      }),
    sendSurvey: (request, action) =>
      action.templateParameters &&
      run(messagingFlow, { action: 'sendSurvey', ...message(request, messageTemplate(action)) }),
  }

  return {
    printReport,
    sendEmail,
    sendSms,
    retrieveLanguage: reportLanguage,
    /** Does what the request lists, once each. Answers the address that the customer has typed on the way. */
    async generateReport(request: ShareReportRequest): Promise<string | undefined> {
      let { emailDetails } = request
      let typed: string | undefined
      for (const name of Object.values(ShareReportActionName)) {
        const action = request.actions.find(each => each.action === name)
        const answer = action && (await steps[name]({ ...request, emailDetails }, action))
        if (!answer || typeof answer !== 'string') continue
        typed = answer
        emailDetails = { ...emailDetails, emailAddress: typed }
      }
      return typed
    },
  }
}

/** Each parameter comes as a record with its value. A template is filled with the values themselves. */
function valuesOf(parameters: Partial<Record<string, unknown>> = {}): Record<string, unknown> {
  const values = Object.entries(parameters).map(([name, parameter]) => [
    name,
    isRecord(parameter) ? parameter.value : parameter,
  ])
  return Object.fromEntries(values)
}

const templateOf = ({ templateId, templateParameters }: Action) => templateId || templateParameters?.templateId

function messageTemplate(action: Action): MessageTemplate {
  const { delay, messagingParameters = {} } = action.templateParameters ?? {}
  return {
    templateId: templateOf(action),
    messagingParameters,
    ...(delay?.useDelay && { delay: { useDelay: true, time: delay.time } }),
  }
}
