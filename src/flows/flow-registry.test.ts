import { expect, it, vi } from 'vitest'
import { addAllFamilies, findJourneyFlow, viewCode } from './flow-registry.ts'

it('asks for the code of a first view at once, before anything is drawn for the journey', async () => {
  await addAllFamilies()
  const fetchView = vi.spyOn(viewCode, 'fetch')
  const flow = findJourneyFlow('devicetimeline')
  expect(fetchView.mock.calls).toEqual([['DeviceTimeline']])
  await flow
  fetchView.mockRestore()
})
