import { expect, test, vi } from 'vitest'
import { deferred, FlowExitCode } from '#shared'
import {
  answer,
  failure,
  fakePhone,
  journeyInput,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { storageOptimizationFlow } from '../storage/storage-optimization-flow.ts'
import {
  ApplicationManagementContext,
  type ApplicationManagementInput,
  applicationManagementFlow,
} from './application-management-flow.ts'

const day = 24 * 60 * 60 * 1000
const now = new Date('2026-06-01').getTime()
const app = (packageName: string, size: number | undefined, daysAgo: number) => ({
  ...{ packageName, label: packageName.toUpperCase(), size },
  lastUsed: daysAgo < 0 ? -1 : now - daysAgo * day,
})

/** A phone with these apps, which keeps those that are named so. */
async function prepare(own: ApplicationManagementInput = {}, OS = 'Android') {
  vi.spyOn(Date, 'now').mockReturnValue(now)
  let apps = [
    ...[app('game', 30, 90), app('maps', 50, 200), app('kept', 40, 100), app('mail', 20, 89), app('own', 10, 0)],
    ...[app('old', undefined, 300), app('system', 70, -1)],
  ]
  const deleteApp = vi.fn(async (name: string) => {
    if (name === 'kept') throw new Error('refused')
    apps = apps.filter(({ packageName }) => packageName !== name)
  })
  const storage = {
    getLastUsedAppsList: vi.fn(async () => apps),
    getStorageUsageInfo: async () => [{ used: 400, free: 100, total: 500 }],
    getStorageUsageByContent: vi.fn(() => answer([[{ size: 0 }, { size: 50 }, { size: 20 }]])),
    openDeviceGallery: vi.fn(async () => {}),
  }
  const device = testDevice({ OS }, { packageManager: { getPackageName: async () => 'own', deleteApp }, storage })
  const strings = { english: {} }
  const thumbnailColors = { image: 'teal' }
  fakePhone({
    device,
    documents: {
      'flows/shared/applicationManagement': { strings },
      'flows/shared/storageOptimization': { strings, thumbnailColors },
    },
  })
  const { logger, records } = testLogger()
  return { input: await journeyInput({ device, logger, ...own }), records, deleteApp, storage }
}

test.each([
  [{}, ['maps', 'kept', 'game']],
  [{ managementContext: ApplicationManagementContext.Recent }, ['mail']],
  [{ recentUsedThreshold: 150 }, ['maps']],
])('with %o, the list holds %j', async (own, ids) => {
  const { input } = await prepare(own)
  const list = await runFlow(applicationManagementFlow, input).sees('ApplicationManagement')
  expect(list.input.applications.map(({ id }) => id)).toEqual(ids)
})

test.each([true, false])('an app that the phone keeps stays in the list, and the others go (told: %s)', async tells => {
  const { input, records, deleteApp, storage } = await prepare()
  const customer = runFlow(applicationManagementFlow, input)
  const list = await customer.sees('ApplicationManagement')
  if (!tells) storage.getLastUsedAppsList.mockRejectedValue(new Error('not told'))
  list.event('deleteApplications', { appIds: ['kept', 'maps', 'mail'] })
  await customer.sees('Prompt')
  expect(deleteApp.mock.calls, 'none that the list does not hold').toEqual([['kept'], ['maps']])
  expect(list.input.applications.map(({ id }) => id)).toEqual(['kept', 'game'])
  customer.notify('back', undefined)
  await expect.poll(customer.shows).toEqual(['ApplicationManagement'])
  customer.notify('back', undefined)
  await customer.result
  expect(records.map(({ type }) => type)).toEqual(['application_management_start', 'application_management_end'])
  expect(records[0]?.data).toMatchObject({ contextType: 'unused', totalStorageToClear: 120 })
})

test('a list that comes late does not replace a newer one', async () => {
  const { input, storage } = await prepare()
  const list = await runFlow(applicationManagementFlow, input).sees('ApplicationManagement')
  const ids = () => list.input.applications.map(({ id }) => id)
  const late = deferred<ReturnType<typeof app>[]>()
  storage.getLastUsedAppsList.mockReturnValueOnce(late.promise)
  list.event('refresh')
  storage.getLastUsedAppsList.mockResolvedValueOnce([app('new', 10, 100)])
  list.event('refresh')
  await expect.poll(ids).toEqual(['new'])
  late.resolve([app('old', 10, 100)])
  await new Promise(resolve => setTimeout(resolve))
  expect(ids()).toEqual(['new'])
})

test.each([150, 1000])('the list ends, and says so, once nothing is left in it (after %i days)', async days => {
  const { input } = await prepare({ recentUsedThreshold: days })
  const customer = runFlow(applicationManagementFlow, input)
  const list = await customer.sees('ApplicationManagement')
  // After the longer time, nothing was there from the start.
  if (days === 150) list.event('deleteApplications', { appIds: ['maps'] })
  const notice = await customer.sees('Prompt')
  expect(notice.input.title).toBe('app_mgmt_emptied_title')
  notice.done({ optionSelected: 'close' })
  expect(await customer.result).toEqual({})
})

test('whoever leaves the list is asked to delete no more of what they chose', async () => {
  const { input, deleteApp } = await prepare()
  const answered = deferred()
  deleteApp.mockImplementationOnce(() => answered.promise)
  const customer = runFlow(applicationManagementFlow, input)
  const list = await customer.sees('ApplicationManagement')
  list.event('deleteApplications', { appIds: ['maps', 'game'] })
  await expect.poll(() => deleteApp.mock.calls).toHaveLength(1)
  customer.notify('back', undefined)
  await customer.result
  answered.resolve()
  await new Promise(resolve => setTimeout(resolve))
  expect(deleteApp.mock.calls).toEqual([['maps']])
})

test('the parts of the storage add up to what is in use, and Back leads from the apps to them', async () => {
  const { input, records } = await prepare()
  const customer = runFlow(storageOptimizationFlow, input)
  const page = await customer.sees('StorageOptimization')
  const sizes = () => Object.fromEntries(page.input.itemList.map(({ id, size }) => [id, size]))
  expect(sizes()).toEqual({ 1: 50, 2: 20, older: 120, recent: 20, other: 190 })
  page.event('action', { itemId: 'older' })
  const list = await customer.sees('ApplicationManagement')
  list.event('deleteApplications', { appIds: ['maps'] })
  await expect.poll(() => list.input.applications).toHaveLength(2)
  customer.notify('back', undefined)
  await expect.poll(() => sizes().older).toBe(70)
  expect(customer.shows()).toEqual(['StorageOptimization'])
  customer.notify('back', undefined)
  await customer.result
  expect(records.at(-1)?.type).toBe('storage_optimization_end')
  expect(customer.told).toEqual([['storageOptimizationEnd', {}]])
})

test('an iPhone, which tells nothing of its apps, counts them with the rest', async () => {
  const { input, storage } = await prepare({}, 'iOS')
  storage.getLastUsedAppsList.mockRejectedValue(new Error('notSupported'))
  const page = await runFlow(storageOptimizationFlow, input).sees('StorageOptimization')
  expect(page.input.itemList.map(({ id, size }) => [id, size])).toEqual([
    ['1', 50],
    ['2', 20],
    ['other', 330],
  ])
})

test('a phone that does not tell what it holds leads to a word about it, not to an empty page', async () => {
  const { input, records, storage } = await prepare()
  storage.getStorageUsageByContent.mockImplementation(() => failure('not told'))
  const customer = runFlow(storageOptimizationFlow, input)
  const notice = await customer.sees('Prompt')
  expect(notice.input.options).toHaveLength(1)
  notice.done({ optionSelected: 'close' })
  expect(await customer.result).toEqual({ exitCode: FlowExitCode.Close })
  expect(records.map(({ type }) => type)).toEqual(['storage_optimization_end'])
})
