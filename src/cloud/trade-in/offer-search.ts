import type { ApiFacade, Store } from '#device'
import { endpointOf } from '../call-service.ts'
import { createGraphQLClient } from '../graphql-client.ts'
import { readStore } from '../read-store.ts'
import { bindSdk } from '../sdk-cache.ts'
import { OfferSearchSdk } from './offer-search-sdk.ts'

/** What the search finds. Where nobody buys the device, there is no price. */
export interface TradeinOfferSearch {
  isSupported: boolean
  payload: { price?: number; currency?: string; code?: string }
}

interface SearchedDevice {
  make: string
  model: string
  os: string
  /** In GB. */
  capacity: number
}

/**
 * Searches for the device under the names that it goes by, and takes the best price of all that is found. A search that
 * breaks off gives its error in place of an offer.
 */
export async function searchTradeinOffer(api: ApiFacade, device: SearchedDevice): Promise<unknown> {
  const { make, model, os } = device
  const store = await readStore(api, 'tradeIn')
  const identifiers = { device: [os, make, model].map(name => name.toLowerCase()) }
  const configured = await api.configuration.fetchStore('devices', identifiers).promise()
  try {
    return await findBestOffer(api, store, device, [model, configured.friendlyName, configured.model])
  } catch (error) {
    return error
  }
}

async function findBestOffer(
  api: ApiFacade,
  store: Store,
  { make, capacity }: SearchedDevice,
  models: unknown[],
): Promise<TradeinOfferSearch> {
  const customer = String(store.customer ?? '')
  /** The service knows the app by a key that the phone keeps. */
  const openService = async () => {
    const { tradeIn } = await api.keystore.getKeysForServices('tradeIn', 'tradeIn').promise()
    const headers = { 'x-api-key': tradeIn?.key ?? '' }
    return bindSdk(OfferSearchSdk, createGraphQLClient(endpointOf(OfferSearchSdk.DeviceCodes.service, store), headers))
  }

  const codes: string[] = []
  for (const model of models) {
    if (typeof model !== 'string') continue
    const searchAttributes = { make, model, capacity: `${capacity}GB` }
    const { deviceCodes } = await (await openService()).DeviceCodes({ customer, searchAttributes })
    if (!deviceCodes?.devices) throw new Error(deviceCodes?.error ?? 'The trade-in service did not answer with devices')
    // What the catalogue calls the device comes before what it calls itself.
    codes.unshift(...deviceCodes.devices.flatMap(({ code }) => code ?? []))
  }
  if (codes.length === 0) return { isSupported: false, payload: {} }

  const prices = await Promise.all(
    codes.map(async code => {
      const { deviceInitialPrice } = await (await openService()).DeviceInitialPrice({ customer, device: { code } })
      return { code, price: deviceInitialPrice?.price ?? 0, currency: deviceInitialPrice?.currency ?? '' }
    }),
  )
  const nothing = { price: 0, currency: '', code: '' }
  const payload = prices.reduce((best, offer) => (offer.price > best.price ? offer : best), nothing)
  return { isSupported: payload.price > 0, payload }
}
