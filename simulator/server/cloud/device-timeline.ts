/*
 * Answers queries for the sessions that phones went through. Each query of the endpoint ends in
 * `find`, which reads the account's log records, builds journeys from them and turns these into
 * sessions. `withPast` then merges in the sessions that existed before. What is left after
 * filtering is sorted by last activity, cut to the limit and given the repair shop's answers by
 * `withAnswers`. Nothing is kept between two requests here.
 */
import { type Caller, cloudEndpoint } from './endpoint.ts'
import { type DeviceFilters, recordsOf } from './log-records.ts'
import { answersAbout } from './logistics-integration.ts'
import { journeysOf } from './timeline/journeys.ts'
import { pastSessions } from './timeline/past-sessions.ts'
import { type Session, sessionOfJourney } from './timeline/session-of-journey.ts'
import { sessionSchema } from './timeline/session-schema.ts'

interface Search {
  deviceFilters?: DeviceFilters
  sessionFilters?: {
    sessionTypesIdsVariants?: { type?: string; id?: string; variant?: string }[]
    states?: string[]
    numberLimit?: number
    additionalKeys?: { referenceCode?: string }
  }
  timeFilters?: { earliest?: string; latest?: string }
}

/**
 * Device and time filters pass through, but the session filters are replaced as a whole: states, a
 * number limit or a reference code that came along have no effect. As one selector is set, such a
 * query is not refused for lacking an identifier.
 */
const ofKind = (kind: string) => (asked: { input: Search }, caller: Caller) =>
  find({ ...asked.input, sessionFilters: { sessionTypesIdsVariants: [{ type: kind }] } }, caller)

/** What phones went through: the journeys that their apps have logged, and what the ready phones brought along. */
export const deviceTimeline = cloudEndpoint(sessionSchema, {
  getTimelineSessions: ({ input }: { input: Search }, caller) => find(input, caller),
  getDiagnosticsSessions: ofKind('Diagnostics'),
  getEligibilitySessions: ofKind('Eligibility'),
  getFlashSessions: ofKind('Flash'),
  getHealthcheckSessions: ofKind('Healthcheck'),
  getRepairReturnSessions: ofKind('RepairReturn'),
  getTradeinSessions: ofKind('Tradein'),
  getTransferSessions: ofKind('Transfer'),
  getTroubleshootSessions: ofKind('Troubleshoot'),
  getWipeSessions: ofKind('Wipe'),
})

function find({ deviceFilters, sessionFilters = {}, timeFilters = {} }: Search, { account }: Caller) {
  const { sessionTypesIdsVariants: selectors = [], states = [], numberLimit, additionalKeys } = sessionFilters
  const { referenceCode } = additionalKeys ?? {}
  // Times, states or a number limit don't identify anything by themselves, so a search with only
  // these is refused.
  if (!deviceFilters && !referenceCode && selectors.length === 0) return { status: 'NoSearchIdentifierInInput' }

  // Within a selector each given part must match, while among selectors one match is enough: `{
  // type: 'Wipe' }` selects any `SessionWipe`. Without selectors this is false, so the filter
  // below tests for an empty list first.
  const isSelected = ({ __typename, sessionInfo }: Session) =>
    selectors.some(
      ({ type, id, variant }) =>
        (!type || __typename === `Session${type}`) &&
        (!id || sessionInfo.id === id) &&
        (!variant || sessionInfo.variant === variant),
    )
  const journeys = journeysOf(recordsOf(account, deviceFilters))
  const logged = journeys.flatMap(journey => {
    // Needs all journeys beside its own, so the list has to be complete before the first session
    // is made.
    const session = sessionOfJourney(journey, journeys)
    // What was a part of another journey is shown with that one, unless it is asked for.
    return journey.whole && !isSelected(session) ? [] : [session]
  })
  // Times are compared as text, which needs one format throughout. The defaults sort before and
  // after anything that starts with a digit. A session counts if it overlaps the span: one from
  // 10:00 to 11:00 is found between 10:30 and 10:45.
  const { earliest = '', latest = '~' } = timeFilters
  const sessions = withPast(logged, deviceFilters)
    .filter(session => selectors.length === 0 || isSelected(session))
    .filter(({ sessionInfo }) => states.length === 0 || states.includes(sessionInfo.state))
    .filter(session => !referenceCode || JSON.stringify(session).includes(`"${referenceCode}"`))
    .filter(({ sessionInfo }) => sessionInfo.lastTime >= earliest && sessionInfo.firstTime < latest)
    .toSorted((one, other) => other.sessionInfo.lastTime.localeCompare(one.sessionInfo.lastTime))
  // Without a limit, `slice` keeps all. Answers come after the cut, so the filter for the
  // reference code doesn't see them.
  return { status: 'OK', sessions: sessions.slice(0, numberLimit).map(session => withAnswers(session, account)) }
}

/** Puts what the phones went through before beside what was logged. What is logged for a session that exists joins it. */
function withPast(logged: Session[], deviceFilters?: DeviceFilters): Session[] {
  const isSame = (one: Session) => (other: Session) => one.sessionInfo.id === other.sessionInfo.id
  // Taken without filters on purpose: a logged session that continues a past one must not appear
  // as a session of its own when the device filters exclude that past one.
  const every = pastSessions()
  const past = pastSessions(deviceFilters).map(session => {
    // Only the notifications are taken over from the logged session; all else stays as the past
    // session has it.
    const { notifications = [] } = logged.find(isSame(session))?.sessionInfo ?? {}
    const { sessionInfo } = session
    return {
      ...session,
      sessionInfo: { ...sessionInfo, notifications: [...(sessionInfo.notifications ?? []), ...notifications] },
    }
  })
  return [...past, ...logged.filter(session => !every.some(isSame(session)))]
}

/** The repair shop's news, the latest first, with what it was answered. */
function withAnswers(session: Session, account: string): Session {
  const { repairTicket, logisticsNotificationUpdates: updates } = session as {
    repairTicket?: { output?: { partnerRef?: string } }
    logisticsNotificationUpdates?: { notificationsWithTimestamps: object[] }
  }
  const answers = answersAbout(account, repairTicket?.output?.partnerRef)
  if (answers.length === 0) return session
  const told = answers.map(notification => ({ timestamp: notification.timestamp, notification }))
  // The answers are turned round to put the last one first, and go before the news that the
  // session already has.
  const notificationsWithTimestamps = [...told.toReversed(), ...(updates?.notificationsWithTimestamps ?? [])]
  return { ...session, logisticsNotificationUpdates: { notificationsWithTimestamps } }
}
