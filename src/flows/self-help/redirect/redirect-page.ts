import { DocumentError } from '#shared'
import { Slot, unlessBack } from '../../toolkit/index.ts'
import { answerCardPresses, type Outcome, runCard } from './card-presses.ts'
import { createPageFacts } from './page-facts.ts'
import { redirectPagesDocument } from './redirect-document.ts'
import type { RedirectSession } from './redirect-flow.ts'
import { buildRedirectViewInput } from './redirect-input.ts'

/** Shows the cards and does what the customer presses. A page with a single card is as good as pressed. */
export async function showRedirectPage(session: RedirectSession): Promise<object> {
  const { document, options, preloader, toolkit, variant } = session
  const { action, event, externalEvent, tx, view, views } = toolkit
  const tiles = options.tiles.flatMap(id => document.tiles.find(tile => tile.id === id) ?? [])
  const notifications = options.showNotifications
    ? document.horizontalTiles.filter(({ id }) => options.notifications.includes(id))
    : undefined
  const cards = [
    ...tiles.flatMap(tile => (tile.subCategories?.length ? tile.subCategories : tile)),
    ...(notifications ?? []),
  ]
  if (cards.length === 0 && !options.actionsDataWithoutTiles) {
    throw new DocumentError(redirectPagesDocument.name, variant.id, 'Redirect cannot work without tiles')
  }
  externalEvent('finishSplash', {})

  const [only, ...others] = tiles
  if (only && others.length === 0 && !options.forceShowTiles && !options.isInitialFlow) {
    await action(runCard(session, only))
    return {}
  }

  const canLeave = options.showBackButtonBeforeSelect || !options.isInitialFlow
  const facts = await action(createPageFacts(session))
  let outcome: Outcome
  do {
    const found = await (canLeave ? unlessBack(toolkit, facts.gather(), session.overlay) : action(facts.gather()))
    if (!found) return { callsOff: true }
    const input = buildRedirectViewInput({ variant, store: document, toolkit, tiles, notifications, ...found })
    preloader.remove()
    dress()
    const page = view(Slot.Page, views.Redirect, input)
    for (const part of facts.gatherLater(input)) part.then(page.updateIfShown)
    outcome = await action(answerCardPresses(session, { page, cards, facts, canLeave, dress }))
  } while (options.isInitialFlow && !outcome)
  return outcome ?? {}

  function dress(): void {
    const { hideCurrentVariantTitle, title } = variant.appBar ?? {}
    event('toggleAppBar', { show: true })
    event('setAppTitle', title && !hideCurrentVariantTitle ? { title: tx(title) } : { revertToDefault: true })
    if (options.skipBackButtonManagement) return
    event('toggleAppBarBackButton', { show: options.showBackButtonBeforeSelect ?? false })
  }
}
