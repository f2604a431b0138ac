import { expect, it, vi } from 'vitest'
import { addAllFamilies, findJourneyFlow, viewCode } from './flow-registry.ts'

it.each([
  ['devicetimeline', 'DeviceTimeline'],
  // By way of the flows that it runs within itself.
  ['repairReturn', 'DiagnosticsCategorySelection'],
])('asks for the first view of %s at once, before anything is drawn for the journey', async (name, view) => {
  await addAllFamilies()
  const fetchView = vi.spyOn(viewCode, 'fetch')
  const flow = findJourneyFlow(name)
  expect(fetchView.mock.calls).toEqual([[view]])
  await flow
  fetchView.mockRestore()
})
