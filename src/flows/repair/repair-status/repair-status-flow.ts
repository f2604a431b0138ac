/*
 * Runs the page on which repairs are found by store or by reference, from loading its
 * configuration until the clerk goes back. A search adds repairs to `rows` as they arrive, and
 * `refresh` sends the table, captions and inputs to the page; these variables are shared by the
 * handlers, and a change to them shows only after a refresh. Choosing a row or a reference runs
 * the `devicetimeline` journey. When that reports an answer to a price, `passOn` has the service
 * send it, tells the clerk the outcome and decides whether the repair is opened again.
 */
import type { TranslateableString } from '#contracts'
import type { QuoteActionRequest, TimelineSession } from '#contracts/history'
import type { LookupDeviceView, LookupRow } from '#contracts/repair'
import { debugLog, deepMerge, JourneyExitCode, HistoryLookupStringKey as Key, SessionType, whenAborted } from '#shared'
import type { TimelineQueryInput } from '../../history/timeline-query.ts'
import type { JourneyFlow, RunningJourney } from '../../journey.ts'
import {
  createPreloaderHelper,
  defineReporter,
  loadDomainConfiguration,
  mergeDynamicStrings,
  onPress,
  runNamed,
  tellCustomer,
  unknownVariant,
  unlessBack,
  wordFailure,
} from '../../toolkit/index.ts'
import { RepairStatusTimelineSearch } from './repair-search.ts'
import { type RepairStatusDocument, repairStatusDocument } from './repair-status-document.ts'
import { AnswerOutcome, readRepair, repairStatusService } from './repair-status-service.ts'
import { buildStatusRow, compareTableRows } from './status-cells.ts'

const log = debugLog('qor:apps:repairStatus')
const createRepairStatusReporter = defineReporter('repairStatusSessionGuid', {})

type Events = LookupDeviceView['events']

/** A clerk looks up the repairs of a store, follows one, and passes the customer's answer to its price on. */
export const repairStatusFlow: JourneyFlow<{ variantId?: string }, object> = async toolkit => {
  const { action, flow, input, on, onCanceled, signal, strings, tx, view, views } = toolkit
  const { device, logger, variantId } = input
  log('REPAIR_STATUS flow start')
  const preloader = createPreloaderHelper(toolkit, 1)
  preloader.show()
  const document = await unlessBack(toolkit, loadDomainConfiguration(repairStatusDocument))
  // Ends before there is a reporter, so this exit leaves no start or end in the journey's log.
  if (!document) return {}
  // The document is merged last, so its own captions replace the plain words. `passOn` hands the
  // same texts to its notice.
  const texts = deepMerge({ english: { ...plainWords } }, mergeDynamicStrings(document))
  strings(texts)
  preloader.strings(document.preloaderStrings)
  const reporter = createRepairStatusReporter(logger, signal)
  // Logged before the variant is looked up, so that an unknown variant still shows as a start with
  // an error for its end.
  reporter.logJourneyStart(variantId ?? '')
  const overrides = document.variants.find(({ id }) => id === variantId)?.journeyOverrides
  if (!overrides) {
    reporter.logJourneyEnd(JourneyExitCode.Error)
    throw unknownVariant(repairStatusDocument, document, variantId)
  }
  onCanceled(() => reporter.logJourneyEnd(JourneyExitCode.Done))

  const { minimalView = false, useUpperCase = false, forceUseUppercase, lookupDeviceDaysBefore } = overrides
  const { statuses, table: layout } = document
  const { columns, rowsPerPage } = layout
  const timelineSearch = new RepairStatusTimelineSearch()
  // Translated once and then kept: `search` writes the store and the checkboxes into it, and each
  // refresh sends it along, so the fields keep what was asked.
  const inputs = translateFields(document.inputFields, tx)
  let rows: LookupRow[] = []
  // The store of the latest search. `rowOf` reads it at the time of the call, and it fills the
  // store column.
  let storeId = ''
  let currentPage: number | undefined
  let searching: AbortController | undefined
  // Keeps the page from claiming that there are no results before anything was searched.
  let hasSearched = false
  /** Why there is nothing to see. */
  let failure: TranslateableString | undefined
  // Set while a repair's timeline is open, which keeps `back` from closing the page beneath it.
  let openRepair: RunningJourney | undefined

  const rowOf = (session: TimelineSession) => buildStatusRow(layout, { session, storeId, statuses, tx })
  // Three rows at two a page make 1.5, rounded up to 2 pages.
  const pages = () => (rows.length > 0 ? Math.ceil(rows.length / rowsPerPage) : 0)
  const table = () => ({
    head: columns.map(({ id, title = '', sortable = false }) => ({ id, title: tx(title), isSortable: sortable })),
    body: rows,
    rowsSizePage: rowsPerPage,
    pages: pages(),
    currentPage,
  })
  // The caption counts from 1 even for an empty table, so it reads page 1 of 1 while `pages` is 0.
  const captions = () => ({
    pagination: tx(Key.PaginationCaption, { of: currentPage ?? 1, from: Math.max(pages(), 1) }),
    storeSectionTitle: tx(Key.FilterSectionTitle),
    storeSearchButtonCaption: tx(Key.StoreSearchButtonCaption),
    refNumberSectionTitle: tx(Key.RefNumberSectionTitle),
    refSearchButtonCaption: tx(Key.RefSearchButtonCaption),
    noResultsTitle: failure ?? tx(hasSearched ? Key.NoResultsTitle : ''),
    pageTitle: tx(Key.PageTitle),
  })
  const page = view(0, views.LookupDevice, {
    table: table(),
    icons: document.icons,
    strings: captions(),
    minimalView,
    useUpperCase,
    inputs,
    preloader: false,
  })
  preloader.remove()
  const refresh = (more: object = {}) => page.updateIfShown({ table: table(), strings: captions(), inputs, ...more })

  page.on('sortTable', ({ colId, sortBy }) => {
    // Sorts all the rows that are loaded, across pages, and leaves the page number as it is.
    rows = rows.toSorted((one, other) => compareTableRows(one, other, colId, sortBy))
    refresh()
  })
  page.on('pageChange', change => {
    currentPage = change.currentPage
    refresh()
  })
  page.on('search', search)
  page.on(
    'selectedRow',
    onPress(toolkit, ({ rowId }: Events['selectedRow']) => {
      // `buildStatusRow` gives each row the id of its session, so the row's id finds the repair
      // again.
      const selector = { type: SessionType.RepairReturn, id: rowId }
      return openRepairTimeline({ sessionTypesIdsVariants: [selector] }, cellOf(rowId, 'deviceIMEI'))
    }),
  )
  page.on(
    'refSearch',
    onPress(toolkit, ({ refId }: Events['refSearch']) => {
      log('search by reference %s', refId)
      // The one reference that the clerk typed is passed under both keys, as the page doesn't tell
      // which kind it is.
      return openRepairTimeline({ additionalKeys: { referenceCode: refId, externalReference: refId } })
    }),
  )
  on('back', () => {
    if (!openRepair) page.done(undefined)
  })
  await action(page)
  // Without this a search that still runs would go on reading the history after its page has
  // closed.
  searching?.abort()
  reporter.logJourneyEnd(JourneyExitCode.Done)
  return {}

  /** What the table says of a repair; nothing where it doesn't list that. */
  function cellOf(rowId: string | undefined, column: 'deviceDetails' | 'deviceIMEI'): string {
    // Found by type, since the ids of columns are up to the document.
    const cell = rows.find(({ id }) => id === rowId)?.cols.find(({ type }) => type === column)
    return String(cell?.value ?? '')
  }

  /** Fills the table as repairs are found. A new search takes the place of the one that runs. */
  async function search(asked: Events['search']): Promise<void> {
    // Ends the wait of the earlier search, which then finds its own signal aborted and leaves the
    // page to this one.
    searching?.abort()
    const run = new AbortController()
    // Ties the search to the journey too, so cancelling that stops the reading.
    whenAborted(signal, () => run.abort())
    searching = run
    storeId = forceUseUppercase ? asked.storeId.toUpperCase() : asked.storeId
    if (inputs.store) inputs.store.strings = { ...inputs.store.strings, value: storeId }
    if (inputs.openCheckbox) inputs.openCheckbox.defaultState = asked.open ? 'checked' : 'unchecked'
    if (inputs.closedCheckbox) inputs.closedCheckbox.defaultState = asked.closed ? 'checked' : 'unchecked'
    // The old results have to go before the first refresh, or repairs of two stores would stand in
    // one table.
    rows = []
    currentPage = undefined
    hasSearched = true
    failure = undefined
    refresh({ preloader: true })

    const hasFailed = await timelineSearch.find({ ...asked, storeId }, lookupDeviceDaysBefore, run.signal, sessions => {
      rows = [...rows, ...sessions.map(rowOf)]
      // The first batch that holds repairs opens page 1. Later batches leave the page alone, as
      // the clerk may have turned it by then.
      if (sessions.length > 0) currentPage ??= 1
      refresh({ preloader: true })
    })
    const { description, values } = hasFailed ? await wordFailure(toolkit, 'search_failed_title') : {}
    // Checked after both waits, as a new search may have started during either; going on would put
    // this one's failure on the other's page.
    if (run.signal.aborted) return
    if (description) failure = tx(description, values)
    refresh({ preloader: false })
  }

  /** Shows one repair until the clerk goes back to the table, and anew after each answer to its price. */
  async function openRepairTimeline(session: TimelineQueryInput['session'], imei = ''): Promise<void> {
    // Set by the handler below and read once the timeline has ended.
    let opensAnew = false
    preloader.show('timeline')
    await runNamed(
      toolkit,
      'devicetimeline',
      {
        device,
        logger,
        session: { ...session, numberLimit: 1 },
        queryDevice: false,
        IMEI: imei,
        variantId: overrides?.deviceTimelineVariant,
        minimalView,
      },
      {
        prepare(child) {
          openRepair = child
          child.on('timelineLoaded', preloader.remove)
          // Covers a timeline that closes before it has loaded, which would otherwise leave the
          // preloader up.
          whenAborted(child.signal, () => {
            openRepair = undefined
            preloader.remove()
          })
          // The history tells more than the home screen listens to.
          const tellsMore = child as unknown as {
            on(name: 'quoteAction', hear: (data: QuoteActionRequest) => void): void
          }
          tellsMore.on('quoteAction', async answer => {
            // The result has to be stored before `back` ends the timeline, because the code after
            // `runNamed` reads it.
            opensAnew = await passOn(answer)
            child.notify('back', undefined)
          })
        },
      },
    )
    // Reopens only after the old timeline is gone. Each further answer goes through the same
    // steps.
    if (opensAnew) await openRepairTimeline(session, imei)
  }

  /**
   * Tells the repair shop what the customer says to its price, and the clerk whether it has the answer. Answers whether the repair
   * has news to look at.
   */
  async function passOn(answer: QuoteActionRequest): Promise<boolean> {
    const { action, partnerRef, qorRef, sessionId } = answer
    // By the time that the outcome is known, the clerk may be with another customer.
    const repair = [cellOf(sessionId, 'deviceDetails'), qorRef || partnerRef].filter(Boolean).join(', ')
    const { Answered, Lost, Outdated, Taken, Unchecked } = AnswerOutcome
    const outcome = await repairStatusService.handleAction(answer, logger)
    const isTaken = outcome === Taken
    // Not awaited, so the notice appears at once and the row changes behind it when the repair has
    // been read.
    if (isTaken) void readRow(sessionId)
    // The outcome's value is part of the key: `outdated` gives
    // `quote_answer_outdated_description`.
    const told = tx(`quote_answer_${outcome}_description`)
    // A taken answer is titled by what was said, as in `quote_accept_title`, the others by their
    // outcome. A lost one passes no title of its own.
    await flow(tellCustomer, {
      ...(outcome !== Lost && { title: `quote_${isTaken ? action : `answer_${outcome}`}_title` }),
      description: '${repair}$<br>${told}$',
      values: { repair, told },
      ...(isTaken && { icon: { icon: 'check_circle_outline' } }),
      texts,
    })
    // After the other outcomes, lost, unsure and waits, no change to the repair is known, so the
    // clerk returns to the table.
    return [Taken, Outdated, Answered, Unchecked].includes(outcome)
  }

  /** Shows how the repair stands, as far as it can be read. */
  async function readRow(id: string | undefined): Promise<void> {
    const session = await readRepair(id)
    if (!session) return
    // A repair opened by reference may not be in the table; then no row matches and the rows stay
    // as they were.
    rows = rows.map(row => (row.id === id ? rowOf(session) : row))
    refresh()
  }
}

/** What the clerk is told of the answer to a price, unless the document has words of its own. */
const plainWords = {
  search_failed_title: "The repairs couldn't be loaded. ${checkConnection}$",
  quote_accept_title: 'The price was accepted',
  quote_deny_title: 'The price was declined',
  quote_answer_taken_description: 'The repair shop has the answer.',
  quote_answer_lost_description: "The answer didn't reach the repair shop. Open the repair again to repeat it.",
  quote_answer_unsure_title: 'No word from the repair shop',
  quote_answer_unsure_description:
    'The answer may not have got there. Open the repair again, and answer if it still asks.',
  quote_answer_outdated_title: 'The price has changed',
  quote_answer_outdated_description: 'The answer was not sent. Ask the customer about the new price.',
  quote_answer_answered_title: 'There is an answer already',
  quote_answer_answered_description: 'This one was not sent. The repair shows what was said.',
  quote_answer_unchecked_title: "The price couldn't be checked",
  quote_answer_unchecked_description: 'The answer was not sent, as the price may have changed. Try again later.',
  quote_answer_waits_title: 'The first answer is still on its way',
  quote_answer_waits_description: 'Open the repair again in a minute, and answer if it still asks.',
}

type Fields = RepairStatusDocument['inputFields']

/**
 * `value` is what the field holds and not a caption key, so it is set aside while the captions are
 * translated and then put back. Each field is copied, which lets `search` change the result
 * without touching the loaded document.
 */
function translateFields(fields: Fields, tx: (key: string) => unknown): LookupDeviceView['input']['inputs'] {
  const translated = Object.entries(fields).map(([name, field]) => {
    const { value, ...captions } = field?.strings ?? {}
    const texts = Object.entries(captions).map(([key, caption]) => [key, tx(caption)])
    return [name, { ...field, strings: { ...Object.fromEntries(texts), value } }]
  })
  return Object.fromEntries(translated)
}
