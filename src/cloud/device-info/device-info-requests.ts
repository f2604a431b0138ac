import type { ApiFacade } from '#device'
import { debugLog } from '#shared'
import { askService } from '../call-service.ts'
import type { CloudOperation } from '../cloud-operation.ts'
import { DeviceIdentifierType, VersionCompareResult } from './device-info-types.ts'
import { IcecatSdk } from './icecat-sdk.ts'
import { UnifiedDeviceInfoSdk as sdk } from './unified-device-info-sdk.ts'

const log = debugLog('qor:vantrel:device:kit:qorCloud')

/** An answer that tells its type. */
interface Typed {
  __typename: string
  errorCode?: string | null
}

/** An answer that is no error; an error fails with its code. */
function expectNoError<Answer extends Typed>(answer: Answer | null | undefined) {
  if (answer?.__typename === 'ErrorResponse') throw new Error(answer.errorCode ?? '')
  return answer as Exclude<Answer, { __typename: 'ErrorResponse' }> | null | undefined
}

/** An answer that came as this type; `what` names it in the failure where it did not. */
function expectType<Answer extends Typed, Type extends Answer['__typename']>(
  answer: Answer | null | undefined,
  type: Type,
  what: string,
) {
  const { __typename } = expectNoError(answer) ?? {}
  if (__typename !== type) throw new Error(`Unknown ${what} type ${__typename}`)
  return answer as Extract<Answer, { __typename: Type }>
}

/** What the service has on a device. Some of these failures have always been spelt "respone". */
async function lookUp<Variables, Information extends Typed>(
  api: ApiFacade,
  operation: CloudOperation<{ variables: Variables; answer: Information }>,
  variables: Variables,
  what = 'deviceInfo response',
) {
  return expectType(await askService(api, operation, variables), 'DeviceInformation', what)
}

const by = (identifier: string, type: DeviceIdentifierType) =>
  type === DeviceIdentifierType.IMEI ? { imei: identifier } : { serial: identifier }

export async function isBlacklisted(api: ApiFacade, imei: string): Promise<boolean> {
  const { gsmaData } = await lookUp(api, sdk.GetGsmaBlacklist, { imei }, 'deviceInfo respone')
  return expectType(gsmaData, 'GsmaDataResponse', 'gsmaData response').gsmaBlacklisted === true
}

/** Whether the device's owner has locked it so as to find it again. */
export async function isFmipLock(api: ApiFacade, identifier: string, type = DeviceIdentifierType.IMEI) {
  const { fmipLock } = await lookUp(api, sdk.GetFmipLock, by(identifier, type), 'deviceInfo respone')
  return expectType(fmipLock, 'BooleanResponse', 'fmipLock response').response === true
}

/** Whether the device takes the SIM cards of one carrier only. */
export async function isSimLock(api: ApiFacade, imei: string): Promise<boolean> {
  const { simLock } = await lookUp(api, sdk.GetSimLock, { imei }, 'deviceInfo respone')
  return expectType(simLock, 'BooleanResponse', 'simLock response').response === true
}

export async function getWarrantyInfo(
  api: ApiFacade,
  identifier: string,
  make: string,
  type = DeviceIdentifierType.IMEI,
) {
  const { warrantyData } = await lookUp(api, sdk.GetWarranty, { make, ...by(identifier, type) })
  return expectType(warrantyData, 'WarrantyResponse', 'warranty response')
}

type Software = [make: string, model: string, osVersion: string, os: string]
type Comparison = { result: ReturnType<typeof compareDeviceVersion>; holdsUntil: number }
const comparisons = new WeakMap<ApiFacade, Map<string, Comparison>>()
/** How long an answer holds, and how long a failure, in milliseconds. */
const validity = 10 * 60 * 1000
const validityOfFailure = 30 * 1000

function keepComparison(api: ApiFacade, software: Software, result: Comparison['result'], time: number) {
  const kept = comparisons.get(api) ?? new Map<string, Comparison>()
  comparisons.set(api, kept.set(software.join('/'), { result, holdsUntil: Date.now() + time }))
}

/** How the device's software stands beside the newest for it. */
export async function compareDeviceVersion(
  api: ApiFacade,
  ...software: Software
): Promise<VersionCompareResult | null> {
  const [make, model, deviceVersion, os] = software
  if (!deviceVersion) throw new Error('Missing OS Version')
  const answer = await lookUp(api, sdk.CompareDeviceVersion, { deviceIdentifiers: [os, make, model], deviceVersion })
  const { compareDeviceVersion } = answer
  const { result } = expectType(compareDeviceVersion, 'CompareDeviceVersionResult', 'compareDeviceVersion response')
  const isFailure = result === VersionCompareResult.Error
  keepComparison(api, software, Promise.resolve(result), isFailure ? validityOfFailure : validity)
  return result
}

/** The same for pages that follow a phone and ask every few seconds. */
function compareSparingly(api: ApiFacade, ...software: Software) {
  const last = comparisons.get(api)?.get(software.join('/'))
  if (last && Date.now() < last.holdsUntil) return last.result
  const result = compareDeviceVersion(api, ...software)
  keepComparison(api, software, result, validityOfFailure)
  return result
}

/** A device counts as up to date whenever the cloud can't tell. */
export async function isUpToDate(api: ApiFacade, make = '', model = '', osVersion = '', os = ''): Promise<boolean> {
  try {
    const result = await compareSparingly(api, make, model, osVersion, os)
    return result !== VersionCompareResult.Lower && result !== VersionCompareResult.Error
  } catch (error) {
    log('the software version can not be compared:', error)
    return true
  }
}

/** What the carrier Kintavo says of the device. */
export async function fedKintavoDeviceInfo(api: ApiFacade, identifier: string, type = DeviceIdentifierType.IMEI) {
  const { fedStatus } = await lookUp(api, sdk.GetFedKintavo, by(identifier, type))
  return expectNoError(fedStatus?.kintavo)?.response ?? null
}

/** The carrier that the device is locked to; nothing where there is none. */
export async function carrierCheckDeviceInfo(
  api: ApiFacade,
  identifier: string,
  deviceIdentifiers: string[],
  type = DeviceIdentifierType.IMEI,
) {
  const { carrier } = await lookUp(api, sdk.GetCarrier, { deviceIdentifiers, ...by(identifier, type) })
  return expectNoError(carrier)?.response ?? null
}

/** Whom the service asks, for devices or accounts with these identifiers. */
export async function deviceInfoProviders(api: ApiFacade, identifiers?: Record<string, string[]>) {
  const text = identifiers && api.configuration.stringifyIdentifiers(identifiers)
  return expectNoError(await askService(api, sdk.GetProviders, { identifiers: text }))
}

/** The model's features as the Icecat catalogue groups them; nothing where it does not know the model. */
export async function getIceCatFeatures(api: ApiFacade, make: string, model: string) {
  const product = await askService(api, IcecatSdk.GetProduct, { input: { make, model } })
  return product?.featureGroups ?? undefined
}
