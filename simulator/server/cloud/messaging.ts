import { randomInt, randomUUID } from 'node:crypto'
import { type Caller, CloudEndpoint, callerOf, cloudEndpoint } from './endpoint.ts'

/** The one-time codes that were sent and not yet verified, by id. */
const sentCodes = new Map<string, string>()
/** Text messages on their way to the phones of an account. */
const onTheirWay = new Map<string, string[]>()

function sendText({ account }: Caller, text: string): void {
  onTheirWay.set(account, [...(onTheirWay.get(account) ?? []), text])
}

const sent = () => ({ status: 'OK', delayedReference: randomUUID() })

/** Sends messages. Text messages really come: to the phone that had them sent. */
export const messaging = cloudEndpoint(
  `
  scalar SendReportInput
  scalar SendEmailInput
  scalar SendSmsInput
  scalar SendOtacEmailInput
  scalar SendOtacSmsInput
  scalar SendSurveyInput
  scalar CancelDelayedSendingInput
  scalar VerifyOtacInput

  type Query { verifyOtac(input: VerifyOtacInput!): Verification }
  type Verification { status: String }
  type Mutation {
    sendReport(input: SendReportInput!): Sent
    sendEmail(input: SendEmailInput!): Sent
    sendSms(input: SendSmsInput!): Sent
    sendOtacEmail(input: SendOtacEmailInput!): Sent
    sendOtacSms(input: SendOtacSmsInput!): Sent
    sendSurvey(input: SendSurveyInput!): Sent
    cancelDelayedSending(input: CancelDelayedSendingInput!): Sent
  }
  type Sent { status: String errorMessage: String delayedReference: String otacId: String }
`,
  {
    sendReport: sent,
    sendEmail: sent,
    sendSurvey: sent,
    sendOtacEmail: sent,
    cancelDelayedSending: () => ({ status: 'OK' }),
    sendSms({ input }: { input: { smsTemplateId: string; smsParameters?: object } }, caller) {
      const values = Object.values(input.smsParameters ?? {}).join(', ')
      sendText(caller, [input.smsTemplateId, values].filter(Boolean).join(': '))
      return { status: 'OK' }
    },
    sendOtacSms(_: object, caller) {
      const code = String(randomInt(100_000, 1_000_000))
      const otacId = randomUUID()
      sentCodes.set(otacId, code)
      sendText(caller, `${code} is your code for Quillor`)
      return { status: 'OK', otacId }
    },
    verifyOtac({ input: { code, otacId } }: { input: { code: string; otacId: string } }) {
      if (!sentCodes.has(otacId)) return { status: 'ERROR_UNKNOWN_OTAC_ID' }
      if (sentCodes.get(otacId) !== code) return { status: 'ERROR_INCORRECT' }
      sentCodes.delete(otacId)
      return { status: 'VERIFIED' }
    },
  },
)

/** The mobile network: hands a phone the text messages that have come for it. */
export const textMessages = new CloudEndpoint((request, response) => {
  const { account } = callerOf(request)
  response.setHeader('Content-Type', 'application/json; charset=utf-8')
  response.end(JSON.stringify(onTheirWay.get(account) ?? []))
  onTheirWay.delete(account)
})
