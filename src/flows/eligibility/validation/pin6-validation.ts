import { OtacVerificationStatus, SmsSendStatus } from '#cloud'
import { apiRoot } from '#device'
import { CloudServiceName, debugLog } from '#shared'
import { createServiceCalls } from '../../toolkit/index.ts'
import { failureOf } from './device-checks.ts'
import { askForValue, hasSkipped, reported, tellDone, type ValidationFlow } from './validation-flow.ts'
import { createValidationReporter, type ServiceFailure } from './validation-reporter.ts'

const log = debugLog('qor:apps:validation:pin6')

/** The caption key of what stands above the field as long as no code is on its way. */
const codeNotSent = 'validations_prompt_code_not_sent'
const plainWords = {
  [codeNotSent]: 'We couldn\'t send you a code. <a class="event" id="resend" href="#">Try again</a>',
}

/** What people write into phone numbers, and the service does not take. */
const separators = /[#_,;\-* ]/g

/** Has a code sent to the customer's phone, and takes no other. A link in the question sends a new one. */
export const pin6ValidationFlow: ValidationFlow<{ result: boolean; skipped: boolean }> = async toolkit => {
  const { input, signal, strings } = toolkit
  const { messaging } = apiRoot.api
  log('flow start')
  const reporter = createValidationReporter(input.logger, signal)
  strings({ english: plainWords })
  const asked = input.inputParser(strings)
  const { description } = asked
  const call = createServiceCalls(toolkit)
  reporter.validationStart(reported(asked))

  const tellFailure = (requestVariant: string, error: ServiceFailure) =>
    asked.externalEvent('serviceError', {
      web_service: { type: CloudServiceName.OTAC, output: { requestVariant }, error },
    })
  let otacId: string | undefined
  let messages = 0
  let tries = 0
  const tellRetry = () => {
    const { id, reportingName, validationFunction: type } = asked
    if (tries > 0)
      asked.externalEvent('eligibilityStepAction', { stepAction: { id, action: 'retry', type, reportingName } })
    tries += 1
  }

  await sendCode()
  for (;;) {
    const code = await askForCode()
    if (code !== undefined && hasSkipped(asked, code)) return { result: false, skipped: true }
    if (code === undefined || otacId === undefined) await sendCode()
    else if (await verify(code, otacId)) break
  }
  reporter.validationEnd(true, reported(asked))
  tellDone(asked, '')
  return { result: true, skipped: false }

  /** A customer who gives up on it comes to the question all the same, where the link sends another code. */
  async function sendCode(): Promise<void> {
    otacId = undefined
    asked.description = codeNotSent
    tries = 0
    await call(async () => {
      messages += 1
      const message = messages
      tellRetry()
      try {
        const msisdn = (asked.msisdn ?? '').replace(separators, '')
        const { smsTemplateId = '' } = asked
        const answer = await messaging.sendOtacSms({ input: { msisdn, smsTemplateId, smsParameters: {} } })
        const status = answer.status ?? SmsSendStatus.ServerError
        if (status !== SmsSendStatus.Ok) throw new Error(status)
        // The answer to an earlier one may come last, and its code no longer counts.
        if (message === messages) {
          otacId = answer.otacId ?? ''
          asked.description = description
        }
        reporter.sendOtacSmsServiceResponse()
      } catch (error) {
        reporter.sendOtacSmsServiceResponse(failureOf(error))
        tellFailure('sms', failureOf(error))
        throw error
      }
    }).catch(() => {})
  }

  /** Nothing when the customer wants a new code instead. */
  async function askForCode(): Promise<string | undefined> {
    let sendAgain = () => {}
    const isUnwanted = new Promise<undefined>(resolve => {
      sendAgain = () => resolve(undefined)
    })
    return toolkit.action(Promise.race([askForValue(toolkit, asked, () => sendAgain()), isUnwanted]))
  }

  async function verify(code: string, otacId: string): Promise<boolean> {
    tries = 0
    const answer = await call(() => {
      tellRetry()
      return messaging.verifyOtac({ input: { code, otacId } })
    }).catch(() => undefined)
    const isVerified = answer?.status === OtacVerificationStatus.Verified
    const error = isVerified ? undefined : { errorCode: 401, message: answer?.status ?? '' }
    reporter.verifyOtacServiceResponse(error)
    if (error) tellFailure('validation', error)
    if (answer && !isVerified) asked.description = asked.failure.description
    return isVerified
  }
}
