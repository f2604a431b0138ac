import { ButtonId, JourneyStatus, ViewStepName } from '#shared'
import { type FlashRun, log } from './flash-run.ts'
import type { RomSelectionHelper } from './rom-selection.ts'

/** Has the clerk choose the phone's system, as long as that is on its cable. Answers whether they did. */
export async function initRomSelection(run: FlashRun, selection: RomSelectionHelper | undefined): Promise<boolean> {
  const { view, views, action, on } = run.toolkit
  run.step(ViewStepName.RomSelection)
  if (!selection) {
    log.log('Error: Cannot start rom selection view - rom Selection helper is undefined')
    return true
  }
  run.status.journeyStatus(JourneyStatus.ActionRequired)
  const page = view(0, views.RomSelection, selection.getViewInitialInput(run.romUri))
  const leave = () => page.done({ actionId: ButtonId.Cancel, rowId: '' })
  run.stages.answer(leave, page.signal)
  on('deviceRemoval', leave, page.signal)
  const refresh = () => page.updateIfShown(selection.updateInputWithRomsInfo())
  selection.follow(refresh, page.signal)
  void selection.ready.then(refresh)
  const answer = await action(page)
  page.remove()
  run.status.journeyStatus(JourneyStatus.InProgress)
  const offer = answer && selection.findOffer(answer.rowId)
  if (!offer || answer.actionId === ButtonId.Cancel) {
    log.log('user clicked cancel from rom selection view - exit flash flow')
    return false
  }
  Object.assign(run, { romUri: offer.uri, romFriendlyName: offer.friendlyName, romModel: offer.model })
  return true
}
