import type { TimelineSession } from '#contracts/history'
import { apiRoot, type ContextLogger } from '#device'
import type { SmsDetails } from '../tradein-document.ts'
import { checkedIdentifiers, finalOfferOf } from './recorded-sale.ts'

/** Sends the offer to the phone number that the customer has confirmed, with its code. */
export async function sendQuoteSms(
  session: TimelineSession,
  amount: string | undefined,
  { templateId, refCodeParam, amountParam, gradeParam, imeiParam }: SmsDetails,
  logger: ContextLogger,
): Promise<void> {
  const { msisdn, checkedImei } = checkedIdentifiers(session)
  const { referenceCode, minimalGrade } = finalOfferOf(session) ?? {}
  if (!msisdn || !templateId || !referenceCode || !refCodeParam || !amount) return
  const smsParameters = {
    [refCodeParam]: referenceCode,
    ...(amountParam && { [amountParam]: amount }),
    ...(gradeParam && minimalGrade?.code && { [gradeParam]: minimalGrade.code }),
    ...(imeiParam && checkedImei && { [imeiParam]: checkedImei }),
  }
  await apiRoot.api.messaging.sendSms({ input: { msisdn, smsTemplateId: templateId, smsParameters } }, logger)
}
