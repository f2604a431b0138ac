import { type ApiFacade, apiRoot, type Device, nothingIfAbsent } from '#device'
import type { VantrelEmitter } from '#native'
import { DeviceQueryField, debugLog } from '#shared'
import { configurationDomainNames } from '../../toolkit/index.ts'

export const log = debugLog('qor:apps:retail-dockyra:extensions')

/** A make's own tools, as far as the start of a journey needs them. Where a phone can't be reached so, they support nothing. */
interface CableKit<Feature extends string> {
  readonly features: { readonly [Name in Feature]?: unknown }
  supports(feature: unknown): Promise<boolean>
}

interface CableKits {
  apple?: CableKit<'Query'> & { waitForTrust(): VantrelEmitter<unknown, { untrusted: void }> }
  android?: CableKit<'Monitor'> & { waitForAuthorization(): VantrelEmitter<unknown, { unauthorized: void }> }
}

export const cableKits = ({ api }: Device) => api as unknown as CableKits

/** The USB product that phones are that wait for new software. */
const recoveryProduct = 0x685d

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
  const isSo = productId === recoveryProduct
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
  const apple = device ? cableKits(device).apple : undefined
  return apple ? apple.supports(apple.features.Query) : false
}
