import { expect, test } from 'vitest'
import { answer, fakePhone, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { MarketingPromotions } from './marketing-promotions.ts'
import { createPromotionHelpers } from './saved-promotions.ts'

const day = 24 * 3600 * 1000
const daysFromNow = (days: number) => new Date(Date.now() + days * day).toISOString()

const promotion = (id: string, type: string, more: object = {}) => ({
  id,
  type,
  priority: 5,
  settings: { startDate: daysFromNow(-10), expiry: daysFromNow(10) },
  strings: { title: `${id}_title`, description: `${id}_description` },
  actions: [{ id, label: 'see_caption' }],
  ...more,
})

/** A phone that keeps offers, and a carrier that has these. */
async function openShop(promotions: object[], options: object = {}, kept: unknown[] = []) {
  const stored = new Map([['promos', JSON.stringify(kept)]])
  const databaseStorage = () => ({
    getByKey: (key: string) => answer(stored.get(key)),
    setByKey: (key: string, value: string) => answer(void stored.set(key, value)),
  })
  const device = testDevice({ OS: 'iOS' }, { dataStore: { databaseStorage } })
  fakePhone({ device, documents: { 'flows/marketingPromotions': { promotions, options } } })
  const { logger, records } = testLogger()
  const toolkit = { tx: (key: string) => key as never, strings: () => {} }
  return {
    checks: await MarketingPromotions.getInstance({ device, toolkit, vantrelLogger: logger }),
    helpers: createPromotionHelpers({ device, tx: toolkit.tx, vantrelLogger: logger }),
    saved: () => (JSON.parse(stored.get('promos') ?? '[]') as { id: string }[]).map(({ id }) => id),
    happened: () => records.map(({ type }) => type.replace('_marketing_promotion', '')),
  }
}

test('an offer is earned once and kept, of several the most important', async () => {
  const details = { minAmount: 100 }
  const shop = await openShop([
    promotion('voucher', 'tradein', { details }),
    promotion('bonus', 'tradein', { details, priority: 2 }),
    promotion('android', 'tradein', { priority: 1, settings: { ...promotion('', '').settings, ignoreOs: 'ios' } }),
  ])
  expect(await shop.checks.tradein({ finalPrice: 100 })).toBeUndefined()
  const offers = await Promise.all([shop.checks.tradein({ finalPrice: 150 }), shop.checks.tradein({ finalPrice: 150 })])
  expect(offers).toEqual([offers[0], offers[0]])
  expect(offers[0]).toMatchObject({ id: 'bonus', cardHeader: { title: 'bonus_title' }, data: { finalPrice: 150 } })
  expect(shop.saved()).toEqual(['bonus'])
  expect(shop.happened()).toEqual(
    ['ineligible_for', 'eligible_for', 'already_saved'].map(name => expect.stringContaining(name)),
  )
})

test('a battery offer goes when a test says that all is well, not when it did not run', async () => {
  const tests = [
    { id: 'battery', condition: "battery.result === 'fail'" },
    { id: 'odd', condition: 'no code (' },
  ]
  const settings = { ...promotion('', '').settings, deletePromotionOnFail: true }
  const shop = await openShop([
    promotion('service', 'battery', { details: { tests }, settings, showOnSuggestions: true }),
  ])
  await shop.checks.battery({ battery: { result: 'fail' } })
  expect(await shop.helpers.getContextForMarketingSuggestions()).toMatchObject({ service: { showOnSuggestions: true } })
  await shop.checks.battery({ wifi: { result: 'pass' } })
  expect(shop.saved()).toEqual(['service'])
  await shop.checks.battery({ battery: { result: 'pass' } })
  expect(shop.saved()).toEqual([])
})

test.each([
  ['as many as there may be', { maxPromotionPerPeriod: { maxAmount: 1 } }, -8],
  ['too soon after the last', { minIntervalBetweenPromotions: { days: 7 } }, -3],
])('nobody gets one more: %s', async (_, options, lastDay) => {
  const known = { ...promotion('known', 'repair'), created: daysFromNow(lastDay), data: { type: 'repair' } }
  const shop = await openShop([promotion('known', 'repair'), promotion('sim', 'carrier')], options, [known])
  await shop.checks.carrier({ mobileNetwork: { sim_slot_0: { carrier_name: 'Other' } } })
  expect(shop.saved()).toEqual(['known'])
})

test('offers that ran out or are no longer made disappear, others keep up with their texts', async () => {
  const settings = { ...promotion('', '').settings, expiryOnStart: { days: 1 } }
  const known = (id: string) => ({ ...promotion(id, 'repair'), created: daysFromNow(-2), data: { type: 'repair' } })
  const renamed = promotion('renamed', 'repair', { strings: { title: 'new_title' } })
  const offered = [renamed, promotion('short', 'repair', { settings })]
  const shop = await openShop(offered, {}, ['short', 'renamed', 'gone'].map(known))
  const [card, ...others] = await shop.helpers.getConvertedCards({ type: 'cardPopUp' })
  expect(others).toEqual([])
  expect(card).toMatchObject({ id: 'renamed', cardHeader: { title: 'new_title' }, priority: 5 })
  expect(shop.saved()).toEqual(['renamed'])
})

test('a SIM card that the phone tells nothing of earns no offer', async () => {
  const shop = await openShop([promotion('sim', 'carrier', { details: { availableCarriers: ['Kintavo'] } })])
  const slots = { sim_slot_0: { carrier_name: 'Kintavo' }, sim_slot_1: { carrier_name: 'missingPermission' } }
  await shop.checks.carrier({ mobileNetwork: slots })
  expect(shop.saved()).toEqual([])
})

test('an offer whose time is over begins anew only when something earns it anew', async () => {
  const settings = { ...promotion('', '').settings, expiryOnStart: { days: 1 } }
  const known = (id: string, type: string) => ({
    ...promotion(id, type, { settings }),
    created: daysFromNow(-2),
    data: { type },
  })
  const offers = [known('sim', 'carrier'), known('service', 'repair')]
  const shop = await openShop(offers, {}, offers)
  for (const _ of ['today', 'tomorrow']) {
    await shop.checks.carrier({ mobileNetwork: { sim_slot_0: { carrier_name: 'Other' } } })
    await shop.checks.repair({ camera: { result: 'fail' } })
    expect(shop.saved()).toEqual(['service'])
  }
})
