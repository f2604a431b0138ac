/*
 * Follows a sale through the device's history: one flow waits for the running trade-in to be paid
 * out, the other matches a finished sale or waits for a session with the customer's code. The
 * waits count down second by second on the preloader, read the history at intervals, and start
 * anew when the customer retries. The timeline flow matches if a matchingSessionFound prompt is
 * configured and polls otherwise. It takes the code, and for a match the phone's number, from
 * earlier results, so those steps have to run before it.
 */
import { sub } from 'date-fns'
import type { TimelineSession } from '#contracts/history'
import {
  type DurationRecord,
  debugLog,
  FlowExitCode,
  SessionStatus,
  SessionType,
  sleep,
  TimelinePassFail,
} from '#shared'
import { TimelineQuery, type TimelineQueryInput } from '../../history/timeline-query.ts'
import { createServiceCalls, ErrorPromptOption, showPrompt } from '../../toolkit/index.ts'
import { finalOfferOf } from '../../trade-in/tradein/summary/recorded-sale.ts'
import type { EligibilityDecision } from '../eligibility-decision.ts'
import { referenceCodeOf } from '../steps/earlier-findings.ts'
import { withoutMilliseconds } from './validation-cache.ts'
import type { ValidationFlow, ValidationToolkit } from './validation-flow.ts'
import { createValidationReporter } from './validation-reporter.ts'

/** How long a sale may take to show up in the device's history, and how often that is read, in milliseconds. */
const usualTime = 12_000
const usualInterval = 1000

/** Where the sale stands that the customer has just made. */
export enum TransactionValidationStatus {
  /**
   * Also holds when the sale has a transaction but no paid price to compare yet.
   */
  Valid,
  /**
   * Covers a missing session as well as one without a transaction id.
   */
  NotFound,
  InvalidFinalPrice,
}

/** Waits until the trade-in has been paid out as it was offered. */
export const transactionValidationFlow: ValidationFlow<{ result: boolean }> = async toolkit => {
  const { input, strings, tx, view, views } = toolkit
  debugLog('qor:apps:validation:pin6')('flow start')
  const asked = input.inputParser(strings)
  const { transactionValidationTimeout = usualTime, timeoutBetweenTimelineRequests = usualInterval } = asked
  const preloader = view(0, views.Preloader, { information: tx(asked.loadingTransactionInfoBody ?? '') })
  const query = runningTradeIn(toolkit)

  // Counts the pauses, not the clock: time spent on reading or on a prompt comes on top of the
  // timeout.
  for (let left = transactionValidationTimeout; ; left -= 1000) {
    if (left <= 0) {
      if (!(await wantsToRetry('transactionNotFound'))) return { result: false }
      left = transactionValidationTimeout
    }
    preloader.update({ timeout: clock(left) })
    // An interval of 3000 within 12000 reads at 12000, 9000, 6000 and 3000. The interval has to
    // divide values that fall in steps of 1000, or reads are skipped.
    if (left % timeoutBetweenTimelineRequests === 0) {
      const [session] = await toolkit.action(TimelineQuery.of(query).execute())
      const status = judge(session)
      if (status === TransactionValidationStatus.Valid) return { result: true }
      if (status === TransactionValidationStatus.InvalidFinalPrice) {
        if (!(await wantsToRetry('transactionPriceIsWrong'))) return { result: false }
        // continue still runs the loop's decrement, so the extra 1000 gives the full timeout back:
        // 13000 becomes 12000.
        left = transactionValidationTimeout + 1000
        continue
      }
    }
    await toolkit.action(sleep(1000))
  }

  function judge(session: TimelineSession | undefined): TransactionValidationStatus {
    const transactionId = session?.validationResults?.find(
      ({ validationId }) => validationId === 'transactionValidation',
    )?.value
    const finalOfferPrice = session && finalOfferOf(session)?.pricesByRedemptionType?.[0]?.price
    if (!session || !transactionId) return TransactionValidationStatus.NotFound
    const information = typeof asked.body === 'string' ? asked.body : ''
    // Judging also updates the screen: as soon as there is a transaction, the customer reads its
    // id and the offered price while the wait goes on.
    preloader.update({ information: tx(information, { transactionId, finalOfferPrice }) })
    const paid = session.saleNotifications?.[0]?.input?.salePrice
    const isRight = paid == null || isWithin(Number(paid), Number(finalOfferPrice ?? 0), asked.priceErrorMargin)
    return isRight ? TransactionValidationStatus.Valid : TransactionValidationStatus.InvalidFinalPrice
  }

  // Any answer but Retry ends the flow with a false result.
  async function wantsToRetry(prompt: string): Promise<boolean> {
    return (await toolkit.action(showPrompt(asked, prompt, toolkit))) === ErrorPromptOption.Retry
  }
}

/** A margin is one number for both sides, or one for each. */
function isWithin(value: number, target: number, margin: unknown): boolean {
  // With a target of 240, a margin of 5 accepts 235 to 245, and { lower: 10 } accepts 230 to 240.
  // Without a margin the price has to be exact.
  const sides = typeof margin === 'object' ? Object(margin) : { lower: margin, upper: margin }
  return target - Number(sides.lower ?? 0) <= value && target + Number(sides.upper ?? 0) >= value
}

interface TimelineValidationResult {
  result: boolean
  /**
   * Comes from the accepted sale's notification; polling leaves it out.
   */
  partnerRef?: string | undefined
  /** Ends the journey. */
  exitCode?: FlowExitCode
}

/** Looks for the sale that the customer's code belongs to: a finished one for them to accept, or the one that goes on. */
export const timelineValidationFlow: ValidationFlow<TimelineValidationResult> = async toolkit => {
  const { action, input, signal, strings, tx, view, views } = toolkit
  const { logger, decision } = input
  debugLog('qor:apps:validation:timeline')('flow start')
  const reporter = createValidationReporter(logger, signal)
  const asked = input.inputParser(strings)
  const { timelineValidationTimeout = usualTime, timeoutBetweenTimelineRequests = usualInterval } = asked
  const referenceCode = decision && referenceCodeOf(decision.results)
  const preloader = view(0, views.Preloader, { information: tx(asked.loadingTimelineInfoBody ?? '') })
  // A prompt that ends without an answer counts as 'close'.
  const ask = async (prompt: string) => (await action(showPrompt(asked, prompt, toolkit))) ?? 'close'
  return asked.prompts?.matchingSessionFound ? match() : poll()

  async function match(): Promise<TimelineValidationResult> {
    const session = { sessionTypesIdsVariants: [{ type: SessionType.Tradein }], additionalKeys: { referenceCode } }
    // Has to fail on an unreadable history, so that the service call can offer a retry. An empty
    // list would pass for a sale that doesn't exist.
    const read = () => TimelineQuery.of({ session }).executeOrFail()
    // A history that can't be read says nothing about the sale.
    const sessions = await createServiceCalls(toolkit)(read).catch(() => undefined)
    if (!sessions) return { result: false, exitCode: FlowExitCode.Close }
    // No session has the code at all: the check fails without a prompt and without closing the
    // journey.
    if (!sessions.some(each => finalOfferOf(each)?.referenceCode === referenceCode)) return { result: false }
    const found = sessions
      .map(each => matchingSale(each, referenceCode, decision, asked.earliestSessionTimePeriod))
      .find(sale => sale !== undefined)
    // The code exists, but not for this phone, not recently enough or without a successful
    // notification. The customer is told, and the journey closes whatever they answer.
    if (!found) {
      reporter.vosTransactionInvalid(await ask('matchingSessionNotFound'))
      return { result: false, exitCode: FlowExitCode.Close }
    }
    const answer = await ask('matchingSessionFound')
    reporter.vosTransactionValid(answer, referenceCode)
    if (answer !== 'accept') return { result: false, exitCode: FlowExitCode.Close }
    return { result: true, partnerRef: found.partnerRef ?? undefined }
  }

  async function poll(): Promise<TimelineValidationResult> {
    const query = runningTradeIn(toolkit, referenceCode)
    // Has no decrement of its own, because the time is taken off after the pause and before the
    // read. That way a last read still happens at 0, before the prompt.
    for (let left = timelineValidationTimeout; ; ) {
      preloader.update({ timeout: clock(left) })
      await action(sleep(1000))
      left -= 1000
      // Without a code nothing is read, and the wait just runs out into the prompt.
      if (referenceCode && left % timeoutBetweenTimelineRequests === 0) {
        // Worked out anew for each read, so the window, one hour unless configured, moves along
        // with the wait.
        const earliest = sub(new Date(), withoutMilliseconds(asked.earliestSessionTimePeriod ?? { hours: 1 }))
        query.time = { earliest: earliest.toISOString() }
        if ((await action(TimelineQuery.of(query).execute())).length > 0) return { result: true }
      }
      if (left > 0) continue
      const answer = await ask('timelineNotFound')
      reporter.connectionError(answer)
      if (answer !== ErrorPromptOption.Retry) return { result: false, exitCode: FlowExitCode.Close }
      left = timelineValidationTimeout
    }
  }
}

/** The trade-in that this journey has begun. */
function runningTradeIn({ input: { logger } }: ValidationToolkit, referenceCode?: string): TimelineQueryInput {
  // Without a trade-in in the logger's context the id stays undefined; String() alone would make
  // it the text 'undefined'.
  const id = logger.getContext(SessionType.Tradein)
  return {
    session: {
      sessionTypesIdsVariants: [{ type: SessionType.Tradein, id: id === undefined ? undefined : String(id) }],
      states: [SessionStatus.InProgress, SessionStatus.Incomplete],
      numberLimit: 1,
      additionalKeys: referenceCode ? { referenceCode } : undefined,
    },
  }
}

/** The sale of this very phone under that code, where the session tells of one that is recent enough. */
function matchingSale(
  session: TimelineSession,
  referenceCode: string | undefined,
  decision: EligibilityDecision | undefined,
  period: DurationRecord | undefined,
) {
  const { sessionInfo, validationResults, saleNotifications } = session
  // Without a period nothing is recent, so no sale matches. A session without a last time counts
  // as one from 1970.
  const isRecent = period && new Date(sessionInfo?.lastTime ?? 0) > sub(new Date(), withoutMilliseconds(period))
  if (finalOfferOf(session)?.referenceCode !== referenceCode || !isRecent) return undefined
  const checked = decision?.results.find(({ id }) => id === 'imeiValidation')
  // The number counts only if its own step passed.
  const imei = checked?.passed ? checked.data?.imei : undefined
  // The check for a value keeps a session without a number from matching a customer without one,
  // as undefined equals undefined.
  const isOfPhone = validationResults?.some(
    ({ validationId, result, value }) =>
      validationId === 'imeiValidation' && result === TimelinePassFail.Pass && value && value === imei,
  )
  if (!isOfPhone) return undefined
  // Undefined when no notification under this code was answered with OK, which the caller treats
  // like no match.
  return saleNotifications?.find(
    ({ input, output }) => input?.referenceCode === referenceCode && output?.status === 'OK',
  )?.input
}

function clock(milliseconds: number): { minutes: number; seconds: number } {
  // Rounded up, so that a started second still shows: 61500 gives 62 seconds, shown as 1 minute
  // and 2 seconds.
  const seconds = Math.ceil(milliseconds / 1000)
  return { minutes: Math.floor(seconds / 60), seconds: seconds % 60 }
}
