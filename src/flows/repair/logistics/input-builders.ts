import {
  type CustomerInfo,
  LogisticsDeviceState,
  LogisticsWarrantyStatus,
  ParcelLocation,
  type RepairRequestInput,
  type ShipmentInput,
  ShipmentProvider,
  type ShippingAddress,
  type ShippingContact,
  type UpdateRepairRequestInput,
} from '#cloud'
import type { Device } from '#device'
import { DeviceQueryField } from '#shared'
import type { EligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import { type CollectedEntry, type CollectedFields, entriesById } from './collected-entries.ts'
import type { LogisticsStore } from './logistics-document.ts'

/** Which of the collected codes a repair is known by. */
export enum RepairRequestReferenceKey {
  QorRef = 'qorRef',
  RqNumber = 'rqNumber',
}

interface Collected {
  collectedData: readonly CollectedEntry[]
  storeData?: readonly CollectedEntry[]
  logisticsStore?: LogisticsStore | undefined
}

export type LogisticsInputBuilders = Awaited<ReturnType<typeof createLogisticsInputBuilders>>

/** Makes what the logistics service wants to know out of what a journey has collected, for one phone. */
export async function createLogisticsInputBuilders(device: Device, { options }: EligibilityDecision) {
  const facts = await device.query([DeviceQueryField.Make, DeviceQueryField.Model])

  function getCustomerInfo({ collectedData, storeData = [], logisticsStore }: Collected): CustomerInfo {
    const fields = entriesById(collectedData)
    const country = logisticsStore?.dropOffLocation?.address?.country
    return {
      address: buildShippingAddress({ ...entriesById(storeData), ...fields }, country),
      contact: buildShippingContact(fields),
    }
  }

  return {
    getCustomerInfo,

    repairRequestInput({
      repairRequestReferenceKey,
      ...collected
    }: Collected & { repairRequestReferenceKey?: RepairRequestReferenceKey | undefined }): RepairRequestInput {
      const fields = entriesById(collected.collectedData)
      const storeFields = entriesById(collected.storeData ?? [])
      const storeId = optionalText(fields.storeId)
      const place = storeId ? ParcelLocation.Store : ParcelLocation.Customer
      const { InWarranty, OutOfWarranty } = LogisticsWarrantyStatus
      return {
        qorRef: getReferenceKey(fields, repairRequestReferenceKey),
        customerInfo: getCustomerInfo(collected),
        storeInfo: storeId
          ? { storeId, address: buildShippingAddress(storeFields), contact: buildShippingContact(storeFields) }
          : undefined,
        deviceInfo: {
          attributes: {
            make: facts[DeviceQueryField.Make],
            model: facts[DeviceQueryField.Model],
            imei: options.imei,
          },
          state: options.isManual ? LogisticsDeviceState.Doa : LogisticsDeviceState.Working,
          warrantyStatus: options.hasWarranty ? InWarranty : OutOfWarranty,
          loaner: isSet(fields.loaner),
        },
        parcelInfo: { pickupLocation: place, returnLocation: place, trackingId: optionalText(fields.trackingId) },
        complaints: { codes: textList(fields.codes), text: optionalText(fields.text) },
      }
    },

    shipmentInput({
      collectedData,
      storeData = [],
      logisticsStore,
      liesInStore,
      repairRequestDropOffLocation,
    }: Collected & { liesInStore: boolean; repairRequestDropOffLocation?: object | undefined }): ShipmentInput {
      const storeFields = entriesById(storeData)
      const fields: CollectedFields = { jobTitle: 'director', ...storeFields, ...entriesById(collectedData) }
      const { shippingParams, shipmentProvider = '', dropOffLocation } = logisticsStore ?? {}
      const { heightCm, lengthCm, widthCm } = shippingParams?.dimensions ?? {}
      return {
        shipmentProvider: ShipmentProvider[shipmentProvider as keyof typeof ShipmentProvider],
        packagingType: shippingParams?.packagingType,
        weightKg: shippingParams?.weightKg,
        dimensions: { widthCm, lengthCm, heightCm },
        serviceType: shippingParams?.serviceType,
        pickupTime: optionalText(fields.pickupTime) ?? shippingParams?.pickupTime,
        dropOffTime: optionalText(fields.dropOffTime) ?? shippingParams?.dropOffTime,
        pickupLocation: {
          address: (liesInStore && buildShippingAddress(storeFields)) || buildShippingAddress(fields),
          contact: buildShippingContact(fields),
        },
        dropOffLocation: repairRequestDropOffLocation ?? dropOffLocation,
        customerReference: optionalText(fields.customerReference),
      }
    },

    updateRepairRequestInput({
      collectedData,
      repairRequestReferenceKey,
    }: Collected & {
      repairRequestReferenceKey?: RepairRequestReferenceKey | undefined
    }): UpdateRepairRequestInput {
      const fields = entriesById(collectedData)
      return {
        qorRef: getReferenceKey(fields, repairRequestReferenceKey),
        trackingId: optionalText(fields.trackingId),
      }
    },
  }
}

/** The code by which a repair is known. */
export function getReferenceKey(
  fields: CollectedFields,
  key: RepairRequestReferenceKey = RepairRequestReferenceKey.QorRef,
): string | undefined {
  return optionalText(key === RepairRequestReferenceKey.RqNumber ? fields.customerReference : fields.qorRef)
}

/** An address to which a parcel can go; none where anything that it needs is missing. */
export function buildShippingAddress(fields: CollectedFields, fallbackCountry?: string): ShippingAddress | undefined {
  const country = optionalText(fields.country) ?? fallbackCountry
  const street = textList(fields.street)
  const postalCode = optionalText(fields.postalCode)
  const city = optionalText(fields.city)
  if (!country || street.length === 0 || !postalCode || !city) return undefined
  return {
    street,
    city,
    country,
    postalCode,
    comments: optionalText(fields.comments),
    stateOrProvinceCode: optionalText(fields.stateOrProvinceCode),
    residential: isSet(fields.residential),
  }
}

function buildShippingContact(fields: CollectedFields): ShippingContact {
  return {
    email: optionalText(fields.email),
    firstName: optionalText(fields.firstName) ?? 'N/A',
    lastName: optionalText(fields.lastName) ?? 'N/A',
    jobTitle: optionalText(fields.jobTitle),
    phone: normalisePhone(optionalText(fields.phone)),
    workplaceName: optionalText(fields.workplaceName),
  }
}

/** A number that doesn't begin with a country stays as it was typed. */
function normalisePhone(phone: string | undefined): string | undefined {
  return phone?.replace(/^(?=[1-9])/, '+')
}

function textList(value: unknown): string[] {
  return [value].flat().flatMap(each => optionalText(each) ?? [])
}

/** A box of a form tells that it is empty, too. */
function isSet(value: unknown): boolean {
  return Boolean(value) && value !== 'unchecked' && value !== 'false'
}

/** Whoever leaves a field empty has entered nothing. */
function optionalText(value: unknown): string | undefined {
  return value === undefined || value === null || value === '' ? undefined : String(value)
}
