import type { CardPress } from '#contracts/cards'
import type { PopupOrigin } from '#shared'
import type { CardConfig } from '../../tile-actions/card-document.ts'
import type { RedirectSession } from './redirect-flow.ts'

/** Does what customers press on the offers and reminders of a page, and records where they pressed it. */
export function createPopUpPresses(
  { document, options, promotions, reporter, runner, variant }: RedirectSession,
  origin: PopupOrigin,
) {
  async function find(id: string): Promise<CardConfig | undefined> {
    const earned = (await promotions?.getConvertedCards({ type: 'cardConfiguration' })) ?? []
    return [...document.tiles.filter(each => options.popupListIds.includes(each.id)), ...earned].find(
      card => card.id === id,
    )
  }
  return {
    async recordOpened({ id }: { id: string }): Promise<void> {
      const card = await find(id)
      const actionIds = (card?.cardActions ?? []).map(action => action.id)
      if (card) reporter.popupInvoked(id, actionIds, card.reportingName, origin)
    },

    /** Answers whether the press was on one of them that knows what to do. */
    async answer({ cardId, actionId, logData }: CardPress): Promise<boolean> {
      const card = await find(cardId)
      const action = card?.cardActions?.find(({ id }) => id === actionId)
      if (!card || !action) return false
      reporter.popupOptionSelected(cardId, actionId, action.reportingName, card.reportingName, origin, variant.id)
      if (!action.typeData) return false
      await runner.invokeActionById(card, actionId, { logData: { ...logData, cardId, actionId } })
      return true
    },
  }
}
