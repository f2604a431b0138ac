import {
  type ControlAnswer,
  type DeviceRequestControlCodes,
  DeviceResponseCodes,
  DeviceRequestControlExecuteCodesAssertPermissions as PermissionKind,
} from '#native/services'
import { appIcon } from './app-icon.ts'
import type { Call } from './handlers.ts'
import { assertPermissions } from './permissions.ts'
import type { SharedState } from './phone-state.ts'

type Result = ControlAnswer['result']
/** Does what an app asks of the phone, and tells how that went; without an answer it went well. */
type Control = (parameters: Record<string, unknown>, call: Call) => Result | void | Promise<Result | void>

const notSupported = () => ({ errorCode: DeviceResponseCodes.NotSupported })

const screen =
  (name: string): Control =>
  (_, { openScreen }) =>
    openScreen(name)

/** Empties the phone of everything that is the customer's. */
const wipe: Control = (_, { now, change }) =>
  change({
    apps: now.apps.filter(({ isSystemApp }) => isSystemApp),
    content: Object.fromEntries(Object.keys(now.content).map(kind => [kind, { size: 0, quantity: 0 }])) as never,
    values: {},
    tables: {},
  })

const uninstall: Control = ({ packageName }, { now, change }) =>
  change({ apps: now.apps.filter(app => app.isSystemApp || app.packageName !== packageName) })

/** The test that each phone runs with its customer. */
const hardwareTests = new WeakMap<SharedState, AbortController>()

/** Everything that the phone can be asked to do, by the name of its code. */
export const deviceControl: Record<keyof typeof DeviceRequestControlCodes, Control> = {
  // The phone's own hardware tests. Nothing of this phone could break, but the customer may say so.
  async diagnosticsTestRun({ testName }, { state, testWithCustomer }) {
    if (!/INTERACTIVE$/.test(String(testName))) return { value: { result: 'pass' } }
    const test = new AbortController()
    hardwareTests.set(state, test)
    return { value: { result: await testWithCustomer(String(testName), test.signal) } }
  },
  diagnosticsTestFakeSkip() {},
  diagnosticsTestAbort() {},
  diagnosticsTestAnswer() {},
  diagnosticsTestSkip: (_, { state }) => hardwareTests.get(state)?.abort(),
  async drainBattery({ time }, call) {
    // A worn battery gives way under load.
    const timer = setInterval(() => {
      const { batteryHealth, batteryLevel } = call.now
      if (batteryHealth !== 'good') call.change({ batteryLevel: Math.max(batteryLevel - 1, 1) })
    }, 5000)
    await call.stopped(Number(time))
    clearInterval(timer)
  },
  connectivityPingTest: () => ({ value: true }),
  connectivityResetApn() {},
  storageUninstallPackage: uninstall,
  storageOpenApplicationInfo: screen('applicationInfo'),
  systemCloseProcess() {},
  systemOTAUpdate: screen('systemUpdate'),
  systemFactoryReset: wipe,
  systemWipe: wipe,
  scan: (_, { now: { scannedCode } }) => (scannedCode ? { value: scannedCode } : notSupported()),
  scanMultimedia() {},
  browserLinking: ({ url }, { openAddress }) => openAddress(String(url)),
  openDialerWithPhone: (parameters, { openAddress }) => openAddress(`tel:${Object.values(parameters)[0]}`),
  generalSearchMarket: screen('appMarket'),
  openApplicationByPackageName: screen('otherApp'),
  launchRecentApps: screen('recentApps'),
  suggestionsHandler: ({ url }, { openScreen }) => openScreen(String(url)),
  openAppSettings: screen('appSettings'),
  createShortcut() {},
  assertPermissions: ({ permissionType, requiredPermissions }, call) =>
    assertPermissions(call, Number(permissionType), (requiredPermissions as string[] | undefined) ?? []),
  startUsageStatsPermissionScreen: (_, call) => assertPermissions(call, PermissionKind.DATA_USAGE_STATS, []),
  async getApplicationIcons({ apps }, { now }) {
    const wanted = (apps as (string | { packageName: string })[]).map(app =>
      typeof app === 'string' ? app : app.packageName,
    )
    const icons = now.apps
      .filter(({ packageName }) => wanted.includes(packageName))
      .map(async ({ packageName, label }) => [packageName, await appIcon(label)])
    return { value: Object.fromEntries(await Promise.all(icons)) }
  },
  currentAddress: (_, { now }) => ({ value: now.position }),
  /** The phone's own application has moved a few contacts. */
  startTransfer: (_, { now, openScreen }) => {
    openScreen('transfer')
    const contacts = { supported: true, selected: true, count_files: 12, size: 10_800 }
    const transferred = { count: 12, size: '10800', status: 'success' }
    const result = { stats_type: 'transfer_info', job_id: '1', device_role: 'source', self_id: now.frameworkId }
    return { value: [{ ...result, result: 'success', contacts: { ...contacts, transferred } }] }
  },
}
