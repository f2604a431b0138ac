import type { TimelineSession } from '#contracts/history'
import { SessionStatus, sleep, unlessAborted, within } from '#shared'
import { createFlowLogger, wordFailure } from '../toolkit/index.ts'
import { deviceTimelineDocument } from './device-timeline-document.ts'
import type { DeviceTimelineToolkit, TimelineContext } from './device-timeline-input.ts'
import { longestSession } from './timeline-client.ts'
import type { DeviceTimelineViewInput } from './timeline-viewables-helper.ts'

const log = createFlowLogger(deviceTimelineDocument.name)

interface HistoryReading {
  /** Nothing where there is no session to show. */
  found: DeviceTimelineViewInput | null
  hasFailed: boolean
  /** What was found, or why nothing was. */
  page: DeviceTimelineViewInput
}

export const sessionsOf = ({ timeline }: DeviceTimelineViewInput) => (timeline ?? []) as TimelineSession[]

/** The journey before this one may not have told its end yet, or the cloud may not know its session yet. */
function isAwaited({ toolkit }: TimelineContext, { found, hasFailed }: HistoryReading): boolean {
  if (!found) return hasFailed || isOfJourney(toolkit)
  const [session] = sessionsOf(found)
  // Nobody waits for one that was left without an end.
  const told = Date.parse(session?.sessionInfo?.lastTime ?? '')
  return goesOn(session) && !(Date.now() - told > longestSession)
}

const goesOn = (session?: TimelineSession) => session?.sessionInfo?.state === SessionStatus.InProgress

/** Whether sessions are wanted that are known to be, in place of whatever the history has. */
const isOfJourney = ({ input }: DeviceTimelineToolkit) => input.session?.sessionTypesIdsVariants !== undefined

/**
 * Gives a session that is awaited a moment before there is a page. Nobody waits long for what a journey has come to: where the history
 * itself takes its time, nothing comes.
 */
export function readWhenComplete(context: TimelineContext): Promise<HistoryReading | undefined> {
  const reading = readUntilComplete(context)
  return context.toolkit.input.isOver ? within(patienceOf(context).timeout + 2000, reading) : reading
}

async function readUntilComplete(context: TimelineContext): Promise<HistoryReading> {
  const { timeout, interval } = patienceOf(context)
  const began = Date.now()
  let read = await readHistory(context)
  while (timeout > 0 && !read.hasFailed && isAwaited(context, read)) {
    if (Date.now() - began > timeout) {
      log.log('Timeout for waiting session completion, proceeding..')
      break
    }
    log.log(`Timeline session still in progress, waiting ${interval}ms for session completion`)
    await sleep(interval, context.toolkit.signal)
    read = await readHistory(context)
  }
  return read
}

/** In milliseconds: how long there is no page for want of a journey's session, and how often to look for it. */
function patienceOf({ client, toolkit }: TimelineContext) {
  const { timeout = isOfJourney(toolkit) ? 3000 : 0, interval = 500 } =
    client.getVariant()?.journeyOverrides.lastSessionCompletionTimeout ?? {}
  return { timeout, interval }
}

/** In milliseconds: the longest time between two looks for a session that is awaited. */
const longestPause = 30_000

/** Reads on while the page is open and its session is awaited, ever more rarely. */
export async function readOn(
  context: TimelineContext,
  read: HistoryReading,
  signal: AbortSignal,
  show: (read: HistoryReading) => void,
): Promise<void> {
  let last = read
  for (
    let pause = patienceOf(context).interval;
    isAwaited(context, last);
    pause = Math.min(pause * 1.2, longestPause)
  ) {
    await sleep(pause, signal)
    const next = await unlessAborted(signal, readHistory(context))
    // What was found stays, though it can't be read again.
    if (last.found && !next.found) continue
    last = next
    show(last)
  }
}

async function readHistory(context: TimelineContext): Promise<HistoryReading> {
  const { client, device, toolkit } = context
  const { isOver, multipleSessionSearch = [], session } = toolkit.input
  const { sessions, hasFailed } = await client.readTimeline({ device, session })
  // Half a result is none.
  if (!sessions[0] || (isOver && goesOn(sessions[0]))) {
    return nothingFound(context, hasFailed)
  }
  const further = (await Promise.all(multipleSessionSearch.map(query => client.getTimeline(query)))).flat()
  for (const session of further) {
    if (!sessions.some(({ sessionInfo }) => sessionInfo?.id === session.sessionInfo?.id)) sessions.push(session)
  }
  const found = client.getTimelineViewablesSync(sessions)
  return { found, hasFailed, page: found }
}

/** Says why there is no session to see. */
export async function nothingFound({ client, toolkit }: TimelineContext, hasFailed = false): Promise<HistoryReading> {
  const { input, tx } = toolkit
  const { outcome } = input
  const page = client.getNoTimelinesInputInput()
  const isExpected = isOfJourney(toolkit)
  if (!hasFailed && !isExpected) return { found: null, hasFailed, page }
  const name = isExpected ? 'timeline_awaited' : 'timeline_not_loaded'
  const description = `${name}_description`
  const meaning = hasFailed ? await wordFailure(toolkit, description) : { description, values: { checkConnection: '' } }
  const text = tx(meaning.description, meaning.values)
  const noTimeline = {
    title: outcome?.title ?? tx(`${name}_title`),
    description: outcome ? tx('${outcome}$ ${text}$', { outcome: outcome.description, text }) : text,
    icon: { icon: isExpected ? 'hourglass_empty' : 'cloud_off', iconType: 'material' } as const,
  }
  return { found: null, hasFailed, page: { ...page, noTimeline } }
}
