import type { Sent } from '#contracts'
import type { PopUpView } from '#contracts/prompts'
import type { FlowToolkit, Translate } from '#engine'
import type { CardConfig } from '../tile-actions/card-document.ts'
import { slotAboveScreens } from '../tile-actions/tile-action.ts'
import type { ReportAction, TileActionRunner } from '../tile-actions/tile-action-runner.ts'

/** Shows a card above everything else until the customer chooses one of its actions, and does what that says. */
export async function presentCard(
  card: CardConfig,
  { tx, view, views }: Pick<FlowToolkit, 'tx' | 'view' | 'views'>,
  runner: Pick<TileActionRunner, 'invokeActionById'>,
  onActionTaken: ReportAction,
  onClosed?: () => void,
): Promise<void> {
  const popup = view(slotAboveScreens, views.PopUp, popUpInput(card, tx))
  const chosen = await Promise.race([popup.on('actionSelected'), popup])
  popup.remove()
  if (chosen) {
    const { actionId, logData } = chosen
    const action = card.cardActions?.find(({ id }) => id === actionId)
    onActionTaken(actionId, action?.reportingName, card.reportingName)
    await runner.invokeActionById(card, actionId, { logData })
  }
  onClosed?.()
}

function popUpInput({ id, cardHeader, cardMedia, cardContent, cardActions = [] }: CardConfig, tx: Translate) {
  const input: Sent<PopUpView['input']> = {
    id,
    cardHeader: cardHeader?.title ? { title: tx(cardHeader.title) } : undefined,
    cardMedia: cardMedia && { image: cardMedia.image },
    cardContent: cardContent && tx(cardContent),
    cardActions: cardActions.map(({ id, label = '' }) => ({ id, label: tx(label) })),
  }
  return input
}
