import { type ApiFacade, apiRoot, type Device, downloadModeProductId, nothingIfAbsent } from '#device'
import { DeviceQueryField, debugLog } from '#shared'
import { configurationDomainNames } from '../../toolkit/index.ts'

export const log = debugLog('qor:apps:retail-dockyra:extensions')

/** Whether the store's app can be started on the phone. */
export async function supportsEnsureFramework(device?: Device | null): Promise<boolean> {
  const kit = device?.api.qorFramework
  return kit ? Boolean(await kit.supports(kit.features.EnsureFramework)) : false
}

/** Details of the store's app, where its phones need others than the usual. */
export async function getFrameworkAgentInjectedAppDetails(
  api: ApiFacade = apiRoot.api,
): Promise<Record<string, unknown> | undefined> {
  const { retailDockyra } = configurationDomainNames
  const details = await api.configuration
    .getValue(retailDockyra, 'frameworkAgentInjectedAppDetails')
    .promise()
    .catch(nothingIfAbsent)
  return (details ?? undefined) as Record<string, unknown> | undefined
}

export function isInRecovery({ productId }: Device): boolean {
  const isSo = productId === downloadModeProductId
  log('isInRecovery: %s', isSo)
  return isSo
}

/** iPhones let an app be started in two ways, the second from iOS 18 on. */
export function selectIosAgentTextKey(baseKey: string, iosMajorVersion: string): string {
  const isNew = baseKey === 'retail_launch_ios_agent' && Number.parseInt(iosMajorVersion, 10) >= 18
  return isNew ? 'retail_launch_ios_agent_18' : baseKey
}

export interface PlatformInfo {
  isApple: boolean
  make: string
  osVersionMajor: string
}

export async function getDevicePlatformInfo(device?: Device | null): Promise<PlatformInfo> {
  if (!device) return { isApple: false, make: '', osVersionMajor: '' }
  const isApple = await isAppleDevice(device)
  const { Make, OSVersion } = DeviceQueryField
  const { [Make]: make, [OSVersion]: version } = await device.query([Make, OSVersion])
  return { isApple, make: isApple ? 'apple' : (make ?? ''), osVersionMajor: String(version ?? '').split('.')[0] ?? '' }
}

export async function isAppleDevice(device?: Device | null): Promise<boolean> {
  const apple = device?.api.apple
  return apple ? apple.supports(apple.features.Query) : false
}
