import { vi } from 'vitest'
import { apiRoot, BatteryHealth, type LogContext, StorageKind } from '#device'
import { deepMerge } from '#shared'
import { dockyraFlowRegistry } from '../flow-registry.ts'
import { registerCode } from '../hooks/hooks.testing.ts'
import type { AutoLaunchFlow, JourneyFlow } from '../journey.ts'
import {
  answer,
  fakeApis,
  fakePhone,
  packagedDocument,
  runFlow,
  testDevice,
  testLogger,
} from '../toolkit/stage.testing.ts'
import { homeDocument } from './shell/home-document.ts'
import { mobileDockyraFlow } from './shell/mobile-dockyra-flow.ts'

interface TestApp {
  /** What the home document has otherwise than the packaged one. */
  document?: object
  /** Other documents that are not the packaged ones. */
  documents?: Record<string, object>
  /** What the phone remembers of earlier starts. */
  remembers?: Record<string, unknown>
  os?: 'android' | 'ios'
  /** Journeys that the app has besides its own, by flow name. */
  journeys?: Record<string, JourneyFlow>
  autoLaunchFlow?: AutoLaunchFlow
  /** Operations of the phone that answer otherwise than a healthy one's. */
  apis?: Parameters<typeof fakeApis>[0]
}

/** Waits until the check holds, for as long as a busy machine may need. */
export const eventually = <Value>(check: () => Value | Promise<Value>) => vi.waitFor(check, 4000)

/** What the phone remembers when nothing comes before the home screen any more. */
export const laterStart = () => ({ run_count: 1, accepted_terms: 1 })

/** Starts the whole app before a customer whom the test plays, on a phone in good health. */
export function startApp(app: TestApp = {}) {
  const {
    document = {},
    documents = {},
    remembers = {},
    os = 'android',
    journeys = {},
    autoLaunchFlow,
    apis = {},
  } = app
  const { logger, records } = testLogger()
  const facts: Record<string, unknown> = { make: 'Aldermoor', model: 'AM-720', operatingSystem: os, uniqueId: '35407' }
  const phone = {
    connectivity: { getMobileConnectionInfo: () => answer({ subscriptions: [{ carrierName: 'Kintavo' }] }) },
    device: {
      info: {
        get: (_: unknown, names: string[]) => answer({ values: names.map(key => ({ key, value: facts[key] })) }),
      },
      control: { execute: () => answer({}) },
    },
    display: {},
    host: {
      getFrameworkInfo: () => answer({ version: '10.2.3.4567', frameworkId: 'fw-1' }),
      getIdentifiers: () => answer({}),
      getLocale: () => answer({ language: 'english', region: 'GB' }),
      getTotalRam: () => answer(6 * 1024 ** 3),
    },
    net: { isConnected: () => answer(true) },
    notification: {
      isNotificationEnabled: () => answer('true'),
      isRemotePushNotificationEnabled: () => answer(true),
      setUserProperty: () => answer(undefined),
    },
    packageManager: {
      getPackageName: () => answer('com.kintavo.quillor'),
      isAdminEnabled: () => answer(false),
      isSystemApp: () => answer(false),
    },
    power: { getBatteryHealth: () => answer(BatteryHealth.Good), getTimeSinceReboot: () => answer(60_000) },
    storage: {
      getStorageUsageInfo: () => answer({ [StorageKind.Internal]: { used: 64e9, free: 64e9, total: 128e9 } }),
    },
    ...apis,
  }
  const device = testDevice({ Make: 'Aldermoor', Model: 'AM-720', OS: os }, phone)
  Object.assign(device.api, { qorCloud: {} })
  fakePhone({
    documents: {
      [homeDocument.name]: deepMerge(packagedDocument(homeDocument.name), document),
      devices: { friendlyName: 'Seven' },
      ...documents,
    },
    remembers,
    device,
  })
  Object.assign(apiRoot.api.configuration, { getStore: (name: string) => answer(packagedDocument(name)) })
  fakeApis({
    ...phone,
    logging: {
      createLogger: (context: LogContext = {}) => {
        logger.addContext(context)
        return logger
      },
    },
    thirdPartyConfiguration: { isFeatureEnabled: () => answer(false) },
  })
  registerCode(
    dockyraFlowRegistry,
    Object.fromEntries(Object.entries(journeys).map(([name, flow]) => [name, async () => flow])),
  )

  const customer = runFlow(mobileDockyraFlow, { autoLaunchFlow })
  return { ...customer, records, remembers, device }
}
