/*
 * Turns raw sessions into the title, description, date and time that a list shows, and puts such a
 * list in order. Names come from the configuration first and from fallbacks after that. Sorting by
 * transaction uses the same title function as the display, so the order always agrees with the
 * titles on screen. Nothing here changes the sessions or the list it is given.
 */
import type { FriendlyNames, TimelineSession, TimelineStrings, TimelineViewables } from '#contracts/history'
import { formatDate, SessionType, sessionTime, sessionTypeByTypename } from '#shared'

/** What the history says about a session before it is opened. */
export interface SessionRenderInfo {
  session: TimelineSession
  title: string
  description: string
  date: string
  time: string
}

export function createDeviceTimeSessionRenderInfo(
  session: TimelineSession,
  viewables: TimelineViewables,
): SessionRenderInfo {
  // The format holds the time first and the date after the first space: "HH:mm DD MMM YYYY" gives
  // "HH:mm" and "DD MMM YYYY". A time pattern with a space inside would lose its tail to the date.
  const [timePattern = '', ...datePatterns] = (viewables.dateFormat ?? '').split(' ')
  const ended = sessionTime(session.sessionInfo ?? {}, 'lastTime')
  return {
    session,
    title: titleOf(session, viewables),
    description: descriptionOf(session, viewables),
    date: formatDate(ended, datePatterns.join(' ')),
    time: formatDate(ended, timePattern),
  }
}

/**
 * The same table holds plain texts for most kinds and a nested table by variant under
 * Troubleshoot, so the type is checked before a name is used.
 */
function textOf(names: FriendlyNames | undefined, kind: SessionType): string | undefined {
  const name = names?.[kind]
  return typeof name === 'string' ? name : undefined
}

/** What a session is called by its variant. */
function variantName(names: FriendlyNames | undefined, variant: string | null | undefined): string | undefined {
  const byVariant = names?.[SessionType.Troubleshoot]
  return typeof byVariant === 'object' ? byVariant[variant ?? ''] : undefined
}

function titleOf({ __typename, sessionInfo }: TimelineSession, viewables: TimelineViewables): string {
  const { sessionFriendlyName: names, wipe, transfer } = viewables
  const kind = sessionTypeByTypename[__typename ?? '']
  // Wipe and Transfer have their titles outside the friendly names, so they are settled before
  // those are looked up.
  if (kind === SessionType.Wipe) return wipe?.title || 'Wipe'
  if (kind === SessionType.Transfer) return transfer?.title || 'Transfer'
  if (kind === SessionType.Flash) return textOf(names, kind) ?? variantName(names, 'Flash') ?? 'Flash'
  const own = kind && kind !== SessionType.Troubleshoot ? textOf(names, kind) : undefined
  // Empty names are passed over here, so the variant and finally the type's own name get their
  // turn.
  return own || variantName(names, sessionInfo?.variant) || plainName(__typename)
}

/** Of a kind that configuration has no name for, such as "Evaluate device". */
function plainName(typename: string | null | undefined): string {
  // "SessionEvaluateDevice" loses its prefix, then each capital after a small letter becomes a
  // space and a small letter: "Evaluate device". The first capital has nothing before it and
  // stays.
  const words = typename?.replace(/^Session/, '').replace(/(?<=[a-z])[A-Z]/g, letter => ` ${letter.toLowerCase()}`)
  return words ?? ''
}

function descriptionOf({ sessionInfo }: TimelineSession, { descriptionFriendlyName }: TimelineViewables): string {
  // Only the first channel counts; the variant is asked when that channel has no description.
  const [channel] = sessionInfo?.channel ?? []
  return (
    variantName(descriptionFriendlyName, channel) ?? variantName(descriptionFriendlyName, sessionInfo?.variant) ?? ''
  )
}

/**
 * The order here is the order on screen when sorting by status. A state that is not listed gets -1
 * and so comes before Success.
 */
const states: unknown[] = ['Success', 'Fail', 'Cancel', 'Incomplete', 'InProgress']

/** Orders sessions as the chosen caption says: newest first unless it is another. */
export function sortSessions(
  timeline: TimelineSession[],
  chosen: string,
  { byTransactionCaption, byStatusCaption }: TimelineStrings['sort'],
  viewables: TimelineViewables,
): TimelineSession[] {
  // Sorting by time comes first because toSorted is stable: sessions with equal titles or states
  // then stay newest first among themselves. It also returns a new array, so the caller's timeline
  // keeps its order.
  const newestFirst = timeline.toSorted((one, other) => timeOf(other) - timeOf(one))
  if (chosen === byTransactionCaption) {
    return newestFirst.toSorted((one, other) => titleOf(one, viewables).localeCompare(titleOf(other, viewables)))
  }
  if (chosen === byStatusCaption) {
    const placeOf = ({ sessionInfo }: TimelineSession) => states.indexOf(sessionInfo?.state)
    return newestFirst.toSorted((one, other) => placeOf(one) - placeOf(other))
  }
  return newestFirst
}

/**
 * A missing or unreadable time would give NaN, which no comparison can order; as 0 it counts as
 * 1970 and sinks to the end.
 */
const timeOf = ({ sessionInfo }: TimelineSession) => Date.parse(sessionInfo?.lastTime ?? '') || 0
