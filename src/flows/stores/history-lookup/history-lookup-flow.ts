import type { InferOutput } from 'valibot'
import type { HistoryLookupView, LookupCell, LookupRow } from '#contracts/repair'
import { apiRoot } from '#device'
import { HistoryLookupColumn, inOrder, JourneyExitCode } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import { compareTableRows } from '../../repair/repair-status/status-cells.ts'
import {
  createFlowLogger,
  createPreloaderHelper,
  defineReporter,
  loadDomainConfiguration,
  onPress,
  Slot,
  unlessBack,
} from '../../toolkit/index.ts'
import { historyLookupDocument } from './history-lookup-document.ts'

type Column = InferOutput<typeof historyLookupDocument.schema>['table']['columns'][number]

const log = createFlowLogger('historyLookup')
const createHistoryLookupReporter = defineReporter(undefined, {})

/** Shows clerks what was done on this computer between two days. */
export const historyLookupFlow: JourneyFlow<object, object> = async toolkit => {
  const { action, input, on, signal, strings, tx, view, views } = toolkit
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  log.flowStart()
  const reporter = createHistoryLookupReporter(input.logger, signal)
  const loaded = await unlessBack(
    toolkit,
    Promise.all([loadDomainConfiguration(historyLookupDocument), apiRoot.api.host.getFrameworkInfo().promise()]),
  )
  if (!loaded) return {}
  const [{ icons, options, table: layout, tableFilters, ...document }, { frameworkId }] = loaded
  strings(document.strings)
  reporter.logJourneyStart('historyLookup')
  const columns = inOrder(layout.columns)
  const { relativeDates, dateRange } = tableFilters
  const caption = (key = '') => key && tx(key)
  const text = (name: string) => tx(`history_look_up_${name}`)

  let rows: LookupRow[] = []
  const table = () => ({
    head: columns.map(({ id, title, sortable = false }) => ({ id, title: caption(title), isSortable: sortable })),
    body: rows,
    rowsSizePage: layout.rowsPerPage,
    pages: Math.ceil(rows.length / layout.rowsPerPage),
    currentPage: 1,
  })
  const dayField = (
    { strings = {}, validations = {} }: NonNullable<typeof dateRange>['startDate'] = { strings: {}, validations: {} },
  ) => ({
    strings: { label: caption(strings.label), placeholder: caption(strings.placeholder) },
    validations: { ...validations, helperText: caption(validations.helperText) },
  })
  const captions = {
    pagination: text('pagination'),
    storeSectionTitle: text('store_section_title'),
    refNumberSectionTitle: text('ref_number_section_title'),
    refSearchButtonCaption: text('ref_search_button_caption'),
    storeSearchButtonCaption: text('store_search_button_caption'),
    storeFinishButtonCaption: text('store_finish_button_caption'),
    noResultsTitle: text('no_results_title'),
    pageTitle: text('page_title'),
  }
  const page = view(Slot.Page, views.HistoryLookup, {
    table: table(),
    icons,
    inputs: {
      dateRange: {
        relative: relativeDates.map(({ range, strings: { label } }) => ({ range, strings: { label: caption(label) } })),
        startDate: dayField(dateRange?.startDate),
        endDate: dayField(dateRange?.endDate),
        maxRange: dateRange?.maxRange,
      },
    },
    strings: captions,
  })
  preloader.remove()
  page.on(
    'search',
    onPress(toolkit, async ({ startDate, endDate }: HistoryLookupView['events']['search']) => {
      rows = []
      page.updateIfShown({ preloader: true })
      // Whoever has got no answer doesn't know that there is nothing.
      let noResultsTitle: string | typeof captions.noResultsTitle = ''
      try {
        const query = {
          source: 'history_lookup',
          from: toSeconds(startOf(new Date(startDate))),
          to: toSeconds(endOf(new Date(endDate))),
          searchQueryParams: { 'Framework ID': frameworkId ?? '' },
        }
        const { results } = await apiRoot.api.dataExport.getDataExport(query, reporter.logger)
        noResultsTitle = captions.noResultsTitle
        const { fields, rows: found } = results ?? {}
        if (fields && found) {
          rows = found.map((values, index) => {
            const record = Object.fromEntries(fields.map((field, place) => [field, values[place]]))
            const cols = columns.map(column => cellOf(column, record, options.tableDateFormat))
            return { id: String(index + 1), isSelectable: false, cols }
          })
        }
      } finally {
        page.updateIfShown({ table: table(), preloader: false, strings: { ...captions, noResultsTitle } })
      }
    }),
  )
  page.on('sortTable', ({ colId, sortBy }) => {
    rows = rows.toSorted((one, other) => compareTableRows(one, other, colId, sortBy))
    page.updateIfShown({ table: table() })
  })
  on('back', () => page.done({}))
  await action(page)
  reporter.logJourneyEnd(JourneyExitCode.Done)
  log.flowEnd()
  return {}
}

const toSeconds = (date: Date) => Math.floor(date.getTime() / 1000)

/** The first moment of that day, or of one so many days later, by the clock of the store. */
const startOf = (date: Date, later = 0) => new Date(date.getFullYear(), date.getMonth(), date.getDate() + later)

/** The whole of that day, as far as it is over. */
const endOf = (date: Date) => new Date(Math.min(startOf(date, 1).getTime() - 1, Date.now()))

function cellOf({ id, type, combineFields }: Column, record: Record<string, unknown>, format: string): LookupCell {
  const told = (field: string) => String(record[field] ?? '')
  if (type === 'combineFields') return { id, value: combineFields.map(told).join(' ') }
  const time = type === 'date' ? toSeconds(new Date(told(id))) : Number.NaN
  if (Number.isNaN(time)) return { id, value: told(id) }
  return { id, value: time, type: HistoryLookupColumn.SubmissionDate, options: { format } }
}
