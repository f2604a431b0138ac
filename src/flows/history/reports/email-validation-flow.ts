import { EmailReportStatus as Status } from '#cloud'
import type { ContextLogger } from '#device'
import type { FlowProcedure } from '#engine'
import { ValidationType } from '#shared'
import {
  askForText,
  createFlowLogger,
  createSharedFlowsReporter,
  EmailErrorTextKey,
  MissingMessageErrorTextKey,
} from '../../toolkit/index.ts'
import { type EmailReportInput, sendEmailReport } from './senders.ts'
import { openWebShare, unsure } from './web-share.ts'
import { WebSharePromptType as Prompt, webShareDocument } from './web-share-document.ts'

export interface EmailValidationInput {
  /** As the caller knows it; may be empty. */
  emailAddress?: string | undefined
  customerName?: string | undefined
  /** Asks the customer for the address, or to confirm it. */
  promptForEmailValidation?: boolean | undefined
  reportInput: EmailReportInput
  logger?: ContextLogger | undefined
  /** False only makes sure of the address. */
  sendMail?: boolean | undefined
  sendPdfMail?: boolean | undefined
}

const log = createFlowLogger(webShareDocument.name)

/** What the customer is told, by how the service answered. Of all others there is nothing to send. */
export const emailErrorTextByStatus: Partial<Record<string, string>> = {
  [Status.NoTemplate]: EmailErrorTextKey.EmailNoTemplate,
  [Status.NoProvider]: EmailErrorTextKey.EmailNoProvider,
  [Status.BadToAddress]: EmailErrorTextKey.EmailBadAddress,
  [Status.ServerError]: EmailErrorTextKey.EmailServerError,
  [Status.BadTemplateParameter]: EmailErrorTextKey.EmailServerError,
  [Status.ProviderError]: EmailErrorTextKey.EmailServerError,
  BAD_SEND_AT_PARAMETER: EmailErrorTextKey.EmailServerError,
}

/** Makes sure of an e-mail address and has the report of a session sent there. */
export const emailValidationFlow: FlowProcedure<EmailValidationInput, { emailAddress: string }> = async toolkit => {
  const { input, tx } = toolkit
  const { emailAddress: known = '', customerName, promptForEmailValidation, sendMail = true, sendPdfMail } = input
  const share = await openWebShare(toolkit)
  const reporter = createSharedFlowsReporter(input.logger)
  reporter.webShareStart({ customerName, emailAddress: known }, {})
  let { email } = input.reportInput

  if (!known && share.find(Prompt.NoEmailProvided)) {
    reporter.webSharePrompt(Prompt.NoEmailProvided)
    await share.show(Prompt.NoEmailProvided)
    reporter.webShareEnd('')
  }
  const question = promptForEmailValidation ? share.find(Prompt.EmailValidationNoInput) : undefined
  if (question) {
    reporter.webSharePrompt(Prompt.EmailValidationNoInput)
    const value = { validationFunction: ValidationType.Email, strings: { defaultValue: known } }
    email = (await askForText(question, toolkit, value)) ?? ''
  } else if (promptForEmailValidation) {
    log.error('missing emailValidationNoInput. skipping promptForEmailValidation')
  }
  // Whoever was asked for an address and gave none does without the report.
  if (sendMail && (email || !question)) await send()
  reporter.webShareEnd(email)
  return { emailAddress: email }

  async function send(): Promise<void> {
    if (!email) {
      await share.show(Prompt.EmailNotSent)
      return
    }
    // The address that was known before is of no concern to whoever gets the report.
    const reportParameters = { ...input.reportInput.reportParameters, emailAddress: email }
    const { status, errorMessage, isUnsure } = await share.whileSending(() =>
      sendEmailReport({ ...input.reportInput, reportParameters, email }, reporter, sendPdfMail),
    )
    if (status === Status.Ok) {
      await share.show(Prompt.EmailSent)
      return
    }
    if (errorMessage) log.error(`EMAIL API ERROR MESSAGE: ${errorMessage}`)
    const text = emailErrorTextByStatus[status] ?? MissingMessageErrorTextKey.ErrorMessageEmail
    await share.show(Prompt.EmailNotSent, isUnsure ? unsure : { description: String(tx(text)) })
  }
}
