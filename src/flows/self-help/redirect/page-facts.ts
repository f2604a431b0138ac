import { DeviceQueryField, type SessionType, sessionTypeByTypename } from '#shared'
import {
  createFlowLogger,
  fetchDeviceConfiguration,
  getFromDataStoreCache,
  readOr,
  runNamed,
} from '../../toolkit/index.ts'
import { createQuoteService } from '../../trade-in/quotes/quote-service.ts'
import { buildPopupsListInput } from './pop-ups-input.ts'
import type { RedirectSession } from './redirect-flow.ts'
import type { PageInput } from './redirect-input.ts'
import { createRepairPartCard } from './repair-part.ts'
import { createTimelineSessionLookup, type FoundSession, getLatestTroubleshootSession } from './session-lookup.ts'

const log = createFlowLogger('redirect')

export type PageFacts = Awaited<ReturnType<typeof createPageFacts>>

/** Finds out what a page tells of the phone and its history. What can't be found out is left away. */
export async function createPageFacts(session: RedirectSession) {
  const { decision, document, options, toolkit, variant } = session
  const { tx } = toolkit
  const { tradeInHistory } = document
  const lookup = tradeInHistory?.showHistory
    ? await createTimelineSessionLookup(variant, document.historySessions, session.device, toolkit)
    : undefined
  const quoteService = createQuoteService(session.device, { tx })
  let last: FoundSession | undefined

  async function readActiveQuotes() {
    last = await readOr(undefined, async () => lookup?.getTimelineSession())
    const found = last?.session
    if (!found) return undefined
    decision.addTimelineResults(found as Parameters<typeof decision.addTimelineResults>[0])
    return readOr(undefined, async () => {
      const facts = await session.device.query([DeviceQueryField.Model])
      const quotes = await quoteService.quotes(found, facts[DeviceQueryField.Model] ?? '')
      const generatedDate = found.sessionInfo?.firstTime ?? undefined
      return quotes.filter(({ type }) => type === 'active').map(quote => ({ ...quote, generatedDate }))
    })
  }

  /** What customers call the phone. */
  async function readFriendlyName(): Promise<string | undefined> {
    const { Make, Model, OS } = DeviceQueryField
    const facts = await session.device.query([Make, Model, OS])
    return (await fetchDeviceConfiguration(facts[Make] ?? '', facts[Model] ?? '', facts[OS] ?? '')).friendlyName
  }

  return {
    /** What decides which ways on the page has. */
    async gather() {
      const [activeQuotes, repairPart, selectedTests] = await Promise.all([
        readActiveQuotes(),
        options.shouldGetRepairPart
          ? createRepairPartCard({ tx, repairParts: options.actionsDataWithoutTiles?.repairParts })
          : undefined,
        getFromDataStoreCache(session.device, 'qor_diagnostics', 'selectedTestsIds'),
      ])
      // As the phone keeps it: a list of ids.
      const hasTestResults = Boolean(selectedTests?.includes('"'))
      return { activeQuotes, repairPart, hasTestResults }
    },

    /** What the page has a place for and need not wait for. */
    gatherLater({ actionsDataWithoutTilesView: phone }: PageInput): Promise<Partial<PageInput>>[] {
      const part = async (isWanted: boolean | undefined, find: () => Promise<Partial<PageInput>>) => {
        try {
          return isWanted ? await find() : {}
        } catch (error) {
          log.log(`The page goes without a part: ${error}`)
          return {}
        }
      }
      return [
        part(options.showDeviceFriendlyName, async () => ({ deviceStore: { friendlyName: await readFriendlyName() } })),
        part(options.shouldGetInitialQuote, async () => {
          const initialQuote = await quoteService.initialQuote()
          return { actionsDataWithoutTilesView: phone && { ...phone, initialQuote: { value: initialQuote?.value } } }
        }),
        part(options.shouldGetLatestTroubleShootSession, async () => ({
          latestTroubleShootSession: await getLatestTroubleshootSession(session.device, toolkit),
        })),
        part(options.showCarousel, async () => ({ popUpsCarousel: await buildPopupsListInput(session) })),
      ]
    },

    /** Lets the trade-in show the offer of the last time again. */
    async showLastOffer(): Promise<void> {
      const { provider, logger, channel } = toolkit.input
      if (!last || !provider) return
      const { __typename, sessionInfo } = last.session
      const type: SessionType | undefined = sessionTypeByTypename[__typename ?? 'SessionTradein']
      provider.onBoarding = undefined
      provider.redirect = [{ action: 'summary', history: { expired: last.expired, type, sessionId: sessionInfo?.id } }]
      const { noFramework } = toolkit.input
      const input = {
        device: session.device,
        logger,
        variantId: tradeInHistory?.tradeInVariantId,
        channel,
        provider,
        noFramework,
        decision,
      }
      await runNamed(toolkit, 'tradein', input)
    },
  }
}
