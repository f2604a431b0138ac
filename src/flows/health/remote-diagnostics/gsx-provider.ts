import {
  RemoteDiagnosticsCompletionStatus as Completion,
  RemoteDiagnosticsResult,
  RemoteDiagnosticsTestResult,
  RemoteDiagnosticsStatus as Status,
} from '#cloud'
import { apiRoot } from '#device'
import { type Deferred, deferred, sleep, within } from '#shared'
import {
  type GsxCategoryResult,
  type GsxExitCode,
  mapGsxStatusToExit,
  readCategoryResult,
  unknownOutcome,
} from './gsx-results.ts'

/** How often a phone that the provider can't see yet is asked for anew. */
const mostRestarts = 25
/** How long the service may be silent before the customer is asked whether to wait for it, in milliseconds. */
const patience = 15_000
/** How long it may answer that no test is in progress, while one should be, before the customer is asked that. */
const patienceWithIdle = 120_000

/**
 * The tests of the iPhone's maker, for the phone with this IMEI. Nothing is asked any more once the signal has aborted. `waitsOn`
 * finds out whether the customer waits for a service that tells nothing; it gets the next news, with which the question is over.
 */
export function createGsxProvider(
  imei: string,
  signal: AbortSignal,
  waitsOn: (nextNews: Promise<void>) => Promise<boolean>,
) {
  const { qorCloud } = apiRoot.api.deviceManager.defaultDevice.api
  const start = (providerId: string) => ask(qorCloud.remoteDiagnosticsStartCategory(imei, providerId))
  const readStatus = () => ask(within(patience, qorCloud.remoteDiagnosticsGetRealTimeDiagnosticsStatus(imei)))
  /** When the newest run began that was there before. Whatever is no newer tells of an earlier one. */
  let lastStart: string | null | undefined
  /** The customer waits no longer. */
  let isGivenUp = false
  const givenUp = deferred<undefined>()

  async function readNewestRun() {
    const { sessions } = await ask(qorCloud.remoteDiagnosticsGetDiagnosticsHistory(imei, 1))
    return sessions?.[0]
  }

  async function readNewRun(providerId: string) {
    const newest = await readNewestRun()
    return newest?.startTime !== lastStart && newest?.category?.providerId === providerId ? newest : undefined
  }

  /** Asks for the status until something comes of it, or the customer has had enough of a service that tells nothing. */
  async function poll<Outcome>(
    judge: (answer: Awaited<ReturnType<typeof readStatus>>) => Promise<Outcome | undefined>,
    isNews = isAnswered,
  ): Promise<Outcome | undefined> {
    let lastAnswer = Date.now()
    let lastNews = lastAnswer
    let question: (Deferred<void> & { isOverWith: typeof isNews }) | undefined
    for (;;) {
      const answer = await Promise.race([readStatus(), givenUp.promise])
      if (signal.aborted) return new Promise(() => {})
      if (!answer) return undefined
      if (isAnswered(answer)) lastAnswer = Date.now()
      if (isNews(answer)) lastNews = Date.now()
      const isSilent = Date.now() - lastAnswer >= patience
      if (question?.isOverWith(answer)) question.resolve()
      else if (!question && (isSilent || Date.now() - lastNews >= patienceWithIdle)) {
        question = { ...deferred(), isOverWith: isSilent ? isAnswered : isNews }
        void waitsOn(question.promise).then(waits => {
          lastAnswer = lastNews = Date.now()
          question = undefined
          if (waits) return
          isGivenUp = true
          givenUp.resolve(undefined)
        })
      }
      const outcome = await judge(answer)
      if (outcome !== undefined) return outcome
    }
  }

  return {
    getCategories: () => ask(qorCloud.remoteDiagnosticsGetCategories(imei)),

    /** Starts the first category and waits until the phone is at it. Answers why not, if that fails. */
    async begin(providerId: string): Promise<GsxExitCode | undefined> {
      lastStart = (await readNewestRun())?.startTime
      const { status } = await start(providerId)
      if (status !== Status.Ok) return mapGsxStatusToExit(status)
      let restarts = 0
      const failure = await poll(async answer => {
        if (answer.category?.providerId === providerId) {
          if (answer.completionStatus === Completion.InProgress) return 'begun'
          // While the service was silent, the category may have begun and ended.
          if (answer.completionStatus === Completion.Completed && (await readNewRun(providerId))) return 'begun'
        }
        if (answer.status === Status.NoDataForDevice) {
          if (restarts === mostRestarts) return answer.status
          restarts += 1
          await start(providerId)
        }
        await sleep(answer.status === Status.Ok ? 300 : 1000, signal)
        return undefined
      })
      return failure === 'begun' ? undefined : mapGsxStatusToExit(failure ?? Status.ServerError)
    },

    /** Follows a category until it is over, and answers what came of it. A start that fails is told by an error. */
    async run(providerId: string, hasBegun: boolean): Promise<Omit<GsxCategoryResult, 'gsxId' | 'qorId'>> {
      if (isGivenUp) return unknownOutcome
      if (!hasBegun) {
        const { status } = await start(providerId)
        if (status !== Status.Ok) throw new Error(`The category "${providerId}" did not start: ${status}`)
      }
      await poll(async answer => {
        const completion = answer.completionStatus ?? Completion.Aborted
        // Of a phone that it has lost, the service names no category.
        if (isAnswered(answer) && (answer.category?.providerId ?? providerId) === providerId) {
          if (completion === Completion.NoTestInProgress) await sleep(4000, signal)
          else if (completion !== Completion.InProgress) return completion
          await sleep(300, signal)
        } else await sleep(1000, signal)
        return undefined
      }, isUnderWay)
      const newest = isGivenUp ? undefined : await readNewRun(providerId)
      if (!newest) return unknownOutcome
      lastStart = newest.startTime
      const result = newest.result ?? RemoteDiagnosticsResult.Failure
      const tests = (newest.tests ?? []).map(({ code, name, result }) => ({
        code: code ?? '',
        name: name ?? '',
        result: result ?? RemoteDiagnosticsTestResult.Cancel,
      }))
      return { status: readCategoryResult(result), result, tests }
    },
  }
}

export type GsxProvider = ReturnType<typeof createGsxProvider>

/** Whether the service has told how the phone stands, if only that it doesn't see it. */
const isAnswered = ({ status }: { status: Status }) => status === Status.Ok || status === Status.NoDataForDevice

/** Whether it has told more than that nothing is going on. */
const isUnderWay = (answer: { status: Status; completionStatus?: Completion | null }) =>
  isAnswered(answer) && answer.completionStatus !== Completion.NoTestInProgress

/** The service's answer. A call that fails, or brings none, has a status, too. */
async function ask<Answer extends { status: Status | null }>(
  call: Promise<Answer | undefined>,
): Promise<Partial<Omit<Answer, 'status'>> & { status: Status }> {
  try {
    const answer = await call
    return { ...answer, status: answer?.status ?? Status.ServerError } as Awaited<ReturnType<typeof ask<Answer>>>
  } catch (error) {
    const known = Object.values(Status).find(each => error instanceof Error && error.message === each)
    return { status: known ?? Status.ServerError } as Awaited<ReturnType<typeof ask<Answer>>>
  }
}
