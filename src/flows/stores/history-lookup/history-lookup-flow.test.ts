import { expect, test, vi } from 'vitest'
import type { HistoryLookupView } from '#contracts/repair'
import { answer, fakeApis, fakePhone, journeyInput, runFlow } from '../../toolkit/stage.testing.ts'
import { historyLookupFlow } from './history-lookup-flow.ts'

const columns = [
  { id: 'phone', order: 2, type: 'combineFields', combineFields: ['make', 'model'] },
  { id: 'time', order: 1, type: 'date', sortable: true },
]

test('a clerk sees what was done in the days that they ask for, today up to now', async () => {
  vi.useFakeTimers({ now: new Date('2027-01-20T12:00:00Z'), toFake: ['Date'] })
  fakePhone({ documents: { 'flows/historyLookup': { table: { columns, rowsPerPage: 2 } } } })
  const rows = [['2027-01-02T10:00:00Z', 'Aldermoor', 'Seven'], ['no date', 'Corvane'], ['2027-01-01T10:00:00Z']]
  const getDataExport = vi.fn(async (_: object) => ({ results: { fields: ['time', 'make', 'model'], rows } }))
  fakeApis({ host: { getFrameworkInfo: () => answer({ frameworkId: 'F1' }) }, dataExport: { getDataExport } })
  const clerk = runFlow(historyLookupFlow, await journeyInput({}))
  const page = await clerk.sees('HistoryLookup')
  const search = async (startDate: string, endDate: string) => {
    page.event('search', { startDate, endDate })
    await vi.waitFor(() => expect((page.input as HistoryLookupView['input']).preloader).toBe(false))
    return getDataExport.mock.lastCall?.[0]
  }
  const startOf = (day: number) => new Date(2027, 0, day).getTime() / 1000

  const upToNow = { from: startOf(13), to: Date.now() / 1000 }
  expect(await search('2027-01-13T12:00:00', '2027-01-20T02:00:00')).toMatchObject(upToNow)
  const { table } = page.input as HistoryLookupView['input']
  expect(table.pages).toBe(2)
  expect(table.body?.map(({ cols }) => cols.map(({ value }) => value))).toEqual([
    [Date.UTC(2027, 0, 2, 10) / 1000, 'Aldermoor Seven'],
    ['no date', 'Corvane '],
    [Date.UTC(2027, 0, 1, 10) / 1000, ' '],
  ])
  expect(await search('2027-01-01T12:00:00', '2027-01-10T12:00:00')).toMatchObject({ to: startOf(11) - 1 })

  vi.spyOn(console, 'error').mockImplementation(() => {})
  getDataExport.mockRejectedValueOnce(new Error('offline'))
  await search('2027-01-01T12:00:00Z', '2027-01-10T12:00:00Z')
  ;(await clerk.sees('Prompt')).done({ optionSelected: 'abort' })
  expect((page.input as HistoryLookupView['input']).strings.noResultsTitle).toBe('')
  page.done({})
  expect(await clerk.result).toEqual({})
})
