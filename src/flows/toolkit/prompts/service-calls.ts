import type { FlowToolkit } from '#engine'
import { UnansweredError } from '#native'
import { whenAborted, within } from '#shared'
import {
  closeAction,
  type ErrorDetails,
  type ErrorPromptConfig,
  loadErrorHandling,
  showErrorPrompt,
} from './error-prompt.ts'
import { ErrorPromptOption } from './error-texts.ts'
import { createPreloaderHelper } from './preloader.ts'
import { Slot } from './slots.ts'

/** A service has not answered in time. */
export class TimeUpError extends UnansweredError {
  override name = 'TimeUpError'

  constructor() {
    super('TIMEOUT')
  }
}

export interface CallOptions {
  /** How long an answer may take, in milliseconds. */
  timeLimit?: number
  /** How often the customer may try again. */
  retries?: number
  /** Whether another try could help after this error. */
  canRetry?(error: unknown): boolean
  /** Whether the request may be sent again after it ended with this error. Otherwise another try finds the same error. */
  canSendAgain?(error: unknown): boolean
  /** What this error means to the customer: a caption key, or one with what fills it. */
  describe?(error: unknown, isRetryOffered: boolean): string | Pick<ErrorDetails, 'description' | 'values'> | undefined
  /** Sees to the cause of an error. Where it answers true, the call is made again without a question. */
  mend?(error: unknown): Promise<boolean>
  /** Hears the way on that the customer chose after this error. */
  onAnswer?(answer: string | undefined, error: unknown): void
  /** Tells the customer neither of the call nor of its failure. */
  isSilent?: boolean
  /** Ends what belongs to the call: give it the signal of the page that makes it. Otherwise it lasts as long as the flow. */
  signal?: AbortSignal
}

/**
 * Makes calls of services that the customer waits for, with one loading view for all of them. Where a call fails or takes too
 * long, the customer reads it and may try again; the last error is then thrown.
 *
 *     const call = createServiceCalls(toolkit)
 *     const { shipmentId } = await call(() => api.logistics.createShipment({ input }), { retries: 1 })
 */
export function createServiceCalls(
  toolkit: Pick<FlowToolkit, 'action' | 'signal' | 'strings' | 'tx' | 'view' | 'views'>,
) {
  const preloader = createPreloaderHelper(toolkit, Slot.Loader)
  let running = 0
  let lastQuestion: Promise<unknown> = Promise.resolve()
  /** How often the customer chose to try again. */
  let timesRetried = 0
  let errorHandling: Promise<ErrorPromptConfig> | undefined

  return async function call<Value>(request: () => PromiseLike<Value>, options: CallOptions = {}): Promise<Value> {
    const {
      timeLimit = 15_000,
      retries = Number.POSITIVE_INFINITY,
      canRetry = () => true,
      canSendAgain = () => true,
    } = options
    const { signal = toolkit.signal, isSilent = false } = options
    let sent: Promise<{ value: Value }> | undefined

    for (let triesLeft = retries; ; triesLeft -= 1) {
      try {
        // What was only late may still come: sending it again could order everything twice.
        sent ??= send()
        return await waitFor(sent)
      } catch (error) {
        if (await options.mend?.(error)) continue
        if (isSilent || !(await triesAgain(error, triesLeft > 0 && canRetry(error)))) throw error
      }
    }

    function send(): Promise<{ value: Value }> {
      const answer = (async () => ({ value: await request() }))()
      answer.catch(error => {
        if (canSendAgain(error)) sent = undefined
      })
      return answer
    }

    async function waitFor(answer: Promise<{ value: Value }>): Promise<Value> {
      const stopLoading = isSilent ? undefined : showLoading(signal)
      try {
        const inTime = await toolkit.action(within(timeLimit, answer), signal)
        if (!inTime) throw new TimeUpError()
        return inTime.value
      } finally {
        stopLoading?.()
      }
    }

    /** Calls that fail together are told of one after another, until the customer tries again: that means them all. */
    async function triesAgain(error: unknown, isOffered: boolean): Promise<boolean> {
      const retriedBefore = timesRetried
      const question = lastQuestion.then(async () => {
        if (signal.aborted) return undefined
        if (isOffered && timesRetried > retriedBefore) return ErrorPromptOption.Retry
        const answer = await explain(error, isOffered)
        if (answer === ErrorPromptOption.Retry) timesRetried += 1
        options.onAnswer?.(answer, error)
        return answer
      })
      lastQuestion = question
      return (await toolkit.action(question, signal)) === ErrorPromptOption.Retry
    }

    async function explain(error: unknown, isRetryOffered: boolean): Promise<string | undefined> {
      errorHandling ??= loadErrorHandling()
      const config = await errorHandling
      const actions = isRetryOffered ? config.actions : [closeAction]
      const told = options.describe?.(error, isRetryOffered)
      const meaning = typeof told === 'string' ? { description: told } : told
      return showErrorPrompt(toolkit, { ...config, actions }, { error, signal, ...meaning })
    }
  }

  function showLoading(signal: AbortSignal): () => void {
    running += 1
    preloader.show()
    const stop = () => {
      running -= 1
      if (running === 0) preloader.remove()
    }
    const forget = whenAborted(signal, stop)
    return () => {
      forget()
      stop()
    }
  }
}
