import type { TranslateableString } from '#contracts'
import { createTemplateScope, formatDate } from '#shared'
import type { RecordedCheck } from '../../../eligibility/summary/recorded-check.ts'
import type { QuotedOffer } from '../../quotes/quote-service.ts'
import { TradeinTextKey as Key, TradeinPromptId } from '../tradein-words.ts'
import type { SummaryVerdict } from './judge-sale.ts'
import { checkedIdentifiers } from './recorded-sale.ts'
import {
  promptOf,
  type SummaryContext,
  type SummaryInput,
  type TradeinSummaryRequest,
  textsOf,
} from './summary-context.ts'

/** What is paid for the phone, by the ways to be paid, and the code for it. */
export function offersOf(
  context: SummaryContext,
  { acceptedPrices, summaryOverride }: TradeinSummaryRequest,
  { passed, offer }: SummaryVerdict,
  { session }: RecordedCheck,
): Partial<SummaryInput> {
  const { document, phone, quoteService, tx } = context
  const { summary } = document
  if (!offer) return {}
  const text = textsOf(tx)
  const name = phone.friendlyName || phone.model || ''
  const capacity = phone.capacity ? String(phone.capacity) : ''
  const fourth = summary.quoteFourthOption
  const hasFourth = fourth && (fourth.listedDevicesForAnnual?.includes(phone.model ?? '') ?? true)
  const usesOwn = (summaryOverride?.success ?? summary.success).useExternalReference
  const partnerRef = usesOwn ? session.saleNotifications?.[0]?.input?.partnerRef : undefined
  const { RedemptionFourOptionsExplanation, RedemptionOptionExplanation } = TradeinPromptId
  const explanation = promptOf(context, hasFourth ? RedemptionFourOptionsExplanation : RedemptionOptionExplanation)
  const description =
    !passed && text.exists(Key.SummaryPartialQuotesDescription)
      ? Key.SummaryPartialQuotesDescription
      : Key.SummaryQuotesDescription
  const named = phoneScope(context, session)
  return {
    quotes: quoteService
      .summaryQuotes(name, offer, summary.quoteStrings, summary.useVoucherLayout, capacity)
      .map(({ icon: _, ...quote }) => quote),
    quotesExplainedCaption: text.exists(Key.SummaryRedemptionOptionExplanation)
      ? tx(Key.SummaryRedemptionOptionExplanation)
      : undefined,
    quotesExplainedPrompt: explanation,
    quotesHeader: {
      title: tx(Key.SummaryQuotesTitle, named),
      description: [
        ...changedPrices(context, offer, acceptedPrices),
        withExpiry(tx(description, named), offer.expiry ? formatDate(offer.expiry, summary.expiryDateFormat) : ''),
      ].join(' '),
    },
    quotesReferenceCode: offer.referenceCode
      ? {
          code: partnerRef ?? offer.referenceCode,
          title: tx(Key.SummaryReferenceCodeTitle),
          description: tx(Key.SummaryReferenceCodeDescription),
          expiration: quoteService.timeLeft(offer.expiry),
        }
      : undefined,
    quoteFourthOption:
      fourth && hasFourth
        ? {
            icon: fourth.icon,
            title: text.of(fourth.title, { model: fourth.model ? tx(fourth.model) : name, capacity }),
            description: text.of(fourth.description),
          }
        : undefined,
  }
}

/** The phone that an offer is for, which may have made room for another. */
export function phoneScope({ phone }: SummaryContext, session?: RecordedCheck['session']): object {
  const { friendlyName, model = '' } = phone
  return createTemplateScope({ model: friendlyName || model, imei: checkedIdentifiers(session).imei ?? phone.imei })
}

/** What the customer had agreed to and is now paid differently, in each way to be paid. */
function changedPrices(
  { document, phone, quoteService, tx }: SummaryContext,
  { pricesByRedemptionType: prices }: QuotedOffer,
  acceptedPrices: QuotedOffer['pricesByRedemptionType'],
) {
  const quoteOf = (price: NonNullable<typeof prices>[number]) =>
    quoteService.summaryQuotes(phone.model ?? '', { pricesByRedemptionType: [price] }, document.summary.quoteStrings)[0]
  return (prices ?? []).flatMap(price => {
    const accepted = acceptedPrices?.find(({ redemptionType }) => redemptionType === price.redemptionType)
    const [now, before] = [quoteOf(price), accepted && quoteOf(accepted)]
    if (!now || !before || now.value === before.value) return []
    return tx(Key.SummaryPriceChanged, { way: String(now.title) || now.model, now: now.value, before: before.value })
  })
}

/** The caption has places for the date that are no ordinary placeholders. */
const withExpiry = (caption: TranslateableString, date: string) => String(caption).replaceAll('${expDate}', date)
