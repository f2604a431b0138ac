import { type ApiFacade, apiRoot, type ContextLogger, type Device } from '#device'
import type { FlowProcedure } from '#engine'
import { DeviceQueryField, debugLog, packageVersion, readDocument, readOr } from '#shared'
import { loadDomainConfiguration } from '../documents/domain-configuration.ts'
import { createSharedFlowsReporter } from '../reporters/shared-flows-reporter.ts'
import { askOnAndroid } from './android-permissions.ts'
import type { Asking, PermissionsFlowEvents, PermissionsFlowNotifications } from './asking.ts'
import { type PermissionsDocument, permissionsDocument } from './permission-document.ts'

const log = debugLog('qor:apps:permissions')

export interface PermissionsFlowInput {
  /** Ids of the "packagePermissions" domain; on an iPhone, names of its permission service. */
  permissionsListForRequest?: string[] | undefined
  /** The phone that the app runs on when absent. */
  device?: Device | undefined
  logger?: ContextLogger | undefined
  /** The configuration domain of the journey that needs them. */
  flowId?: string | undefined
  /** Asks again until everything is granted; true when absent. */
  forceAccept?: boolean | undefined
  /** For iPhones whose framework is known to run. */
  skipEnsureFrameworkReady?: boolean | undefined
  /** Shown over the explanation; the title is a caption key. */
  appBar?: Asking['appBar']
}

/**
 * Asks the customer for the permissions that a journey needs, and answers whether it has all of them. What is missing is
 * explained first. "back" ends it.
 */
export const runPermissionsFlow: FlowProcedure<
  PermissionsFlowInput,
  boolean,
  PermissionsFlowEvents,
  PermissionsFlowNotifications
> = async toolkit => {
  const { input, on, strings } = toolkit
  const { permissionsListForRequest: asked = [], flowId = 'unknown', forceAccept = true, appBar } = input
  const reporter = createSharedFlowsReporter(input.logger)
  reporter.logPermissionsRequestUserAction(flowId)
  if (asked.length === 0) return true

  log(`Permission flow started, asking for: ${asked} permissions`)
  let isStopped = false
  const stopped = on('back').then(() => {
    isStopped = true
  })

  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const { [DeviceQueryField.OS]: os = '' } = await device.query([DeviceQueryField.OS])
  const platform = os.toLowerCase()
  const document = await readPermissionsDocument(device, platform)
  strings(document.strings)
  if (device !== apiRoot.api.deviceManager.defaultDevice) {
    // Who reads this page is not the owner of the phone, and would miss what that asks.
    document.options.awaitPermissionsApprovalPrompt ??= lookAtPhone
    strings({ english: { [lookAtPhone.title]: 'Look at the phone', [lookAtPhone.description]: 'It asks its owner.' } })
    strings((await readOr(undefined, () => loadDomainConfiguration(permissionsDocument)))?.strings ?? {})
  }

  const asking: Asking = {
    asked,
    device,
    document,
    flowId,
    forceAccept,
    reporter,
    appBar,
    toolkit,
    isStopped: () => isStopped,
    answerOf: async answer => (await Promise.race([answer, stopped])) ?? undefined,
  }
  if (platform === 'ios') {
    const { askOnIos } = await import('./ios-permissions.ts')
    return askOnIos(asking, input.skipEnsureFrameworkReady)
  }
  if (platform !== 'android' || document.permissionDefinitions.length === 0) return true
  return askOnAndroid(asking)
}

const lookAtPhone = {
  title: 'permission_look_at_phone_title',
  description: 'permission_look_at_phone_description',
  icon: { icon: 'phonelink_ring' },
  options: [],
}

/** The document for the phone's own identifiers, read through the phone's framework or else through the app's own. */
async function readPermissionsDocument(device: Device, platform: string): Promise<PermissionsDocument> {
  const read = async <Value>(problem: string, readFrom: (api: ApiFacade) => Promise<Value>): Promise<Value> => {
    try {
      const value = await readFrom(device.api.qorFramework.vantrel.api)
      if (value) return value
      log(problem, 'no answer')
    } catch (error) {
      log(problem, error)
    }
    return readFrom(apiRoot.api)
  }
  const identifiers = await read('Failed to get device identifiers, Error: ', ({ host }) =>
    host.getIdentifiers().promise(),
  )
  const store = await read('Failed to fetch permissions store, Error: ', ({ configuration }) =>
    configuration
      .fetchStore(permissionsDocument.name, { device: [platform], ...identifiers }, packageVersion)
      .promise(),
  )
  return readDocument(permissionsDocument, store)
}
