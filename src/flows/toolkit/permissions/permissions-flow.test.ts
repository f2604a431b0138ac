import { expect, test, vi } from 'vitest'
import { PermissionStatus, DeviceRequestControlExecuteCodesAssertPermissions as RequestCode } from '#native'
import { answer, failure, fakeApis, packagedDocument, runFlow, testDevice, testLogger } from '../stage.testing.ts'
import { hasMissingPermissions } from './missing-permissions.ts'
import type { PermissionsDocument } from './permission-document.ts'
import { runPermissionsFlow } from './permissions-flow.ts'

const document = packagedDocument('packagePermissions')

/** What an Android holds to be missing, and how it answers when the app asks. */
interface Android {
  /** Refuses to tell, although it still sends a record. */
  errorCode?: number
  groups?: Record<string, string[]>
  data?: object
  grants?: boolean
  options?: object
  version?: string
}

function android({ groups = {}, data = {}, grants = true, options, version = '12/31', errorCode }: Android) {
  const requests: { key: string; value: unknown }[][] = []
  const missing = { requiredRuntimePermissionsByGroup: { ...groups }, ...data }
  const execute = vi.fn((_handle: unknown, type: unknown, parameters: unknown = []) => {
    if (type === 'openAppSettings') return answer(undefined)
    requests.push(parameters as (typeof requests)[number])
    if (grants) {
      missing.requiredRuntimePermissionsByGroup = {}
      Object.assign(missing, { hasDataUsagePermissions: true })
    }
    return answer({ result: { granted: grants } })
  })
  const apis = {
    host: { getIdentifiers: () => answer({ account: ['kintavo'] }) },
    configuration: {
      fetchStore: () => answer({ ...document, options: { ...(document.options as object), ...options } }),
    },
    device: {
      control: { execute },
      settings: { get: () => answer({ values: [{ value: JSON.stringify(missing), errorCode }] }) },
    },
  }
  fakeApis(apis)
  return {
    device: testDevice({ OS: 'Android', OSVersion: version }, apis),
    requests,
    execute,
    /** The customer allows everything in the phone's settings. */
    allow: () => Object.assign(missing, { requiredRuntimePermissionsByGroup: {} }),
  }
}

const phoneGroup = { 'android.permission-group.PHONE': ['android.permission.READ_PHONE_STATE'] }

test('without anything to ask for, only the request itself is recorded', async () => {
  const { logger, records } = testLogger()
  const flow = runFlow(runPermissionsFlow, { logger, flowId: 'flows/deviceCare', permissionsListForRequest: [] })
  expect(await flow.result).toBe(true)
  expect(records.map(({ type }) => type)).toEqual(['user_action'])
})

test('what was granted before is not asked for', async () => {
  const { logger } = testLogger()
  const { device, requests } = android({})
  const flow = runFlow(runPermissionsFlow, { device, logger, permissionsListForRequest: ['phoneState'] })
  expect(await flow.result).toBe(true)
  expect(requests).toEqual([])
  expect(flow.events).toEqual([
    ['toggleDeviceInfoPanel', { show: false }],
    ['toggleDeviceInfoPanel', { show: false }],
  ])
})

test('missing permissions are explained, then asked for, each kind in its own way', async () => {
  const { logger, records } = testLogger()
  const { device, requests } = android({ groups: phoneGroup, data: { hasDataUsagePermissions: false } })
  const permissionsListForRequest = ['phoneState', 'usageData', 'unheardOf']
  const customer = runFlow(runPermissionsFlow, { device, logger, permissionsListForRequest })

  const request = await customer.sees('PermissionRequest')
  expect(request.input.permissions).toMatchObject([
    { title: 'android_runtime_group_title_phone', icon: { icon: 'call' } },
  ])
  request.done({ result: 'continue' })
  const prompt = await customer.sees('Prompt')
  expect(prompt.input.title).toBe('android_special_permission_title_usagedata')
  prompt.done({ optionSelected: 'continue' })

  expect(await customer.result).toBe(true)
  expect(requests).toEqual([
    [
      { key: 'permissionType', value: '0' },
      { key: 'requiredPermissions', value: ['android.permission.READ_PHONE_STATE'] },
    ],
    [
      { key: 'permissionType', value: String(RequestCode.DATA_USAGE_STATS) },
      { key: 'requiredPermissions', value: [] },
      { key: 'instructionsToastSequence', value: [expect.any(String), expect.any(String)] },
      { key: 'fallbackInstructionsToastSequence', value: [expect.any(String), expect.any(String)] },
    ],
  ])
  expect(records.at(-1)).toMatchObject({
    type: 'permission_end',
    data: { flow: 'unknown', declinedPermissions: [], grantedPermissions: permissionsListForRequest },
  })
})

test.each(['cancel', 'back'])('the customer may refuse to be asked: %s', async way => {
  const { logger, records } = testLogger()
  const { device, requests } = android({ groups: phoneGroup })
  const customer = runFlow(runPermissionsFlow, { device, logger, permissionsListForRequest: ['phoneState'] })
  const request = await customer.sees('PermissionRequest')
  if (way === 'back') customer.notify('back')
  else request.done({ result: 'cancel' })
  expect(await customer.result).toBe(false)
  expect(requests).toEqual([])
  expect(records.at(-1)).toMatchObject({ type: 'permission_end', data: { declinedPermissions: ['phoneState'] } })
})

test('a refusal is asked about again only where the journey insists', async () => {
  const { logger } = testLogger()
  const { device } = android({ groups: phoneGroup, grants: false })
  const input = { device, logger, permissionsListForRequest: ['phoneState'] }
  const once = runFlow(runPermissionsFlow, { ...input, forceAccept: false })
  ;(await once.sees('PermissionRequest')).done({ result: 'continue' })
  expect(await once.result).toBe(false)

  const insisting = runFlow(runPermissionsFlow, input)
  ;(await insisting.sees('PermissionRequest')).done({ result: 'continue' })
  ;(await insisting.sees('PermissionRequest')).done({ result: 'cancel' })
  expect(await insisting.result).toBe(false)
})

test('Back leaves a question that the phone never answers', async () => {
  const { logger } = testLogger()
  const { device, execute } = android({ groups: phoneGroup, grants: false })
  execute.mockReturnValue(answer(new Promise<never>(() => {})))
  const customer = runFlow(runPermissionsFlow, { device, logger, permissionsListForRequest: ['phoneState'] })
  ;(await customer.sees('PermissionRequest')).done({ result: 'continue' })
  await vi.waitFor(() => expect(execute).toHaveBeenCalled())
  customer.notify('back', undefined)
  expect(await customer.result).toBe(false)
})

test('after a refusal for good the settings are offered until they are changed, naming what is missing', async () => {
  const { logger } = testLogger()
  const neverAskAgainStatus = { 'android.permission.READ_PHONE_STATE': true }
  const { device, execute, allow } = android({ groups: phoneGroup, data: { neverAskAgainStatus }, grants: false })
  const input = { device, logger, permissionsListForRequest: ['phoneState'], forceAccept: false }
  const customer = runFlow(async ({ flow, language }) => {
    language('english')
    return flow(runPermissionsFlow, input)
  })
  const prompt = await customer.sees('Prompt')
  expect(prompt.input.description).toContain('permissions: Phone.')
  prompt.done({ optionSelected: 'continue' })
  ;(await customer.sees('Prompt')).done({ optionSelected: 'cancel' })
  expect(await customer.result).toBe(false)
  expect(execute.mock.calls).toEqual([['', 'openAppSettings']])

  const next = runFlow(runPermissionsFlow, input)
  ;(await next.sees('Prompt')).done({ optionSelected: 'continue' })
  await next.sees('Prompt')
  // Behind the phone's settings, an answer may fail.
  const get = vi
    .spyOn(device.api.qorFramework.vantrel.api.device.settings, 'get')
    .mockReturnValueOnce(failure('asleep') as never)
  await vi.waitFor(() => expect(get).toHaveBeenCalledTimes(2), 4000)
  expect(next.shows()).toContain('Prompt')
  allow()
  expect(await next.result).toBe(true)

  const options = { askPermissionsWithoutUserInterface: true }
  const silent = android({ groups: phoneGroup, data: { neverAskAgainStatus }, options })
  const flow = runFlow(runPermissionsFlow, { device: silent.device, logger, permissionsListForRequest: ['phoneState'] })
  expect(await flow.result).toBe(false)
})

test.each([
  ['12/31', ['manageExternalStorage']],
  ['10/29', ['manageExternalStorage', 'externalStorage', 'writeExternalStorage']],
  ['9', ['manageExternalStorage', 'externalStorage', 'writeExternalStorage']],
])('on Android %s access to all files stands for %j', async (version, declinedPermissions) => {
  const { logger, records } = testLogger()
  const storage = ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'].map(name => `android.permission.${name}`)
  const { device } = android({
    groups: { 'android.permission-group.STORAGE': storage },
    data: { hasManageExternalStoragePermission: false },
    grants: false,
    options: { leaveOnlyManageExternalStoragePermission: true, askPermissionsWithoutUserInterface: true },
    version,
  })
  const permissionsListForRequest = ['manageExternalStorage', 'externalStorage', 'writeExternalStorage']
  const customer = runFlow(runPermissionsFlow, { device, logger, permissionsListForRequest })
  ;(await customer.sees('Prompt')).done({ optionSelected: 'cancel' })
  await customer.result
  expect(records.at(-1)?.data).toMatchObject({ declinedPermissions })
})

test('an iPhone asks by name, and a denial leads to its settings', async () => {
  const { logger, records } = testLogger()
  const states = (camera: PermissionStatus) => [
    { permissionName: 'Camera', permissionStatus: camera },
    { permissionName: 'Motion', permissionStatus: PermissionStatus.Granted },
  ]
  const permission = {
    getSupportedPermissions: async () => states(PermissionStatus.NotDetermined),
    requestPermissions: vi.fn(() => answer(states(PermissionStatus.Denied).slice(0, 1))),
  }
  const apis = {
    host: { getIdentifiers: () => failure(new Error('no identifiers')) },
    configuration: { fetchStore: () => answer(document) },
    permission,
  }
  fakeApis({ ...apis, host: { getIdentifiers: () => answer({}) } })
  const device = testDevice({ OS: 'iOS' }, apis)
  const permissionsListForRequest = ['camera', 'motion']
  const ask = () => runFlow(runPermissionsFlow, { device, logger, permissionsListForRequest, forceAccept: false })

  const customer = ask()
  ;(await customer.sees('PermissionRequest')).done({ result: 'continue' })
  ;(await customer.sees('Prompt')).done({ optionSelected: 'cancel' })
  expect(await customer.result).toBe(false)
  expect(permission.requestPermissions).toHaveBeenCalledWith(['Camera'])
  expect(records.at(-1)?.data).toMatchObject({ declinedPermissions: ['Camera'], grantedPermissions: [] })

  const other = ask()
  ;(await other.sees('PermissionRequest')).done({ result: 'continue' })
  const offer = await other.sees('Prompt')
  permission.requestPermissions.mockReturnValue(answer(states(PermissionStatus.Granted).slice(0, 1)))
  offer.done({ optionSelected: 'continue' })
  expect(await other.result).toBe(true)
})

test('a phone that refuses to tell has told nothing', async () => {
  const permissions = document as unknown as PermissionsDocument
  const ask = (errorCode?: number) =>
    hasMissingPermissions(permissions, android({ groups: phoneGroup, errorCode }).device, ['phoneState'])
  expect([await ask(), await ask(1)]).toEqual([true, false])
})

test('permissions without a definition are never missing', async () => {
  const definitions = document as Pick<PermissionsDocument, 'permissionDefinitions'>
  const { device } = android({ groups: phoneGroup })
  expect(await hasMissingPermissions(definitions, device, ['phoneState'])).toBe(true)
  expect(await hasMissingPermissions(definitions, device, ['unheardOf', 'camera'])).toBe(false)
})
