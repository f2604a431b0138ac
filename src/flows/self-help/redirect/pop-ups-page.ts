import { PopupOrigin } from '#shared'
import { createFlowLogger, onPress, Slot, unlessBack } from '../../toolkit/index.ts'
import { createPopUpPresses } from './pop-up-presses.ts'
import { buildPopupsListInput } from './pop-ups-input.ts'
import type { RedirectSession } from './redirect-flow.ts'

const log = createFlowLogger('redirect')

/** Shows the offers and reminders for the customer, until they go back. */
export async function showPopUpsList(session: RedirectSession): Promise<object> {
  const { options, overlay, preloader, toolkit, variant } = session
  const { action, event, on, tx, view, views } = toolkit
  const input = await unlessBack(toolkit, buildPopupsListInput(session), overlay)
  if (!input) return {}
  preloader.remove()
  if (variant.appBar?.title) event('setAppTitle', { title: tx(variant.appBar.title) })
  if (!options.skipBackButtonManagement) event('toggleAppBarBackButton', { show: true })
  const page = view(Slot.Page, views.PopUpsList, input)
  const presses = createPopUpPresses(session, PopupOrigin.Promotions)
  page.on('popupInvoked', presses.recordOpened)
  page.on(
    'actionSelected',
    onPress(toolkit, async press => {
      if (!(await overlay.run(() => presses.answer(press)))) {
        log.log(`Tile with id: ${press.cardId} and actionId ${press.actionId} was not found`)
      }
    }),
  )
  on('back', () => overlay.isOpen || page.done(undefined), page.signal)
  await action(page)
  return {}
}
