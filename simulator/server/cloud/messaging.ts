import { randomInt, randomUUID } from 'node:crypto'
import { type Caller, CloudEndpoint, callerOf, cloudEndpoint } from './endpoint.ts'

/** The report of a session that somebody is to get. */
export interface SentReport {
  timelineContext: { id: string; type: string }
  language?: string
  reportParameters: { customerName?: string; storeName?: string }
}

export interface Mail {
  id: string
  to: string
  subject: string
  /** As ISO text. */
  time: string
  report?: SentReport
}

/** The mails that went out, the latest first, by account. */
const mails = new Map<string, Mail[]>()

/** The one-time codes that were sent and not yet verified, by id. */
const sentCodes = new Map<string, string>()
/** Text messages on their way to the phones of an account. */
const onTheirWay = new Map<string, string[]>()

const now = () => new Date().toISOString()

function sendText({ account }: Caller, text: string): void {
  onTheirWay.set(account, [...(onTheirWay.get(account) ?? []), text])
}

const sent = () => ({ status: 'OK', delayedReference: randomUUID() })

/** Nobody lives at "nowhere.example", and what goes to "broken.example" or to numbers that end in 999 is lost. */
function sendMail({ account }: Caller, mail: Omit<Mail, 'id'>) {
  if (mail.to.endsWith('@nowhere.example')) return { status: 'BAD_TO_ADDRESS' }
  if (mail.to.endsWith('@broken.example')) return { status: 'PROVIDER_ERROR' }
  const { delayedReference: id, status } = sent()
  mails.set(account, [{ id, ...mail }, ...(mails.get(account) ?? [])])
  return { status, delayedReference: id }
}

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
    sendReport({ input }: { input: SentReport & { email: string } }, caller) {
      return sendMail(caller, { to: input.email, subject: 'Your report', time: now(), report: input })
    },
    sendEmail({ input }: { input: { to: string; emailTemplateId: string; sendAt?: string } }, caller) {
      return sendMail(caller, { to: input.to, subject: input.emailTemplateId, time: input.sendAt ?? now() })
    },
    sendSurvey: sent,
    sendOtacEmail: sent,
    cancelDelayedSending({ input }: { input: { delayedReference: string } }, { account }) {
      const others = (mails.get(account) ?? []).filter(({ id }) => id !== input.delayedReference)
      mails.set(account, others)
      return { status: 'OK' }
    },
    sendSms({ input }: { input: { msisdn: string; smsTemplateId: string; smsParameters?: object } }, caller) {
      if (!/^\+?[\d\s()/-]{5,}$/.test(input.msisdn) || input.msisdn.endsWith('000'))
        return { status: 'FORBIDDEN_MSISDN' }
      if (input.msisdn.endsWith('999')) return { status: 'PROVIDER_ERROR' }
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

/** What came for the customer by mail. */
export const mailbox = new CloudEndpoint((request, response) => {
  response.setHeader('Content-Type', 'application/json; charset=utf-8')
  response.end(JSON.stringify(mails.get(callerOf(request).account) ?? []))
})

/** The mobile network: hands a phone the text messages that have come for it. */
export const textMessages = new CloudEndpoint((request, response) => {
  const { account } = callerOf(request)
  response.setHeader('Content-Type', 'application/json; charset=utf-8')
  response.end(JSON.stringify(onTheirWay.get(account) ?? []))
  onTheirWay.delete(account)
})
