import { expect, test, vi } from 'vitest'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import {
  fakeApis,
  fakePhone,
  journeyInput,
  packagedDocument,
  runFlow,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { deviceCareJourneys } from '../device-care/device-care-journeys.ts'
import { capitalizeLabel } from './chip-selection.ts'
import { issueDrivenFlow } from './issue-driven-flow.ts'
import type { IssueDrivenInput } from './issue-flow-input.ts'

const issue = (id: string, label: string) => ({ id, title: `Issue ${id}`, tests: [], associatedLabels: [label] })
const issues = [issue('1', 'battery'), issue('2', 'battery'), issue('3', 'camera')]

async function openIssues(
  search = async (_: { searchTerm: string }): Promise<object> => ({ status: 'OK', issues: [] }),
) {
  const searchDocument = await import('../../../../simulator/documents/self-help/flows/smartSearch.json')
  fakePhone({ documents: { 'flows/smartSearch': searchDocument.default } })
  fakeApis({
    qorCloud: {
      deviceIssues: {
        listLabels: async () => ({ status: 'OK', labels: ['battery', 'camera'] }),
        listIssues: async () => ({ status: 'OK', issues }),
        search,
      },
    },
  } as never)
  const repairs: Record<string, unknown>[] = []
  const end = { action: 'quit', isSummary: false }
  registerFlow('repairReturn', async ({ input }) => {
    repairs.push(input as never)
    return { ...end }
  })
  const document = packagedDocument('flows/deviceCare') as never as Parameters<typeof deviceCareJourneys>[0]
  const overrides = document.variants[0]?.journeyOverrides
  const { logger, records } = testLogger()
  const { input } = deviceCareJourneys(document, overrides as never, ((key: string) => key) as never).issue
  const customer = runFlow(issueDrivenFlow, {
    ...(await journeyInput({ logger })),
    ...input,
  } as never as IssueDrivenInput)
  return { ...customer, repairs, end, records }
}

test('the repair begins with the chosen issue; whoever leaves it early chooses again', async () => {
  const customer = await openIssues()
  const categories = await customer.sees('ChipSelection')
  expect(categories.input.chips).toMatchObject([{ caption: 'Battery' }, { caption: 'Camera' }, { id: 'search' }])

  // There is but one issue with cameras.
  categories.done({ optionSelected: 'camera' })
  const again = await customer.sees('ChipSelection')
  expect(customer.repairs).toMatchObject([
    { variantId: 'issueSelectectedRepair', selectedChip: 'camera', diagnosticsOverride: { issue: { id: '3' } } },
  ])
  again.done({ optionSelected: 'battery' })
  ;(await customer.sees('ChipSelection')).done({ optionSelected: '2' })
  const issuesAgain = await customer.sees('ChipSelection')
  expect(issuesAgain.input.chips).toHaveLength(3)
  customer.notify('back')
  const last = await customer.sees('ChipSelection')
  expect(last.input.chips[0]).toMatchObject({ caption: 'Battery' })

  customer.end.isSummary = true
  last.done({ optionSelected: 'runFullDiagnostics' })
  expect(await customer.result).toEqual({ code: 'end', isSummary: true })
  expect(customer.repairs.at(-1)).toMatchObject({ variantId: 'iHaveAnIssueFullDiagnostics' })
  expect(customer.records.at(-1)).toMatchObject({ type: 'issue_driven_end', data: { exitCode: 'Success' } })
})

test.each(['quit', 'continue'])(
  'whoever is done with the results of an issue is done with it all (%s)',
  async action => {
    const customer = await openIssues()
    Object.assign(customer.end, { action, isSummary: true })
    ;(await customer.sees('ChipSelection')).done({ optionSelected: 'battery' })
    ;(await customer.sees('ChipSelection')).done({ optionSelected: '1' })
    expect(await customer.result).toEqual({ code: 'end' })
  },
)

test('Back from the first page ends the choice without a record of its end', async () => {
  const customer = await openIssues()
  await customer.sees('ChipSelection')
  customer.notify('back')
  expect(await customer.result).toBeUndefined()
  expect(customer.records.map(({ type }) => type)).not.toContain('issue_driven_end')
})

test('Back goes one page up, also from a search', async () => {
  const customer = await openIssues()
  ;(await customer.sees('ChipSelection')).done({ optionSelected: 'battery' })
  ;(await customer.sees('ChipSelection')).done({ optionSelected: 'search' })
  await customer.sees('SmartSearch')
  customer.notify('back')
  expect((await customer.sees('ChipSelection')).input.chips[0]).toMatchObject({ id: '1' })
  customer.notify('back')
  expect((await customer.sees('ChipSelection')).input.chips[0]).toMatchObject({ id: 'battery' })
  customer.notify('back')
  expect(await customer.result).toBeUndefined()
})

test('a search leads to the issue, says when there is none, and tells of a failure', async () => {
  const search = vi.fn(async ({ searchTerm }: { searchTerm: string }): Promise<object> => {
    if (searchTerm === 'lost') throw new Error('offline')
    return { status: 'OK', issues: searchTerm === 'drain' ? [issues[0]] : [] }
  })
  const customer = await openIssues(search)
  ;(await customer.sees('ChipSelection')).done({ optionSelected: 'search' })
  const page = await customer.sees('SmartSearch')
  page.event('searchTerm', { value: 'unicorn' })
  await expect.poll(() => page.input.finishedSearch).toBe(true)
  expect(page.input.results).toBeUndefined()
  page.event('searchTerm', { value: 'lost' })
  ;(await customer.sees('PromptError')).done({ optionSelected: 'abort' })
  page.event('searchTerm', { value: 'drain' })
  await expect.poll(() => page.input.results).toMatchObject([{ id: '1' }])
  customer.end.action = 'continue'
  page.event('optionSelected', { option: { id: '1', title: '' } })
  expect(await customer.result).toMatchObject({ code: 'continue' })
  expect(customer.repairs).toMatchObject([{ diagnosticsOverride: { issue: { id: '1', title: 'Issue 1' } } }])
})

test('names keep the capitals that they are known by', () => {
  expect(['wi-fi', 'Wi-Fi', 'SIM CARD', ''].map(label => capitalizeLabel(label, ['Wi-Fi']))).toEqual([
    'Wi-fi',
    'Wi-Fi',
    'Sim card',
    '',
  ])
})
