import type { TimelineSession } from '#contracts/history'
import type { MsisdnValidationInput } from '../../../history/reports/msisdn-validation-flow.ts'
import type { SmsDetails } from '../tradein-document.ts'
import { checkedIdentifiers, finalOfferOf } from './recorded-sale.ts'

/** The text message with the offer and its code, for the phone number that the customer has confirmed. */
export function quoteSms(
  session: TimelineSession,
  amount: string | undefined,
  { templateId, refCodeParam, amountParam, gradeParam, imeiParam }: SmsDetails,
): MsisdnValidationInput | undefined {
  const { msisdn, checkedImei } = checkedIdentifiers(session)
  const { referenceCode, minimalGrade } = finalOfferOf(session) ?? {}
  if (!msisdn || !templateId || !referenceCode || !refCodeParam || !amount) return undefined
  const parameters = {
    [refCodeParam]: referenceCode,
    ...(amountParam && { [amountParam]: amount }),
    ...(gradeParam && minimalGrade?.code && { [gradeParam]: minimalGrade.code }),
    ...(imeiParam && checkedImei && { [imeiParam]: checkedImei }),
  }
  return { msisdn, templateId, parameters }
}
