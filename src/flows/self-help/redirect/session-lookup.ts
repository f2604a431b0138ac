import { differenceInDays, subDays } from 'date-fns'
import type { TimelineSession } from '#contracts/history'
import { apiRoot, type Device } from '#device'
import type { LanguageTables, Translate } from '#engine'
import { DeviceQueryField, SessionType, sessionTypeByTypename } from '#shared'
import type { Predicate } from '../../eligibility/configured-predicate.ts'
import { isBatteryEligibilitySession } from '../../eligibility/eligibility-reporter.ts'
import { createTimelineClient } from '../../history/timeline-client.ts'
import { readOr } from '../../toolkit/index.ts'
import { hasFinalOffer } from '../../trade-in/quotes/quote-service.ts'
import type { HistorySessionConfig, RedirectVariant } from './redirect-document.ts'

interface Texts {
  tx: Translate
  strings(tables: LanguageTables): void
}

/** A journey that the phone went through. It may be too long ago to count. */
export interface FoundSession {
  session: TimelineSession
  expired: boolean
}

/** Sessions of these types count only if they came to something. */
const sessionTypePredicates: Partial<Record<SessionType, (session: TimelineSession) => boolean>> = {
  [SessionType.Eligibility]: session =>
    isBatteryEligibilitySession(session as Parameters<typeof isBatteryEligibilitySession>[0]),
  [SessionType.Tradein]: hasFinalOffer,
}

/** Finds the last session of the phone's history of the kind that the variant asks about. */
export async function createTimelineSessionLookup(
  { journeyOverrides: { history, decisionPointPredicates } }: Pick<RedirectVariant, 'journeyOverrides'>,
  historySessions: readonly HistorySessionConfig[],
  device: Device,
  { tx, strings }: Texts,
) {
  const wanted = history?.shouldCheck ? historySessions.find(({ id }) => id === history.id) : undefined
  return {
    runHistoryPredicate: (): Predicate | undefined =>
      history?.shouldCheck ? decisionPointPredicates?.onBoardingHistoryPredicate : undefined,

    async getTimelineSession(msisdn?: string, imei?: string): Promise<FoundSession | undefined> {
      if (!wanted?.sessionType) return undefined
      const client = await createTimelineClient(device, tx, strings)
      const filters = await client.getContext(msisdn, imei)
      if (!filters) return undefined
      const time = { earliest: subDays(new Date(), wanted.searchDayRange).toISOString() }
      const session = latestOfType(await client.getTimeline({ device: filters, time }), wanted.sessionType)
      if (!session) return undefined
      return { session, expired: differenceInDays(new Date(), lastTimeOf(session)) > wanted.validDayRange }
    },
  }
}

const lastTimeOf = ({ sessionInfo }: TimelineSession) => sessionInfo?.lastTime ?? ''

function latestOfType(sessions: readonly TimelineSession[], type: SessionType): TimelineSession | undefined {
  const fitting = sessions
    .filter(({ __typename }) => !__typename || sessionTypeByTypename[__typename] === type)
    .filter(sessionTypePredicates[type] ?? (() => true))
    .sort((one, other) => lastTimeOf(one).localeCompare(lastTimeOf(other)))
  const latest = fitting.at(-1)
  const [offer] = latest?.latestOffer ?? []
  if (!latest || !offer || hasExpired(offer)) return latest
  // An offer that ran out is told of beside the one that holds.
  const expired = fitting
    .flatMap(({ __typename, latestOffer }) => (__typename === 'SessionTradein' ? (latestOffer?.[0] ?? []) : []))
    .filter(hasExpired)
    .sort((one, other) => String(one.expiry).localeCompare(String(other.expiry)))
    .at(-1)
  return expired ? { ...latest, latestOffer: [...(latest.latestOffer ?? []), expired] } : latest
}

function hasExpired({ expiry }: { expiry?: string | null | undefined }): boolean {
  return Boolean(expiry) && Date.parse(expiry ?? '') <= Date.now()
}

/** When and how the phone was last tested for a fault; nothing where it never was, or where nobody can tell. */
export async function getLatestTroubleshootSession(device: Device, { tx, strings }: Texts) {
  return readOr(undefined, async () => {
    const [client, { frameworkId }, facts] = await Promise.all([
      createTimelineClient(device, tx, strings, { minimalView: false }),
      apiRoot.api.host.getFrameworkInfo().promise(),
      device.query([DeviceQueryField.IMEI]),
    ])
    const IMEI = facts[DeviceQueryField.IMEI]?.trim()
    const [session] = await client.getTimeline({
      session: { sessionTypesIdsVariants: [{ type: SessionType.Troubleshoot }] },
      device: { frameworkId: frameworkId?.trim() || undefined, IMEI: IMEI || undefined },
    })
    return session?.sessionInfo
  })
}
