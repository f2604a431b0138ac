import type { ContextLogger, Device } from '#device'
import type { LanguageTables, Translate } from '#engine'
import { debugLog, evaluateSandboxed, isRecord, PromotionType } from '#shared'
import type { SimNetworkInfo } from '../../toolkit/index.ts'
import type { MarketingPromotion } from './marketing-document.ts'
import {
  byPriority,
  createPromotionList,
  earlierThanNow,
  getLatestStorePromotion,
  inTurn,
  later,
  loadOffers,
  type SavedPromotion,
  translatePromotion,
} from './saved-promotions.ts'

const log = debugLog('qor:apps:marketingPromotions')

interface MarketingInput {
  device: Device
  toolkit: { strings(tables: LanguageTables): void; tx: Translate }
  vantrelLogger?: ContextLogger | undefined
}

/** What can earn an offer: results of tests by test id, the price of a trade-in, the phone's age or its SIM cards. */
type Facts = object

/**
 * Gives customers the offers that fit what a journey has learned. Each check answers the offer, be it new or earned before, and
 * nothing where there is none.
 *
 *     const { tradein } = await MarketingPromotions.getInstance({ device, toolkit, vantrelLogger: logger })
 *     const card = await tradein({ finalPrice: 150 })
 */
export const MarketingPromotions = {
  async getInstance({ device, toolkit, vantrelLogger }: MarketingInput) {
    toolkit.strings((await loadOffers())?.strings ?? {})
    const list = createPromotionList({ device, tx: toolkit.tx, vantrelLogger })

    const check =
      <Given extends Facts>(type: PromotionType, earns: (given: Given, promotion: MarketingPromotion) => boolean) =>
      (given: Given) =>
        inTurn(async () => {
          const { promotions, options, os, saved } = await list.refresh()
          const offered = getLatestStorePromotion({ type, promotions, os })
          if (!offered) return undefined
          const isEarned = earns(given, offered)
          const known = saved.find(({ id }) => id === offered.id)
          if (known) {
            if (!isEarned && mayGo(offered, given)) {
              list.reporter.deletedPromotion(known)
              await list.write(saved.filter(each => each !== known))
              return undefined
            }
            list.reporter.alreadySavedPromotion(known)
            return toEarnedCard(known)
          }
          if (!isEarned || !hasRoom(saved, options)) {
            list.reporter.notSavedPromotion(offered)
            return undefined
          }
          const promotion = {
            ...translatePromotion(offered, toolkit.tx),
            created: new Date().toISOString(),
            data: { ...given, type },
          }
          await list.write(byPriority([...saved, promotion]))
          list.reporter.savedPromotion(promotion)
          return toEarnedCard(promotion)
        })

    return {
      repair: check(PromotionType.Repair, hasFault),
      battery: check(PromotionType.Battery, hasFault),
      tradein: check(
        PromotionType.Tradein,
        ({ finalPrice = 0 }: { finalPrice?: number | undefined }, { details }) =>
          finalPrice > (details.minAmount ?? Number.POSITIVE_INFINITY),
      ),
      cpoDevice: check(
        PromotionType.CpoDeviceUpgrade,
        ({ dateReleased }: { dateReleased: string }, { details }) =>
          Date.parse(dateReleased) <= earlierThanNow(details.timeframe ?? {}),
      ),
      carrier: check(PromotionType.Carrier, isWithOtherCarrier),
    }
  },
}

function hasFault(results: Record<string, unknown>, { details }: MarketingPromotion): boolean {
  return details.tests?.some(test => isMet(test, results)) ?? true
}

function isMet(test: { condition: string }, results: Record<string, unknown>): boolean {
  try {
    return Boolean(evaluateSandboxed(`return (${test.condition})`, results, false))
  } catch (error) {
    log('Failed condition: %O %o', error, test)
    return false
  }
}

function isWithOtherCarrier({ mobileNetwork }: { mobileNetwork: SimNetworkInfo }, { details }: MarketingPromotion) {
  const { sim_slot_0, sim_slot_1, sim_slot_2 } = mobileNetwork
  return [sim_slot_0, sim_slot_1, sim_slot_2].some(
    // Customers whose phone does not tell may be with any carrier.
    slot =>
      slot && slot.carrier_name !== 'missingPermission' && !details.availableCarriers?.includes(slot.carrier_name),
  )
}

/** Whether an offer that is not earned any more is taken back. Tests that did not run say nothing against it. */
function mayGo({ settings, details, type }: MarketingPromotion, given: Facts): boolean {
  if (!settings.deletePromotionOnFail) return false
  if (type !== PromotionType.Repair && type !== PromotionType.Battery) return true
  return details.tests?.some(({ id }) => isRecord(given) && given[id]) ?? false
}

type Options = Awaited<ReturnType<ReturnType<typeof createPromotionList>['refresh']>>['options']

/** Whether the customer may get one more offer, so soon after the last. */
function hasRoom(saved: readonly SavedPromotion[], options: Options): boolean {
  const { maxPromotionPerPeriod, minIntervalBetweenPromotions } = options
  const latest = saved
    .map(({ created }) => created)
    .sort()
    .at(-1)
  return (
    saved.length < (maxPromotionPerPeriod.maxAmount ?? Number.POSITIVE_INFINITY) &&
    (!latest || later(latest, minIntervalBetweenPromotions) <= Date.now())
  )
}

/** Trade-in offers come as the card that their journey shows, all others as they are kept. */
function toEarnedCard(promotion: SavedPromotion) {
  if (promotion.data.type !== PromotionType.Tradein) return promotion
  const { id, actions, strings, icons, reportingName, data } = promotion
  return {
    id,
    cardActions: actions,
    cardMedia: { image: icons.primary },
    cardContent: strings.description,
    cardHeader: { header: '', title: strings.title },
    data: { finalPrice: data.finalPrice, type: data.type },
    reportingName,
  }
}
