import type { ApiFacade } from '#device'
import { callService } from '../call-service.ts'
import { TradeInSdk } from './trade-in-sdk.ts'
import type {
  DeviceCodesInput,
  DeviceFinalOfferInput,
  DeviceInitialOffersInput,
  DeviceQuestionsInput,
} from './trade-in-types.ts'

/** The devices that the service knows by these attributes, each with the code by which all else goes. */
export function tradeInDeviceCodes(api: ApiFacade, input: DeviceCodesInput) {
  return callService(api, TradeInSdk.DeviceCodes, { input })
}

/** What the device is worth at best. */
export function tradeInDeviceInitialOffers(api: ApiFacade, input: DeviceInitialOffersInput) {
  return callService(api, TradeInSdk.DeviceInitialOffers, { input })
}

export function tradeInDeviceQuestions(api: ApiFacade, input: DeviceQuestionsInput) {
  return callService(api, TradeInSdk.DeviceQuestions, { input })
}

/** What the device is worth by the answers to its questions. */
export function tradeInDeviceFinalOffer(api: ApiFacade, input: DeviceFinalOfferInput) {
  return callService(api, TradeInSdk.DeviceFinalOffer, { input })
}

/** Tells the service that the customer has sold the device. */
export function tradeInSaleNotifcation(api: ApiFacade, input: unknown) {
  return callService(api, TradeInSdk.SaleNotification, { input })
}
