import { array, type InferOutput, number, object, optional, record, string } from 'valibot'
import { apiRoot } from '#device'
import { documentContract, readDocument } from '#shared'
import { configurationDomainNames } from '../documents/domain-names.ts'
import { createFlowLogger } from '../reporters/flow-logger.ts'

const log = createFlowLogger('deviceInfo')
const names = optional(record(string(), string()))

/** What is known of a make and model: its friendly name and picture, and what each provider calls it. */
export const devicesDocument = documentContract(
  configurationDomainNames.devices,
  object({
    make: optional(string()),
    model: optional(string()),
    friendlyName: optional(string()),
    imageUrl: optional(string()),
    providerMappingMake: names,
    providerMappingModel: names,
    subModelMapping: optional(array(object({ capacityGB: optional(number()), providerMapping: names }))),
  }),
)
export type DeviceCatalogueEntry = InferOutput<typeof devicesDocument.schema>

/** Whom the catalogue's entry for a phone is for. */
export function catalogueIdentifiers(make: string, model: string, os: string): { device: string[] } {
  return { device: [os, make, model].map(fact => fact.toLowerCase()) }
}

/** The catalogue's entry as the service has it, without what experiments change. */
export async function fetchDeviceConfiguration(make: string, model: string, os: string): Promise<DeviceCatalogueEntry> {
  const identifiers = catalogueIdentifiers(make, model, os)
  try {
    return readDocument(devicesDocument, await apiRoot.api.configuration.fetchStore('devices', identifiers).promise())
  } catch (error) {
    log.log('cannot retrieve device configuration for %j', identifiers)
    log.logError(error)
    throw error
  }
}
