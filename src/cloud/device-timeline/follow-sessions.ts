import type { TimelineSession } from '#contracts/history'
import { debugLog, SessionStatus, sessionTypeByTypename, sleep } from '#shared'
import type { DeviceTimelineApi, TimelineQueryVariables } from './device-timeline-api.ts'
import type { TimelineQueryEmitter } from './timeline-query-emitter.ts'

const log = debugLog('qor:vantrel:api:deviceTimeline')

/** In milliseconds: how long until the history is read again for a session that goes on, or for one to begin. */
const whileSessionRuns = 1000
const untilSessionBegins = 3000

/** These are shown even when nothing is known but that they took place. */
const alwaysShown = ['SessionWipe', 'SessionEligibility']
/** The kind, the session, the customer and the phone: whatever a journey found comes on top of them. */
const sharedMembers = 4

/** The sessions that have something to show, and whether the history could be read at all. */
export async function readSessions(api: DeviceTimelineApi, variables: TimelineQueryVariables) {
  const answer = await api.getTimelineSessions(variables)
  const sessions = answer?.sessions ?? []
  return {
    hasFailed: answer === null,
    sessions: sessions.filter(
      session => alwaysShown.includes(session.__typename ?? '') || Object.keys(session).length > sharedMembers,
    ),
  }
}

export const isRunning = ({ sessionInfo }: TimelineSession) =>
  sessionInfo?.state === SessionStatus.InProgress && Boolean(sessionInfo.id)

/** Answers a query on its emitter. */
export async function internalQuery(
  api: DeviceTimelineApi,
  variables: TimelineQueryVariables,
  emitter: TimelineQueryEmitter,
  realtime = false,
): Promise<void> {
  const isStopped = listenForStop(emitter)
  try {
    let sessions = await readAndTell()
    if (!realtime) return
    while (!sessions.some(isRunning)) {
      await sleep(untilSessionBegins)
      if (isStopped()) return
      sessions = await readAndTell()
    }
    for (const session of sessions.filter(isRunning)) void pollOpenEvent(api, session, emitter)
  } catch (error) {
    log('%O', error)
    if (!emitter.destroyed) emitter.callError(error instanceof Error ? error : new Error(String(error)))
  }

  async function readAndTell() {
    const { sessions, hasFailed } = await readSessions(api, variables)
    if (isStopped()) return []
    if (hasFailed) emitter.callReadFailed()
    emitter.callTimeline(sessions)
    return sessions
  }
}

/** Tells of each newer record of a session until that is over. A read that finds nothing is tried again. */
export async function pollOpenEvent(
  api: DeviceTimelineApi,
  { __typename: typename, sessionInfo }: TimelineSession,
  emitter: TimelineQueryEmitter,
): Promise<void> {
  if (!typename) return log('A session without a kind is not followed')
  const isStopped = listenForStop(emitter)
  const selector = { type: sessionTypeByTypename[typename], id: sessionInfo?.id ?? undefined }
  const variables = { input: { sessionFilters: { sessionTypesIdsVariants: [selector] } } }
  while (!isStopped()) {
    await sleep(whileSessionRuns)
    if (isStopped()) break
    const [latest] = await api.makeQuery(variables)
    if (isStopped()) break
    if (!latest) continue
    emitter.callUpdate(latest)
    if (latest.sessionInfo?.state !== SessionStatus.InProgress) break
  }
  if (!emitter.destroyed) emitter.callDone()
}

function listenForStop(emitter: TimelineQueryEmitter): () => boolean {
  let isStopped = false
  emitter.stopUpdating(() => {
    isStopped = true
  })
  return () => isStopped || emitter.destroyed
}
