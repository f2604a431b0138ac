import type { CardPress, RedirectView } from '#contracts/cards'
import type { ViewProxy } from '#engine'
import { ActionType, deferred, FlowExitCode, isRecord, PopupOrigin, RedirectClickKind } from '#shared'
import type { ActionTypeData } from '../../tile-actions/action-document.ts'
import type { CardConfig } from '../../tile-actions/card-document.ts'
import { actionTypeOf, createCardPreview } from '../../tile-actions/tile-action-runner.ts'
import { onPress } from '../../toolkit/index.ts'
import type { PageFacts } from './page-facts.ts'
import { createPopUpPresses } from './pop-up-presses.ts'
import type { RedirectSession } from './redirect-flow.ts'

/** How soon after Back something must end for Back to have ended it, in milliseconds. */
const backWindow = 500

/** What the customer was led to. Without it they just went on, and an initial page shows again. */
export type Outcome = object | undefined

interface CardsPage {
  page: ViewProxy<RedirectView>
  cards: readonly CardConfig[]
  facts: PageFacts
  /** Back leads away from the page. */
  canLeave: boolean
  /** Gives the home screen around the page its title and buttons. */
  dress(): void
}

/** Does what the card says. If it has a preview, the page has shown that where it has a place for it. */
export function runCard({ decision, reporter, runner }: RedirectSession, card: CardConfig): Promise<unknown> {
  decision.options.redirectCard = card
  return runner.invoke({ ...card, showPreview: false }, (...taken) => reporter.redirectEnd(...taken))
}

/** Does what the customer presses, until that leads away from the page. */
export function answerCardPresses(
  session: RedirectSession,
  { page, cards, facts, canLeave, dress }: CardsPage,
): Promise<Outcome> {
  const { decision, options, reporter, runner, toolkit, variant } = session
  const { event, on } = toolkit
  const { hideOnActionSelected } = variant.appBar ?? {}
  const popUps = createPopUpPresses(session, PopupOrigin.Homepage)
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
  page.on('actionSelected', press(choose))
  page.on('popupInvoked', popUps.recordOpened)
  page.on('summary', press(showLastOffer))
  page.on('previewSelected', showPreview)
  page.on('cardAction', press(runOwnAction))
  page.on(
    'cardMultipleActions',
    press(async () => (previewed ? run(previewed) : 'stay')),
  )
  page.on('toggleCard', () => {
    const categoryId = previewed?.preview?.categoryToShow
    if (categoryId) resolve({ categoryId })
  })
  on('back', goBack, page.signal)
  session.popupClosed = () => isBusy || previewed || dress()
  page.then(() => resolve({}))
  return promise

  async function choose(pressed: CardPress): Promise<'stay' | 'goOn'> {
    if (await popUps.answer(pressed)) return 'stay'
    const card = cards.find(({ id }) => id === pressed.cardId)
    if (!card) return 'stay'
    reporter.redirectCardSelected(card.id)
    return run(card)
  }

  async function run(card: CardConfig): Promise<'stay' | 'goOn'> {
    if (hideOnActionSelected) event('toggleAppBar', { show: false, unlessNeeded: true })
    const typeData = card.cardActions?.[0]?.typeData
    const stays = actionTypeOf(typeData) === ActionType.CompanionUrl && options.keepFlowOnUrlAction
    leaveFor(typeData)
    const { order } = decision
    const result = await runCard(session, card)
    // Whoever went back out of what the card led to can choose another, but orders nothing twice.
    const hasOrdered = decision.order !== order
    const hasEndedOnBack = !options.isInitialFlow && !hasOrdered && Date.now() - lastBack < backWindow
    const isLeft = hasEndedOnBack || (isRecord(result) && result.exitCode === FlowExitCode.Restart)
    if (isLeft) decision.options.redirectCard = undefined
    return stays || isLeft ? 'stay' : 'goOn'
  }

  /** Journeys show a way back where they have one. */
  function leaveFor(typeData: ActionTypeData | undefined): void {
    const type = actionTypeOf(typeData)
    const isJourney = type === ActionType.Flow || type === ActionType.LegacyFlow
    if (isJourney && options.showBackButtonBeforeSelect && !options.skipBackButtonManagement) {
      event('toggleAppBarBackButton', { show: false })
    }
  }

  async function showLastOffer(): Promise<'goOn'> {
    await facts.showLastOffer()
    return 'goOn'
  }

  function showPreview({ cardId }: { cardId: string }): void {
    reporter.redirectCardSelected(cardId)
    previewed = cards.find(({ id }) => id === cardId)
    if (hideOnActionSelected) event('toggleAppBar', { show: previewed?.showPreview ?? false, unlessNeeded: true })
    if (previewed) page.update({ cardPreview: createCardPreview(toolkit, previewed) })
  }

  /** An action of the preview itself. */
  async function runOwnAction({ action }: { action: ActionTypeData }): Promise<'goOn'> {
    leaveFor(action)
    await runner.handleAction(action)
    return 'goOn'
  }

  function goBack(): void {
    if (session.overlay.isOpen) return
    if (isBusy) {
      lastBack = Date.now()
      return
    }
    reporter.redirectClick(RedirectClickKind.Back)
    if (previewed) {
      previewed = undefined
      page.update({ cardPreview: undefined, category: undefined })
      dress()
    } else if (canLeave) resolve({ callsOff: options.showBackButtonBeforeSelect })
  }
}
