import { expect, test } from 'vitest'
import { deferred } from '#shared'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import { answer, fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { redirectFlow } from './redirect-flow.ts'

const tile = (id: string, typeData: object, more: object = {}) => ({
  id,
  cardHeader: { title: id },
  cardActions: [{ id: 'go', label: 'Go', typeData }],
  ...more,
})
const journey = { actionType: 'flow', flowData: { flow: 'walk', flowInput: {} } }
const page = { actionType: 'companionURL', url: 'https://kintavo.example' }

/** Opens a page with these cards and options. */
async function openRedirect(options: object, more: object = {}, qorCloud: object = {}) {
  const opened: unknown[] = []
  const device = testDevice(
    { OS: 'Android' },
    {
      connectivity: { getMobileConnectionInfo: () => answer({ subscriptions: [] }) },
      device: {
        info: { get: () => answer({ values: [] }) },
        control: { execute: (...call: unknown[]) => answer(void opened.push(call.at(-1))) },
      },
      host: { getLocale: () => answer({ language: 'english' }) },
    },
  )
  Object.assign(device.api, { qorCloud })
  const document = {
    tiles: [
      tile('walk', journey),
      tile('web', page),
      ...['offer', 'later'].map(id => tile(id, page, { isFeaturedPopUp: true })),
    ],
    variants: [{ id: 'help', journeyOverrides: { options } }],
    popupsList: [
      { id: 'offer', cardId: 'offer', condition: { type: 'always' } },
      { id: 'later', cardId: 'later', condition: { type: 'immediate', displayAfterCertainTime: 3600 } },
    ],
    ...more,
  }
  fakePhone({ device, documents: { 'flows/shared/redirect': document } })
  const { logger, records } = testLogger()
  const input = await journeyInput({ device, logger, variantId: 'Help' })
  return { ...runFlow(redirectFlow, input), opened, records, decision: input.decision }
}

test.each([
  ['an initial', true],
  ['any other', false],
])('a journey behind a card gets Back; then %s page is there again, and Back leads away', async (_, isInitialFlow) => {
  let walks = 0
  registerFlow('walk', async ({ back, on }) => {
    walks += 1
    on('back', () => back())
    return new Promise<never>(() => {})
  })
  const options = { tiles: ['web', 'walk'], isInitialFlow, showBackButtonBeforeSelect: true }
  const customer = await openRedirect(options)
  const first = await customer.sees('Redirect')
  expect(first.input.tiles?.map(({ id }) => id)).toEqual(['web', 'walk'])
  first.event('actionSelected', { cardId: 'walk', actionId: 'go' })
  first.event('actionSelected', { cardId: 'walk', actionId: 'go' })
  await expect.poll(() => walks).toBe(1)
  expect(customer.decision.options.redirectCard).toMatchObject({ id: 'walk' })
  customer.notify('back', undefined)
  await expect.poll(() => customer.events.at(-1)).toEqual(['toggleAppBarBackButton', { show: true }])
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({ callsOff: true })
  expect(customer.records.map(({ type }) => type)).toEqual(
    expect.arrayContaining(['redirect_start', 'redirect_card_selected', 'redirect_end', 'redirect_click']),
  )
})

test('whoever goes back once a card has ordered something comes to no cards that could order it again', async () => {
  const customer = await openRedirect({ tiles: ['web', 'walk'] })
  registerFlow('walk', async ({ on }) => {
    customer.decision.order = { title: 'It is ordered.', description: '' } as never
    await on('back')
    return {}
  })
  const cards = await customer.sees('Redirect')
  cards.event('actionSelected', { cardId: 'walk', actionId: 'go' })
  await expect.poll(() => customer.decision.order).toBeDefined()
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({})
})

test.each([
  ['a card', { isInitialFlow: true }, false],
  ['a pop-up', { isInitialFlow: true }, false],
  ['a pop-up', { showBackButtonBeforeSelect: true }, true],
])(
  'the arrow leads from a health check behind %s to the cards, which have their own again',
  async (opener, more, show) => {
    let isOpen = false
    registerFlow('healthcheck', async ({ on }) => {
      isOpen = true
      await on('back')
      return {}
    })
    const health = tile('health', { actionType: 'flow', flowData: { flow: 'healthcheck' } })
    const customer = await openRedirect({ tiles: ['health', 'web'], ...more }, { tiles: [health, tile('web', page)] })
    const cards = await customer.sees('Redirect')
    if (opener === 'a card') cards.event('actionSelected', { cardId: 'health', actionId: 'go' })
    else {
      customer.notify('displayPopup', { cardConfiguration: health, toolkit: { tx: String } } as never)
      const popup = await customer.sees('PopUp')
      popup.event('actionSelected', { cardId: 'health', actionId: 'go' })
    }
    await expect.poll(() => isOpen).toBe(true)
    expect(customer.events.at(-1)).toEqual(['toggleAppBarBackButton', { show: true }])
    const { length } = customer.events
    customer.notify('back', undefined)
    await expect.poll(() => customer.events.slice(length).at(-1)).toEqual(['toggleAppBarBackButton', { show }])
    expect(customer.shows()).toEqual(['Redirect'])
  },
)

test.each([
  ['any page ends with what was pressed', { tiles: ['web', 'walk'] }, 'ends'],
  ['a page may stay while one of the web opens', { tiles: ['web', 'walk'], keepFlowOnUrlAction: true }, 'stays'],
])('%s', async (_, options, outcome) => {
  const customer = await openRedirect(options)
  const redirect = await customer.sees('Redirect')
  redirect.event('actionSelected', { cardId: 'web', actionId: 'go' })
  await expect.poll(() => customer.opened).toEqual([{ url: 'https://kintavo.example' }])
  if (outcome === 'stays') redirect.done({ action: 'finish' })
  expect(await customer.result).toEqual({})
})

test('a single card is as good as pressed, also where other looks show a preview of it', async () => {
  const tiles = [tile('web', page, { showPreview: true, preview: { title: 'Web' } })]
  const customer = await openRedirect({ tiles: ['web'] }, { tiles })
  expect(await customer.result).toEqual({})
  expect(customer.opened).toHaveLength(1)
})

test.each([
  ['its own actions', 'cardAction', 'https://kintavo.example/more'],
  ['all that the card does', 'cardMultipleActions', 'https://kintavo.example'],
] as const)('a card that is looked at first leads on to %s', async (_, name, url) => {
  const more = { id: 'more', title: 'More', action: { ...page, url: 'https://kintavo.example/more' } }
  const tiles = [tile('web', page, { showPreview: true, preview: { title: 'Web', actions: [more] } })]
  const customer = await openRedirect({ tiles: ['web'], forceShowTiles: true }, { tiles })
  const redirect = await customer.sees('Redirect')
  redirect.event('previewSelected', { cardId: 'web' })
  await expect.poll(() => redirect.input.cardPreview?.preview?.actions).toEqual([more])
  redirect.event(name, name === 'cardAction' ? more : true)
  await expect.poll(() => customer.opened).toEqual([{ url }])
  expect(await customer.result).toEqual({})
})

test('the offers of this moment are listed, and the list is still there after one was taken', async () => {
  const customer = await openRedirect({ showPopUpsList: true, popupListIds: ['offer', 'later'] })
  const list = await customer.sees('PopUpsList')
  expect(list.input.popUps?.map(({ id }) => id)).toEqual(['offer'])
  list.event('popupInvoked', { id: 'offer' })
  list.event('actionSelected', { cardId: 'offer', actionId: 'go' })
  await expect.poll(() => customer.opened).toHaveLength(1)
  expect(customer.shows()).toEqual(['PopUpsList'])
  // Until then Back is for the offer.
  await new Promise(resolve => setTimeout(resolve))
  customer.notify('back', undefined)
  expect(await customer.result).toEqual({})
  expect(customer.records).toContainEqual(
    expect.objectContaining({
      type: 'popup_option_selected',
      data: expect.objectContaining({ originOfClick: 'promotions', variantId: 'help' }),
    }),
  )
})

test('a page about the phone leads on before the cloud has told what the phone is worth', async () => {
  const prices = deferred<object>()
  const cloud = {
    tradeInDeviceCodes: async () => ({ devices: [{ code: 'A7' }] }),
    tradeInDeviceInitialOffers: () => prices.promise,
  }
  const phone = { resaleValue: { title: 'Value' } }
  const customer = await openRedirect({ shouldGetInitialQuote: true, actionsDataWithoutTiles: phone }, {}, cloud)
  const page = await customer.sees('Redirect')
  prices.resolve({ initialOffers: [{ pricesByRedemptionType: [{ price: 240 }] }] })
  await expect
    .poll(() => page.input.actionsDataWithoutTilesView)
    .toMatchObject({
      resaleValue: { title: 'Value' },
      initialQuote: { value: expect.anything() },
    })
})
