import { registerApi } from '#device'
import { CloudServiceApi } from '../cloud-service-api.ts'

declare module '../../device/facade/api-facade.ts' {
  interface ApiFacade {
    messaging: MessagingApi
  }
}

/** Sends e-mails, text messages, surveys and one-time codes. */
export class MessagingApi extends CloudServiceApi {
  static override readonly apiName = 'messaging'
  private readonly operation = this.load(async () => (await import('./messaging-sdk.ts')).MessagingSdk)

  readonly sendReport = this.operation('SendReport')
  readonly sendEmail = this.operation('SendEmail')
  readonly sendSms = this.operation('SendSms')
  readonly sendOtacEmail = this.operation('SendOtacEmail')
  readonly sendOtacSms = this.operation('SendOtacSms')
  readonly sendSurvey = this.operation('SendSurvey')
  readonly cancelDelayedSending = this.operation('CancelDelayedSending')
  readonly verifyOtac = this.operation('VerifyOtac')
}
registerApi(MessagingApi)
