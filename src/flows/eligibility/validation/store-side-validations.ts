import { ServiceLocationStatus } from '#cloud'
import { apiRoot } from '#device'
import { debugLog, FlowExitCode } from '#shared'
import { createPreloaderHelper, createServiceCalls, gatherDeviceDetails } from '../../toolkit/index.ts'
import { findTradeinApiClient, getHighestOfferPrice } from '../../trade-in/quotes/tradein-api-client.ts'
import { failureOf } from './device-checks.ts'
import { askForValue, hasSkipped, reported, tellDone, type ValidationFlow } from './validation-flow.ts'
import { createValidationReporter } from './validation-reporter.ts'

/** Whether the trade-in service would buy the phone at all. Where it can't be asked, the customer may try again, or leave. */
export const tradeinValidationFlow: ValidationFlow<{
  promotionFound: boolean
  price?: number | undefined
  exitCode?: FlowExitCode
}> = async toolkit => {
  const { action, input, signal, strings } = toolkit
  const { device, logger } = input
  debugLog('qor:apps:validation:tradein')('flow start')
  input.inputParser(strings)
  const reporter = createValidationReporter(logger, signal)
  createPreloaderHelper(toolkit).show()
  try {
    const { deviceInfo } = await action(gatherDeviceDetails(device))
    const offers = await createServiceCalls(toolkit)(async () => {
      const client = await findTradeinApiClient({ deviceInfo: { ...deviceInfo } })
      const found = client ? await client.findInitialOffers() : []
      if (!found) throw new Error('SERVER_ERROR')
      return found
    })
    const price = getHighestOfferPrice(offers)
    reporter.tradeinOfferAvailableResponse(price !== undefined, { price, currency: offers[0]?.currency })
    return { promotionFound: price !== undefined, price }
  } catch (error) {
    reporter.tradeinOfferAvailableResponse(false, undefined, failureOf(error))
    return { promotionFound: false, exitCode: FlowExitCode.Close }
  }
}

/** Asks for the number of a store until there is such a store, or the customer skips. */
export const storeValidationFlow: ValidationFlow<{
  results?: object
  result?: string
  skipped?: boolean
}> = async toolkit => {
  const { input, signal, strings } = toolkit
  debugLog('qor:apps:validation:StoreValidation')('flow start')
  const asked = input.inputParser(strings)
  const reporter = createValidationReporter(input.logger, signal)
  const call = createServiceCalls(toolkit)
  reporter.validationStart(reported(asked))
  for (let known = input.localValue; ; known = undefined) {
    const locationId = known ?? (await askForValue(toolkit, asked))
    if (hasSkipped(asked, locationId)) return { skipped: true }
    const { serviceLocation } = apiRoot.api
    const answer = await call(() => serviceLocation.getLocationById({ input: { locationId } }, input.logger)).catch(
      () => undefined,
    )
    if (answer?.status === ServiceLocationStatus.Ok && answer.location) {
      reporter.validationEnd(true, reported(asked, locationId))
      tellDone(asked, locationId)
      return { results: answer.location, result: locationId }
    }
    asked.defaultValue = locationId
    if (answer) asked.description = asked.failure.description
  }
}
