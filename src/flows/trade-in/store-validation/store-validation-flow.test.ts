import { expect, test, vi } from 'vitest'
import { LocationMode } from '#device'
import { CancellationError } from '#engine'
import {
  answer,
  fakeApis,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { storeValidationFlow } from './store-validation-flow.ts'

const position = { latitude: 51.5, longitude: -0.1 }
const store = { locationId: 'LDN-014', name: 'Strand' }

async function find(nearby: object[], options: object = {}, input: object = {}, remembers = {}) {
  const getLocation = () => Object.assign(answer(position), { position: () => {}, callStop: () => {} })
  const device = testDevice(
    { OS: 'Android' },
    { location: { getLocation, getLocationState: () => answer(LocationMode.HighAccuracy) } },
  )
  const getLocationById = vi.fn(async ({ input: { locationId } }) =>
    locationId === store.locationId ? { status: 'OK', location: store } : { status: 'OK' },
  )
  const prompts = { invalidStore: { title: 'No such store' } }
  fakePhone({ device, documents: { 'flows/storeValidation': { prompts, options } }, remembers })
  fakeApis({
    host: { getHostName: () => answer('') },
    serviceLocation: {
      getLocationById,
      getNearestLocations: async () => ({
        status: 'OK',
        locationsAndProximity: nearby.map(location => ({ location })),
      }),
    },
  })
  const { logger } = testLogger()
  const clerk = runFlow(storeValidationFlow, await journeyInput({ device, logger, ...input }))
  return { ...clerk, logger }
}

test('the one store nearby is the store, whatever was thought before', async () => {
  const { result, logger } = await find([store], {}, { storeId: 'old' })
  expect(await result).toEqual({ storeId: 'LDN-014' })
  expect(logger.getContext('StoreId')).toBe('LDN-014')
})

test('between two stores the clerk decides, and hears of a number that is none', async () => {
  const clerk = await find([store, { locationId: 'LDN-015' }])
  ;(await clerk.sees('TextInputPrompt')).done({ value: 'LDN-999' })
  const problem = await clerk.sees('Prompt')
  expect(problem.input.title).toBe('No such store')
  problem.done({ optionSelected: 'ok' })
  const again = await clerk.sees('TextInputPrompt')
  expect(again.input.textInput.strings?.defaultValue).toBe('LDN-999')
  again.done({ value: 'LDN-014' })
  expect(await clerk.result).toEqual({ storeId: 'LDN-014' })
})

test('going back calls off what was to be done for the store', async () => {
  const clerk = await find([])
  await clerk.sees('TextInputPrompt')
  clerk.notify('back')
  await expect(clerk.result).rejects.toThrow(CancellationError)
})

test('whoever skips the search gets the store that was given', async () => {
  expect(await (await find([], { skipLocation: true }, { storeId: 'given' })).result).toEqual({ storeId: 'given' })
})

test('a clerk is not asked twice where the app keeps the last store', async () => {
  const between = [store, { locationId: 'LDN-015' }]
  const remembers = {}
  const clerk = await find(between, { useStoreIdFromCache: true }, {}, remembers)
  ;(await clerk.sees('TextInputPrompt')).done({ value: 'LDN-014' })
  await clerk.result
  const later = await find(between, { useStoreIdFromCache: true }, {}, remembers)
  expect(await later.result).toEqual({ storeId: 'LDN-014' })
})
