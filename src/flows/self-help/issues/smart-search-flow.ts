import type { ContextLogger, Device } from '#device'
import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import {
  createBackStages,
  createPreloaderHelper,
  defineReporter,
  ErrorPromptOption,
  loadDomainConfiguration,
  loadErrorHandling,
  record,
  showErrorPrompt,
} from '../../toolkit/index.ts'
import { createKnownIssues, type Issue } from './known-issues.ts'
import { smartSearchDocument } from './smart-search-document.ts'

const createSmartSearchReporter = defineReporter('smartSearchSessionGuid', {
  smartSearchResult: record('smart_search_result', (found: boolean, term: string) => ({ found, term })),
  smartSearchEnd: record('smart_search_end', (actionId: string) => ({ actionId })),
  smartSearchTapSearchResult: record('smart_search_tap_result', (title: string, id: string) => ({ title, id })),
})

/** What the customer typed, and what was found. Without a list, nothing was. */
export interface Search {
  term: string
  results?: Issue[] | undefined
}

interface SmartSearchResult {
  exitCode: 'Done'
  data: { issue?: Issue | undefined; variant?: string | undefined; searched?: Search }
}

/** The customer describes the trouble and picks the issue that fits, or another way on. */
export const smartSearchFlow: FlowProcedure<
  {
    device: Device
    logger: ContextLogger
    /** The search that the customer comes back to. */
    searched?: Search | undefined
  },
  SmartSearchResult,
  ShellEvents,
  JourneyNotifications
> = async toolkit => {
  const { action, event, input, signal, strings, tx, view, views } = toolkit
  createPreloaderHelper(toolkit).show()
  const reporter = createSmartSearchReporter(input.logger, signal)
  const stages = createBackStages(toolkit)
  const left = stages.back(signal).then((): SmartSearchResult['data'] => ({}))
  const chosen = await action(Promise.race([left, search()]))
  reporter.smartSearchEnd(chosen.variant ?? '')
  if (chosen.issue) reporter.smartSearchTapSearchResult(chosen.issue.title, chosen.issue.id)
  return { exitCode: 'Done', data: chosen }

  async function search(): Promise<SmartSearchResult['data']> {
    const { strings: captions, icons, actions, options } = await action(loadDomainConfiguration(smartSearchDocument))
    strings({ english: { smartSearchFailedText: "We couldn't search just now. ${checkConnection}$" } })
    strings(captions)
    event('setAppTitle', { title: tx('smartSearchAppTitle') })
    event('toggleAppBarBackButton', { show: true })
    let searched = input.searched ?? { term: '', results: [] }
    const page = view(0, views.SmartSearch, {
      strings: {
        title: tx('smartSearchTitle'),
        searchPlaceholder: tx('smartSearchPlaceholder'),
        noResultsText: tx('smartSearchNoResultsText'),
        bottomSectionTitle: tx('smartSearchBottomSectionTitle'),
      },
      icons,
      ...searched,
      finishedSearch: true,
      actions: actions.map(({ caption, ...rest }) => ({ ...rest, caption: tx(caption) })),
    })
    const known = createKnownIssues(input.device)
    let lastTerm = searched.term

    async function look(value: string): Promise<void> {
      lastTerm = value
      const term = value.trim()
      if (!term) return page.update({ results: [] })
      page.update({ finishedSearch: false })
      const isLongEnough = term.length >= (options.minChars ?? 0)
      const search = isLongEnough ? known.search(term) : Promise.resolve([])
      const [outcome] = await action(Promise.allSettled([search]))
      // The customer may have typed on.
      if (value !== lastTerm || !page.isShown) return
      if (outcome.status === 'rejected') return tellOfFailure(value, outcome.reason)
      const results = outcome.value
      if (isLongEnough) reporter.smartSearchResult(results.length > 0, value)
      searched = { term: value, results: results.length > 0 || !isLongEnough ? results : undefined }
      page.update({ finishedSearch: true, results: searched.results })
    }

    async function tellOfFailure(value: string, error: unknown): Promise<void> {
      const config = await action(loadErrorHandling())
      const answer = await showErrorPrompt(toolkit, config, { error, description: 'smartSearchFailedText' })
      if (answer === ErrorPromptOption.Retry) return look(value)
      page.updateIfShown({ finishedSearch: true, results: [] })
    }

    page.on('searchTerm', ({ value }) => look(value))
    return new Promise(resolve => {
      page.on('actionSelected', ({ id }) => resolve({ variant: id, searched }))
      page.on('optionSelected', ({ option }) => {
        event('setAppTitle', { title: tx('issueAppTitle') })
        resolve({ issue: searched.results?.find(({ id }) => id === option.id), searched })
      })
    })
  }
}
