import type { ShippingPlace } from '#cloud'
import { apiRoot } from '#device'
import { createFlowLogger, loadDomainConfiguration } from '../../toolkit/index.ts'
import type { CollectedEntry } from '../logistics/collected-entries.ts'
import type { LogisticsInputBuilders } from '../logistics/input-builders.ts'
import { logisticsDocument } from '../logistics/logistics-document.ts'
import { createLogisticsServices } from '../logistics/logistics-services.ts'
import {
  LogisticsIntegrationHandler,
  type SubmissionOverrides,
  submitDeviceDocument,
} from './submit-device-document.ts'
import type { SubmitDeviceToolkit } from './submit-device-flow.ts'
import type { SubmitDeviceReporter } from './submit-device-reporter.ts'

const log = createFlowLogger(submitDeviceDocument.name)

export interface Order {
  build: LogisticsInputBuilders
  /** By which the phone's way to the repair shop is configured. */
  logisticsKey: { device: string[] }
  overrides: SubmissionOverrides
  reporter: SubmitDeviceReporter
  /** What the customer entered. */
  entries: readonly CollectedEntry[]
  /** The store's own, which those of the repair and its parcel join. */
  codes: CollectedEntry[]
  storeData: CollectedEntry[]
}

/** Orders the repair and has the phone fetched, as far as the variant wants either. Fails where a call did in the end. */
export async function orderRepair(toolkit: SubmitDeviceToolkit, order: Order): Promise<void> {
  const { overrides, reporter, codes } = order
  const { skipHarveskAPI: skipsRepair, skipFedExAPI: skipsParcel, integrationHandler, generateQorRan } = overrides
  const hasCode = codes.some(({ entryId }) => entryId === 'qorRef')
  if (generateQorRan && !hasCode) {
    const code = await toolkit.action(createCode(overrides.authorizationCodeTemplate, reporter))
    if (!code && !skipsRepair) throw new Error('did not receive RAN')
    if (code) codes.push({ entryId: 'qorRef', entryValue: code })
  }
  if (skipsRepair && skipsParcel) return
  const { createRepairRequest, createShipment, updateRepairRequest } = await openLogistics(toolkit, order)
  if (integrationHandler === LogisticsIntegrationHandler.AddressFromRepairRequest) {
    const place = skipsRepair ? undefined : await createRepairRequest()
    if (!skipsParcel) await createShipment(place)
    if (!skipsRepair) await updateRepairRequest()
  } else {
    if (!skipsParcel) await createShipment()
    if (!skipsRepair) await createRepairRequest()
  }
}

/** The calls that an order takes, made of what is collected by then. */
async function openLogistics(toolkit: SubmitDeviceToolkit, order: Order) {
  const { build, codes, entries, logisticsKey, overrides, reporter, storeData } = order
  const { repairRequestReferenceKey } = overrides
  const services = createLogisticsServices(toolkit, reporter)
  const logisticsStore = await toolkit.action(loadDomainConfiguration(logisticsDocument, logisticsKey))
  const collected = () => ({ collectedData: [...entries, ...codes], storeData, logisticsStore })
  return {
    async createRepairRequest(): Promise<object | undefined> {
      reporter.customerInfo(build.getCustomerInfo(collected()))
      const input = build.repairRequestInput({ ...collected(), repairRequestReferenceKey })
      return (await services.createRepairRequest(input)).addressAndContact ?? undefined
    },
    async createShipment(repairRequestDropOffLocation?: ShippingPlace | object): Promise<void> {
      const input = build.shipmentInput({ ...collected(), repairRequestDropOffLocation })
      const { trackingId } = await services.createShipment(input)
      codes.push({ entryId: 'trackingId', entryValue: trackingId ?? '' })
    },
    async updateRepairRequest(): Promise<void> {
      await services.updateRepairRequest(build.updateRepairRequestInput({ ...collected(), repairRequestReferenceKey }))
    },
  }
}

async function createCode(poolName = '', { logger }: SubmitDeviceReporter): Promise<string | undefined> {
  try {
    const { referenceCode } = await apiRoot.api.referenceCodes.createReferenceCode({ input: { poolName } }, logger)
    log.log(`RAN number: ${referenceCode}`)
    return referenceCode ?? undefined
  } catch (error) {
    log.logError(error)
    return undefined
  }
}
