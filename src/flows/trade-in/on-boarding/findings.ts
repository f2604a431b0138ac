/*
 * Gathers, while the introduction is already on screen, the phone's details, an earlier session, a
 * bonus and quotes, and turns them into a partial input that updates the page. Phone, session and
 * bonus are read side by side; quotes come afterwards because they need the session and the
 * phone's name. Failed reads of the session or the quotes are logged and left out, but a failure
 * to read the phone itself rejects, and the caller then falls back on nothingFound. Once the
 * introduction is over, historyOf condenses the findings for the flows that follow.
 */
import type { TimelineSession } from '#contracts/history'
import type { Device } from '#device'
import { sessionTypeByTypename } from '#shared'
import type { DecidingSession } from '../../eligibility/eligibility-decision.ts'
import type { NoFramework } from '../../eligibility/steps/step-flow.ts'
import { createTimelineSessionLookup, type FoundSession } from '../../self-help/redirect/session-lookup.ts'
import { captionsOfModel, createFlowLogger, gatherDeviceDetails, readOr } from '../../toolkit/index.ts'
import { createQuoteService, type QuotedOffer } from '../quotes/quote-service.ts'
import { createTradeinApiClient, noDeviceCode } from '../quotes/tradein-api-client.ts'
import { queryOnBoardingDevice } from './device-details.ts'
import { onBoardingDocument } from './on-boarding-document.ts'
import type { OnBoardingResult, OnBoardingToolkit } from './on-boarding-flow.ts'
import { type Introduction, type OnBoardingInput, onBoardingAdditionalInput } from './on-boarding-input.ts'
import { OnBoardingTextKey } from './on-boarding-words.ts'

const log = createFlowLogger(onBoardingDocument.name)

/** What the introduction reads of the phone and its history while it shows. */
export interface Findings {
  /**
   * Stays undefined where the history predicate said no, or where nothing was found.
   */
  earlier?: FoundSession | undefined
  bonus?: unknown
  input: Partial<OnBoardingInput>
  /** What the phone is worth could not be found out. */
  isUnread?: boolean
}

/** Whatever can't be read, the way on must open. */
export const nothingFound: Findings = { input: { loadingQuote: false }, isUnread: true }

/** Finds out what the phone is worth, and what was offered for it before. What can't be read is left out. */
export async function readFindings(
  { externalEvent, input, strings, tx }: OnBoardingToolkit,
  introduction: Introduction,
  initial: OnBoardingInput,
  loadTexts: () => void,
): Promise<Findings> {
  const { document, variant } = introduction
  const { decision, device, noFramework } = input
  const { bonusPerOfferValue, decisionPointPredicates, history, settings } = variant.journeyOverrides
  const lookup = await createTimelineSessionLookup(
    { journeyOverrides: { options: {} as never, history, decisionPointPredicates } },
    document.historySessions,
    device,
    { tx, strings },
  )
  // The session lookup has its own catch, so its failure doesn't reject the whole group and lose
  // the phone's details.
  const [phone, earlier, bonus] = await Promise.all([
    queryOnBoardingDevice(device),
    decision.makeDecision(false, lookup.runHistoryPredicate())
      ? lookup.getTimelineSession().catch(log.logError)
      : undefined,
    bonusPerOfferValue && readOr(undefined, () => readBonus(device, noFramework), 15_000),
  ])
  // The history brings texts of its own.
  loadTexts()
  // Has to follow loadTexts, which would otherwise put the general description in after the one
  // for this model.
  strings(captionsOfModel(document.strings, OnBoardingTextKey.OnBoardingDescription, phone.model))
  // The same decision object travels on in the introduction, so the earlier results are in it
  // before the page's input is built below.
  if (earlier) decision.addTimelineResults(earlier.session as DecidingSession)

  const events = {
    onBoardingTradeinDetails: (initialOffer: object, previousQuote: object) =>
      externalEvent('onBoardingStart', { onboardingType: 'tradeinOnboarding', initialOffer, previousQuote }),
  }
  const quoteService = createQuoteService(device, { tx }, document.icons, undefined, events, noFramework)
  const session = earlier?.session as { latestOffer?: QuotedOffer[] } | undefined
  // Three outcomes are told apart: quotes that were read leave isBought true and isUnread false;
  // the noDeviceCode error turns isBought false, which is an answer about the phone; another error
  // leaves isBought true and sets isUnread, since nothing was learned.
  let isBought = true
  let isUnread = false
  const quotes = settings.showQuotes
    ? await quoteService.quotes(session, phone.name, !settings.showActiveQuoteMissingRefCode).catch((error: Error) => {
        log.logError(error)
        isBought = error.message !== noDeviceCode
        isUnread = isBought
        return undefined
      })
    : undefined
  const found = onBoardingAdditionalInput(introduction, initial, phone, quotes, bonus, isBought)
  return { earlier: earlier ?? undefined, bonus, input: found, isUnread }
}

/**
 * Takes the first offer that carries a bonus; without one the answer is undefined, and historyOf
 * then leaves the key out.
 */
async function readBonus(device: Device, noFramework: NoFramework | undefined): Promise<unknown> {
  const { deviceInfo } = await gatherDeviceDetails(device, undefined, noFramework)
  const client = await createTradeinApiClient({ deviceInfo: { ...deviceInfo } })
  return (await client.initialPriceOffers()).find(offer => offer.bonusPerOfferValue)?.bonusPerOfferValue
}

/** The earlier journey that was found, as the flows that follow are told of it. */
export function historyOf({ earlier, bonus }: Findings = nothingFound): OnBoardingResult['history'] {
  // The empty session stands in so that the lookups below need no guards; its missing type name
  // finds no session type, which ends in undefined.
  const session: TimelineSession = earlier?.session ?? {}
  const type = sessionTypeByTypename[session.__typename ?? '']
  if (!earlier || !type) return undefined
  const validations = [...(session.validationResults ?? []), ...(session.eligibility?.validations ?? [])]
  // Results of the session itself come first in the list, so they win over those of its
  // eligibility part when both hold this id.
  const fmip = validations.find(({ validationId }) => validationId === 'imeiValidationFMiP')?.value
  return {
    expired: earlier.expired,
    type,
    sessionId: session.sessionInfo?.id ?? undefined,
    validatedFmipImei: fmip ? String(fmip) : undefined,
    ...(bonus !== undefined && { bonusPerOfferValue: bonus }),
  }
}
