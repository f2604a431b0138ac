import { expect, test, vi } from 'vitest'
import {
  answer,
  fakeApis,
  fakePhone,
  journeyInput,
  packagedDocument,
  runFlow,
  testDevice,
  testLogger,
} from '../../toolkit/stage.testing.ts'
import { imeiCollectionFlow } from './imei-collection-flow.ts'

const imei = '490154203237518'
const blocked = '356126098745113'
const prompts = Object.fromEntries(
  ['imeiCollectionPermissionPrompt', 'imeiCollectedPrompt', 'insertImeiPrompt', 'blacklistedImeiPrompt'].map(name => [
    name,
    { title: name, options: [{ id: 'continue' }] },
  ]),
)

/** A phone that says so of itself, keeps this IMEI from before, and gives its role for text messages or not. */
async function collect({
  OS = 'Android',
  IMEI = '',
  kept = '',
  isSmsApp = false,
  givesRole = true,
  eid = imei,
  roleNote = '',
}) {
  const isReached = OS !== 'Bricked'
  const store = { getByKey: () => answer(kept || null), setByKey: vi.fn((_key, _value) => answer('inserted')) }
  let hasRole = isSmsApp
  const transfer = {
    isDefaultSmsAppEnabled: async () => hasRole,
    requestDefaultSmsApp: async () => {
      hasRole = givesRole
      return givesRole
    },
    revertDefaultSmsApp: async () => {
      hasRole = false
    },
  }
  const device = testDevice(
    { OS, IMEI },
    {
      dataStore: {
        databaseStorage: name => (name === 'SMS_ROLE_DOMAIN' ? { ...store, getByKey: () => answer(roleNote) } : store),
      },
      transfer,
      device: { info: { get: () => answer({ values: [{ key: 'eid', value: hasRole ? eid : '' }] }) } },
    },
    isReached ? {} : { api: { qorFramework: { features: {}, supports: async () => false } } },
  )
  fakePhone({
    documents: {
      applications_user_mobile_dockyra: { ...packagedDocument('applications_user_mobile_dockyra'), prompts },
    },
  })
  const isBlacklisted = vi.fn(async (number: string) => number === blocked)
  fakeApis({ deviceManager: { defaultDevice: { api: { qorCloud: { isBlacklisted } } } } })
  const { logger, records } = testLogger()
  const customer = runFlow(imeiCollectionFlow, await journeyInput({ device, logger }))
  const answers = async (name: string) => {
    const prompt = await customer.sees('Prompt')
    expect(prompt.input).toMatchObject({ title: name })
    prompt.done({ optionSelected: 'continue' })
  }
  const types = async (value: string) => (await customer.sees('TextInputPrompt')).done({ value })
  return { customer, answers, types, store, records, hasRole: () => hasRole }
}

const found = (reason: string, number?: string) => ({ exitCode: 'Done', data: { reason, imei: number } })

test('the IMEI that a phone tells, or was told before, needs no question', async () => {
  const telling = await collect({ IMEI: imei })
  expect(await telling.customer.result).toEqual(found('IMEIFound', imei))
  expect(telling.store.setByKey).toHaveBeenCalledWith('IMEI', imei)
  expect(telling.records.map(({ type }) => type)).toEqual(
    expect.arrayContaining(['imei_collection_start', 'imei_collection_end']),
  )
  const keeping = await collect({ kept: imei })
  expect(await keeping.customer.result).toEqual(found('IMEIFoundInCache', imei))
})

test('an Android that keeps it to itself tells its app for text messages, which this one is only for that', async () => {
  const { customer, answers, hasRole } = await collect({ kept: '490154203237519' })
  await answers('imeiCollectionPermissionPrompt')
  await answers('imeiCollectedPrompt')
  expect(await customer.result).toEqual(found('IMEIFound', imei))
  expect(hasRole()).toBe(false)

  for (const roleNote of ['move', 'store']) {
    const silent = await collect({ isSmsApp: true, eid: '', roleNote })
    expect(await silent.customer.result).toEqual(found('IMEIMotRetrieved'))
    expect(silent.store.setByKey).not.toHaveBeenCalledWith('IMEI', expect.anything())
    expect(silent.hasRole(), 'only what a counter has left behind goes back').toBe(roleNote === 'move')
  }
})

test('fifteen zeros are no IMEI, whether a phone tells them or has kept them', async () => {
  const IMEI = '0'.repeat(15)
  const { customer, store } = await collect({ IMEI, kept: IMEI, isSmsApp: true, eid: IMEI })
  expect(await customer.result).toEqual(found('IMEIMotRetrieved'))
  expect(store.setByKey).not.toHaveBeenCalled()
})

test('else it is typed in, until it is that of a phone that nobody misses, or the customer leaves', async () => {
  const refusing = await collect({ givesRole: false })
  await refusing.answers('imeiCollectionPermissionPrompt')
  await refusing.types(blocked)
  await refusing.answers('blacklistedImeiPrompt')
  await refusing.types(imei)
  expect(await refusing.customer.result).toEqual(found('IMEIInsertedManually', imei))

  const bricked = await collect({ OS: 'Bricked' })
  await bricked.types(imei)
  expect(await bricked.customer.result).toEqual(found('IMEIInsertedManually', imei))

  const iphone = await collect({ OS: 'iOS' })
  await iphone.customer.sees('TextInputPrompt')
  iphone.customer.notify('back', undefined)
  expect(await iphone.customer.result).toEqual({ exitCode: 'Canceled', data: { reason: 'PermissionsDeclined' } })
})
