import type { CardPress, RedirectView } from '#contracts/cards'
import type { ViewProxy } from '#engine'
import { ActionType, deferred, FlowExitCode, isRecord, PopupOrigin, RedirectClickKind } from '#shared'
import type { ActionTypeData } from '../../tile-actions/action-document.ts'
import type { CardConfig } from '../../tile-actions/card-document.ts'
import { actionTypeOf, createCardPreview } from '../../tile-actions/tile-action-runner.ts'
import { onPress, Slot, unlessBack } from '../../toolkit/index.ts'
import { createPageFacts } from './page-facts.ts'
import { createPopUpPresses } from './pop-up-presses.ts'
import type { RedirectSession } from './redirect-flow.ts'
import { buildRedirectViewInput } from './redirect-input.ts'

/** How soon after Back something must end for Back to have ended it, in milliseconds. */
const backWindow = 500

/** What the customer was led to. Without it they just went on, and an initial page shows again. */
type Outcome = object | undefined

/** Shows the cards and does what the customer presses. A page with a single card is as good as pressed. */
export async function showRedirectPage(session: RedirectSession): Promise<object> {
  const { decision, document, options, preloader, reporter, runner, toolkit, variant } = session
  const { action, event, externalEvent, on, tx, view, views } = toolkit
  const { hideCurrentVariantTitle, hideOnActionSelected, title } = variant.appBar ?? {}
  const tiles = options.tiles.flatMap(id => document.tiles.find(tile => tile.id === id) ?? [])
  const notifications = options.showNotifications
    ? document.horizontalTiles.filter(({ id }) => options.notifications.includes(id))
    : undefined
  const cards = [
    ...tiles.flatMap(tile => (tile.subCategories?.length ? tile.subCategories : tile)),
    ...(notifications ?? []),
  ]
  if (cards.length === 0 && !options.actionsDataWithoutTiles) throw new Error('Redirect cannot work without tiles')
  externalEvent('finishSplash', {})

  /** Does what the card says. If it has a preview, the page has shown that where it has a place for it. */
  const runCard = (card: CardConfig) => {
    decision.options.redirectCard = card
    return runner.invoke({ ...card, showPreview: false }, (...taken) => reporter.redirectEnd(...taken))
  }
  const [only, ...others] = tiles
  if (only && others.length === 0 && !options.forceShowTiles && !options.isInitialFlow) {
    await action(runCard(only))
    return {}
  }

  const canLeave = options.showBackButtonBeforeSelect || !options.isInitialFlow
  const facts = await action(createPageFacts(session))
  const popUps = createPopUpPresses(session, PopupOrigin.Homepage)
  let outcome: Outcome
  do {
    const found = await (canLeave ? unlessBack(toolkit, facts.gather()) : action(facts.gather()))
    if (!found) return {}
    const store = document
    const input = { variant, store, toolkit, device: session.device, tiles, notifications, ...found }
    const viewInput = await action(buildRedirectViewInput(input))
    preloader.remove()
    dress()
    const page = view(Slot.Page, views.Redirect, viewInput)
    facts.readFriendlyName().then(deviceStore => deviceStore && page.updateIfShown({ deviceStore }))
    outcome = await action(answerCustomer(page))
  } while (options.isInitialFlow && !outcome)
  return outcome ?? {}

  function dress(): void {
    event('toggleAppBar', { show: true })
    event('setAppTitle', title && !hideCurrentVariantTitle ? { title: tx(title) } : { revertToDefault: true })
    showBackButton(options.showBackButtonBeforeSelect ?? false)
  }

  function showBackButton(show: boolean): void {
    if (!options.skipBackButtonManagement) event('toggleAppBarBackButton', { show })
  }

  function answerCustomer(page: ViewProxy<RedirectView>): Promise<Outcome> {
    const { promise, resolve } = deferred<Outcome>()
    /** What was pressed goes on, and Back belongs to that. */
    let isBusy = false
    /** When it last went there. */
    let lastBack = 0
    let previewed: CardConfig | undefined
    const press = <Data>(answer: (data: Data) => Promise<'stay' | 'goOn'>) =>
      onPress(toolkit, async (data: Data) => {
        if (isBusy) return
        isBusy = true
        try {
          // Until the next page is there, this one answers no more.
          if ((await answer(data)) === 'goOn') return resolve(undefined)
        } catch (error) {
          isBusy = false
          throw error
        }
        isBusy = false
        dress()
      })

    /** Journeys show a way back where they have one. */
    const leaveFor = (typeData: ActionTypeData | undefined) => {
      const type = actionTypeOf(typeData)
      const isJourney = type === ActionType.Flow || type === ActionType.LegacyFlow
      if (isJourney && options.showBackButtonBeforeSelect) showBackButton(false)
    }
    const choose = async (pressed: CardPress) => {
      if (await popUps.answer(pressed)) return 'stay'
      const card = cards.find(({ id }) => id === pressed.cardId)
      if (!card) return 'stay'
      reporter.redirectCardSelected(card.id)
      return run(card)
    }
    const run = async (card: CardConfig) => {
      if (hideOnActionSelected) event('toggleAppBar', { show: false })
      const typeData = card.cardActions?.[0]?.typeData
      const stays = actionTypeOf(typeData) === ActionType.CompanionUrl && options.keepFlowOnUrlAction
      leaveFor(typeData)
      const result = await runCard(card)
      // Whoever went back out of what the card led to can choose another.
      const hasEndedOnBack = !options.isInitialFlow && Date.now() - lastBack < backWindow
      const isLeft = hasEndedOnBack || (isRecord(result) && result.exitCode === FlowExitCode.Restart)
      if (isLeft) decision.options.redirectCard = undefined
      return stays || isLeft ? 'stay' : 'goOn'
    }
    page.on('actionSelected', press(choose))
    page.on('popupInvoked', popUps.recordOpened)
    page.on(
      'summary',
      press(async () => {
        await facts.showLastOffer()
        return 'goOn'
      }),
    )
    page.on('previewSelected', ({ cardId }) => {
      reporter.redirectCardSelected(cardId)
      previewed = cards.find(({ id }) => id === cardId)
      if (hideOnActionSelected) event('toggleAppBar', { show: previewed?.showPreview ?? false })
      if (previewed) page.update({ cardPreview: createCardPreview(toolkit, previewed) })
    })
    page.on(
      'cardAction',
      press(async ({ action: typeData }) => {
        leaveFor(typeData)
        await runner.handleAction(typeData)
        return 'goOn'
      }),
    )
    page.on(
      'cardMultipleActions',
      press(async () => (previewed ? run(previewed) : 'stay')),
    )
    page.on('toggleCard', () => {
      const categoryId = previewed?.preview?.categoryToShow
      if (categoryId) resolve({ categoryId })
    })
    on(
      'back',
      () => {
        if (session.questions.isOpen) return
        if (isBusy) {
          lastBack = Date.now()
          return
        }
        reporter.redirectClick(RedirectClickKind.Back)
        if (previewed) {
          previewed = undefined
          page.update({ cardPreview: undefined, category: undefined })
          dress()
        } else if (canLeave) resolve({})
      },
      page.signal,
    )
    page.then(() => resolve({}))
    return promise
  }
}
