import {
  RemoteDiagnosticsCompletionStatus as Completion,
  RemoteDiagnosticsResult,
  RemoteDiagnosticsTestResult,
  RemoteDiagnosticsStatus as Status,
} from '#cloud'
import { apiRoot } from '#device'
import { sleep } from '#shared'
import {
  type GsxCategoryResult,
  type GsxExitCode,
  mapGsxStatusToExit,
  readCategoryResult,
  unknownOutcome,
} from './gsx-results.ts'

/** How often a phone that the provider can't see yet is asked for anew. */
const mostRestarts = 25
/** How long the service may fail before the flow gives up on it, in milliseconds. */
const patience = 5 * 60 * 1000

/** The tests of the iPhone's maker, for the phone with this IMEI. Nothing is asked any more once the signal has aborted. */
export function createGsxProvider(imei: string, signal: AbortSignal) {
  const { qorCloud } = apiRoot.api.deviceManager.defaultDevice.api
  const start = (providerId: string) => ask(qorCloud.remoteDiagnosticsStartCategory(imei, providerId))
  const readStatus = () => ask(qorCloud.remoteDiagnosticsGetRealTimeDiagnosticsStatus(imei))
  /** When the newest run began that was there before. Whatever is no newer tells of an earlier one. */
  let lastStart: string | null | undefined

  async function readNewestRun() {
    const { sessions } = await ask(qorCloud.remoteDiagnosticsGetDiagnosticsHistory(imei, 1))
    return sessions?.[0]
  }

  /** Asks for the status until something comes of it, or the service has failed for too long. */
  async function poll<Outcome>(
    judge: (answer: Awaited<ReturnType<typeof readStatus>>) => Promise<Outcome | undefined>,
  ): Promise<Outcome | undefined> {
    let lastAnswer = Date.now()
    while (Date.now() - lastAnswer < patience) {
      const answer = await readStatus()
      if (signal.aborted) return new Promise(() => {})
      if (answer.status === Status.Ok || answer.status === Status.NoDataForDevice) lastAnswer = Date.now()
      const outcome = await judge(answer)
      if (outcome !== undefined) return outcome
    }
    return undefined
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
        if (answer.category?.providerId === providerId && answer.completionStatus === Completion.InProgress)
          return 'begun'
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
      if (!hasBegun) {
        const { status } = await start(providerId)
        if (status !== Status.Ok) throw new Error(`The category "${providerId}" did not start: ${status}`)
      }
      await poll(async answer => {
        const completion = answer.completionStatus ?? Completion.Aborted
        if (answer.status === Status.Ok && answer.category?.providerId === providerId) {
          if (completion === Completion.NoTestInProgress) await sleep(4000, signal)
          else if (completion !== Completion.InProgress) return completion
          await sleep(300, signal)
        } else await sleep(1000, signal)
        return undefined
      })
      const newest = await readNewestRun()
      const isNew = newest !== undefined && newest.startTime !== lastStart
      lastStart = newest?.startTime ?? lastStart
      if (!isNew || newest.category?.providerId !== providerId) return unknownOutcome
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

/** The service's answer. A call that fails has a status, too. */
async function ask<Answer extends { status: Status | null }>(
  call: Promise<Answer>,
): Promise<Partial<Omit<Answer, 'status'>> & { status: Status }> {
  try {
    const answer = await call
    return { ...answer, status: answer.status ?? Status.ServerError }
  } catch (error) {
    const known = Object.values(Status).find(each => error instanceof Error && error.message === each)
    return { status: known ?? Status.ServerError } as Awaited<ReturnType<typeof ask<Answer>>>
  }
}
