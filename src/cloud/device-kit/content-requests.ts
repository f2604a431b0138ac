import type { Device } from '#device'
import { debugLog } from '#shared'
import { callService, readAccess } from '../call-service.ts'
import { bearer, createGraphQLClient, type GraphQLRequest } from '../graphql-client.ts'
import { contentService, DeviceContentSdk as sdk } from './device-content-sdk.ts'
import { readRequestInformation } from './request-information.ts'

const log = debugLog('qor:vantrel:device:kit:qorCloud:content')

/** Whose device it is, and what the content is for. */
export async function getBasicRequestInformation(device: Device) {
  const { account, deviceInfo } = await readRequestInformation(device)
  return { account, deviceInfo }
}

/** Posts a query of the caller's own to the content service. */
export async function request({ apiSet }: Device, body: GraphQLRequest) {
  const { apiUrl, token } = await readAccess(apiSet, contentService)
  return { data: await createGraphQLClient(apiUrl, bearer(token)).request(body) }
}

type Found<Payload> = { status: true; payload: Payload } | { status: false }

/** Asks for content for the device, for that many of its accounts. Content that can't be had is no failure. */
async function find<Payload>(
  device: Device,
  accounts: number,
  read: (forDevice: { account: string[]; deviceAttributes: DeviceAttributes }) => Promise<Payload>,
): Promise<Found<Payload>> {
  const { account, deviceInfo } = await getBasicRequestInformation(device)
  try {
    return { status: true, payload: await read({ account: account.slice(0, accounts), deviceAttributes: deviceInfo }) }
  } catch (error) {
    log('no content:', error)
    return { status: false }
  }
}

type DeviceAttributes = Awaited<ReturnType<typeof getBasicRequestInformation>>['deviceInfo']

export function getCategories(device: Device) {
  return find(device, 3, forDevice => callService(device.apiSet, sdk.getCategories, forDevice))
}

/** One category with the content of its articles. */
export function getCategory(device: Device, category: string) {
  return find(device, 3, async forDevice => {
    const [found] = await callService(device.apiSet, sdk.getCategory, { ...forDevice, category })
    return found
  })
}

export function getContentByCategory(device: Device, category: string) {
  return find(device, 1, forDevice => callService(device.apiSet, sdk.getContentByCategory, { ...forDevice, category }))
}

export function getContentByItemId(device: Device, itemId: string) {
  return find(device, 3, forDevice => callService(device.apiSet, sdk.getContentByItemId, { ...forDevice, itemId }))
}
