import { array, enum_, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { configuredPredicate } from '../../eligibility/configured-predicate.ts'
import { captions, configurationDomainNames, flag, prompts, text } from '../../toolkit/index.ts'
import { RepairRequestReferenceKey } from '../logistics/input-builders.ts'

/** In which order the repair is ordered and the parcel booked. */
export enum LogisticsIntegrationHandler {
  Default = 'default',
  /** The repair shop says first where the phone is to go. */
  AddressFromRepairRequest = 'addressFromRepairRequest',
}

const journeyOverrides = object({
  decisionPointPredicates: optional(object({ submitDeviceEligibilityExit: configuredPredicate }), {}),
  /** Gives the repair a code of its own, from the pool that the template names. */
  generateQorRan: flag,
  authorizationCodeTemplate: text,
  /** Orders no repair. */
  skipHarveskAPI: flag,
  /** Books no parcel. */
  skipFedExAPI: flag,
  integrationHandler: optional(enum_(LogisticsIntegrationHandler), LogisticsIntegrationHandler.Default),
  repairRequestReferenceKey: optional(enum_(RepairRequestReferenceKey), RepairRequestReferenceKey.QorRef),
  skipTransferAndWipe: flag,
  providerName: text,
  enableGen3Wipe: flag,
  wipeVariantId: text,
  /** Only an express "no" shows the repair at the end. */
  skipTimeline: flag,
})

/** How customers send in a phone. */
export const submitDeviceDocument = documentContract(
  configurationDomainNames.submitDevice,
  object({
    strings: captions,
    prompts: optional(prompts, {}),
    variants: array(
      object({
        id: string(),
        title: text,
        options: optional(object({ initialEligibilityVariant: text }), {}),
        journeyOverrides: optional(journeyOverrides, {}),
      }),
    ),
  }),
)
