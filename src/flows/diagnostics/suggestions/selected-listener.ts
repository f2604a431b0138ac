import { ActionState } from '#shared'
import { createOverlay, onPress, openAddress } from '../../toolkit/index.ts'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { createSuggestionActionListener, findSuggestion } from './action-listener.ts'
import { log, type SuggestionListenerContext } from './suggestion-context.ts'

/** A press on a suggestion itself. */
export interface SuggestionChoice {
  categoryId: string
  suggestionId: string
  actionId?: string | undefined
  /** Does at once what the suggestion is about. */
  autoRun?: boolean
  title?: string | undefined
  /** It is one of those that a search has found. */
  isSearch?: boolean
}

/** Opens suggestions: what they are about happens at once, or there is a page to read first. It ends when that is closed. */
export function createSuggestionSelectedListener(context: SuggestionListenerContext) {
  return async (choice: SuggestionChoice): Promise<void> => {
    const { categoryId, suggestionId, autoRun = false, isSearch = false, title } = choice
    const suggestion = isSearch
      ? context.found?.().find(({ id }) => id === suggestionId)
      : findSuggestion(context, categoryId, suggestionId)
    if (!isSearch) tellWhatIsOpened(context, choice, suggestion)
    const ownActionId = suggestion?.autoPerformActionOnSelection
    if (autoRun || ownActionId) {
      const own = suggestion?.actions.find(({ id }) => id === ownActionId)
      const actionId = own?.id ?? choice.actionId
      if (!actionId) return log('Suggestion %s has no action %s to start with', suggestionId, ownActionId)
      const follow = createSuggestionActionListener(context)
      await follow({ categoryId, suggestionId, actionId, title: suggestion?.title ?? title }, suggestion)
      return
    }
    if (!suggestion) return log('There is no suggestion %s in category %s', suggestionId, categoryId)
    await showSuggestion(context, categoryId, suggestion)
  }
}

function tellWhatIsOpened(
  { session: { reporter, toolkit } }: SuggestionListenerContext,
  { categoryId: category, suggestionId: id, title }: SuggestionChoice,
  suggestion: ConfiguredSuggestion | undefined,
): void {
  const opened = { category, id, reportingName: suggestion?.reportingName ?? title ?? id }
  reporter.logSuggestionSelected(opened)
  toolkit.externalEvent('suggestionSelected', opened)
}

/** Above the pages that suggestions are chosen on, which stay as they are. */
const slot = 2

async function showSuggestion(
  context: SuggestionListenerContext,
  categoryId: string,
  { id: suggestionId, title = '', body = '', actions }: ConfiguredSuggestion,
): Promise<void> {
  const { device, document, toolkit } = context.session
  const { action, event, on, tx, view, views } = toolkit
  event('setAppTitle', { title: tx(title) })
  event('toggleAppBar', { show: true })
  event('toggleAppBarBackButton', { show: true })
  const type = document.options.useSwipeView ? views.SwipeContentView : views.ContentView
  const done = new Set<string>()
  const available = () =>
    actions.map(({ id, caption = '', icon }) => ({
      id,
      icon: done.has(id) ? { icon: 'check' } : icon,
      state: done.has(id) ? ActionState.Disabled : ActionState.Enabled,
      strings: { caption: tx(caption) },
    }))
  const page = view(slot, type, {
    isLoading: false,
    strings: {
      title: tx(title),
      body: tx(body),
      description: '',
      hide_image_button: tx('content_view_hide_image_button_caption'),
      show_image_button: tx('content_view_show_image_button_caption'),
    },
    availableActions: available(),
    tutorials: [],
    toggleView: false,
  })
  const overlay = createOverlay()
  const follow = createSuggestionActionListener({ ...context, onSuppressBack: overlay.run })
  page.on('contentLink', ({ link }) => openAddress(device, link))
  page.on(
    'action',
    onPress(toolkit, async ({ id: actionId }) => {
      if ((await follow({ categoryId, suggestionId, actionId })) !== 'done') return
      done.add(actionId)
      page.updateIfShown({ availableActions: available() })
    }),
  )
  on('back', () => overlay.isOpen || page.done(undefined), page.signal)
  await context.onSuppressBack(() => action(page))
  page.remove()
  event('setAppTitle', { revertToDefault: true })
}
