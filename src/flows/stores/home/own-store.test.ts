import { expect, test, vi } from 'vitest'
import { answer, fakeApis, fakePhone } from '../../toolkit/stage.testing.ts'
import { createStoreLookup } from './own-store.ts'

test('the store of a computer is asked for until somebody can tell, also that there is none', async () => {
  fakePhone({ documents: { 'flows/storeValidation': null } })
  const getLocationsByComputerName = vi
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce({ status: 'SERVER_ERROR' })
    .mockResolvedValue({ status: 'UNKNOWN_COMPUTER_NAME' })
  fakeApis({ host: { getHostName: () => answer('store') }, serviceLocation: { getLocationsByComputerName } })
  const findOwnStore = createStoreLookup()
  for (let journeys = 0; journeys < 5; journeys += 1) await findOwnStore()
  expect(getLocationsByComputerName).toHaveBeenCalledTimes(3)
})
