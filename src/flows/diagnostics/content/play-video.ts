import type { JourneyToolkit } from '../../journey.ts'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { createDiagnosticsReporter, type DiagnosticsReporter } from '../diagnostics-reporter.ts'
import type { SuggestionFlowInput } from '../suggestions/flow-handlers.ts'

interface Video {
  url: string
  suggestion: ConfiguredSuggestion
  /** By which action the customer started it. */
  actionId: string
}

/** Plays a video until the customer goes back. Its records share an identifier. */
export async function playVideo(
  { action, externalEvent, on, view, views }: JourneyToolkit,
  reporter: DiagnosticsReporter,
  { url, suggestion, actionId }: Video,
): Promise<void> {
  const { id, reportingName, actions } = suggestion
  const solutionType = actions.find(each => each.id === actionId)?.solutionType ?? ''
  const followed = { id, actionId, friendlyName: reportingName, actionType: 'video', solutionType }
  reporter.createVideoSessionGuid()
  reporter.logCategorySuggestionAction(followed)
  externalEvent('categorySuggestionAction', { suggestion: followed })
  reporter.logCategorySuggestionVideoStart(url, id, reportingName)
  const player = view(1, views.VideoPlayer, { videoUrl: url })
  await action(on('back'))
  player.remove()
  reporter.logCategorySuggestionVideoEnd()
  reporter.clearVideoSessionGuid()
}

/** Plays the video that a suggestion names. */
export async function playSuggestedVideo(toolkit: JourneyToolkit<SuggestionFlowInput>): Promise<void> {
  const { logger, suggestion, videoUrl: url = '' } = toolkit.input
  if (!suggestion) return
  await playVideo(toolkit, createDiagnosticsReporter(logger), { url, suggestion, actionId: '@@internalVideoContent' })
}
