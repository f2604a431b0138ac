import { ServiceLocationStatus } from '#cloud'
import { apiRoot, type ContextLogger, type Device, LocationMode } from '#device'
import { debugLog } from '#shared'
import { memoryOf, readOr, runPermissionsFlow, runWithin } from '../../toolkit/index.ts'
import { type StoreValidationDocument, storeValidationDocument } from './store-validation-document.ts'
import type { StoreValidationToolkit } from './store-validation-flow.ts'

const log = debugLog('qor:apps:storeValidation')

/** How long the phone may take to find out where it is, in milliseconds. */
const locationTime = 30_000

export interface FoundStore {
  storeId: string
  name?: string | undefined
}

/** The store that is near the phone, if it is the only one. Nothing where the phone can't or may not tell. */
export async function findStoreNearby(
  toolkit: StoreValidationToolkit,
  { options, requiredPermissions }: StoreValidationDocument,
): Promise<{ storeId?: string | undefined } | undefined> {
  const { device, logger } = toolkit.input
  const permissions = {
    device,
    logger,
    permissionsListForRequest: requiredPermissions,
    flowId: storeValidationDocument.name,
    forceAccept: options.forcePermissions,
  }
  const passage = { events: ['toggleDeviceInfoPanel' as const], notifications: [] }
  if (!(await runWithin(toolkit, runPermissionsFlow, permissions, passage))) {
    log('user declined location permission')
    return undefined
  }
  try {
    const { latitude, longitude } = await toolkit.action(getLocationWithTimeout(device))
    const { numLocations = 1, proximityKm = 0.5 } = options.serviceLocation
    const input = { coordinates: { latitude, longitude }, numLocations, proximityKm }
    const answer = await toolkit.action(apiRoot.api.serviceLocation.getNearestLocations({ input }, logger))
    if (answer.status !== ServiceLocationStatus.Ok) return undefined
    const [nearest, ...others] = answer.locationsAndProximity ?? []
    return others.length === 0 && nearest?.location?.locationId ? { storeId: nearest.location.locationId } : {}
  } catch (error) {
    log('the store nearby could not be found: %o', error)
    return undefined
  }
}

/** Where the phone is. Fails when it can't tell in time. */
export async function getLocationWithTimeout(device: Device, milliseconds = locationTime) {
  const { location } = device.api.qorFramework.vantrel.api
  // A phone whose location is off would only let everyone wait.
  if ((await location.getLocationState()) === LocationMode.Off) throw new Error('timeout')
  const call = location.getLocation(milliseconds)
  const position = await Promise.race([
    call.promise(),
    new Promise<Awaited<ReturnType<typeof call.promise>>>(resolve => call.position(resolve)),
  ])
  call.callStop()
  if (!position) throw new Error('timeout')
  return position
}

const memory = () => memoryOf(storeValidationDocument.name, { storeId: '' })

/** The store in which the app ran last, where it keeps that. */
export const readLastStore = async () => String(await readOr('', () => memory().getEntry('storeId')))
export const keepLastStore = (storeId: string) => readOr(false, () => memory().updateStorage({ storeId }))

/** The store that this computer is registered for. Fails where nobody can tell. */
export async function askForStoresOfComputer(
  computerName: string | undefined,
  logger: ContextLogger,
): Promise<FoundStore[]> {
  const { host, serviceLocation } = apiRoot.api
  const name = computerName || String((await host.getHostName().promise()) ?? '')
  if (!name) return []
  const lookup = serviceLocation.getLocationsByComputerName({ input: { computerName: name } }, logger)
  const { locations, status } = await lookup
  if (status === ServiceLocationStatus.ServerError) throw new Error('Cannot find location for store')
  return (locations ?? []).flatMap(({ locationId, name }) =>
    locationId ? [{ storeId: locationId, name: name ?? undefined }] : [],
  )
}

/** As `askForStoresOfComputer`, and none where nobody can tell. */
export async function findStoreOfComputer(
  computerName: string | undefined,
  logger: ContextLogger,
): Promise<FoundStore[]> {
  try {
    return await askForStoresOfComputer(computerName, logger)
  } catch (error) {
    log('the store of this computer could not be found: %o', error)
    return []
  }
}

/** The name under which the clerk has signed in. */
export async function findUserName(): Promise<string | undefined> {
  try {
    const { email } = Object(await apiRoot.api.auth.getUserInfo().promise())
    if (typeof email === 'string' && email.includes('@')) return email.split('@')[0]
    log('get user email error')
  } catch (error) {
    log('getUserInfo Error: %o', error)
  }
  return undefined
}
