import { array, type InferOutput, number, object, optional, partial, string } from 'valibot'
import { documentContract, guard } from '#shared'
import { configuredPredicate } from '../eligibility/configured-predicate.ts'
import { captions, configurationDomainNames, iconDescriptor, text } from '../toolkit/index.ts'

const icon = optional(iconDescriptor)

/** What says which phones are spared. */
const wipeRules = {
  /** The variant of the check that comes first. */
  eligibilityVariantId: text,
  /** Where `wipeContinueWithWipe` holds, the phone is not erased. */
  decisionPointPredicates: optional(partial(object({ wipeContinueWithWipe: configuredPredicate }))),
}

/** How a phone is erased. */
export const wipeDocument = documentContract(
  configurationDomainNames.wipe,
  object({
    strings: captions,
    icons: optional(
      object({
        areYouSureYouWantToWipeTheDevice: icon,
        preparingWipe: icon,
        wipeCanceled: icon,
        androidWipeSuccess: icon,
        androidWipeFailed: icon,
        appleWipeStarting: icon,
        appleWipingDevice: icon,
        appleWipeSuccess: icon,
        appleWipeFailed: icon,
        appleActivating: icon,
        appleActivated: icon,
        appleWipePendingTrust: icon,
        appleWipeRecovery: icon,
      }),
      {},
    ),
    variants: array(
      guard(
        {
          id: string(),
          channel: text,
          /** How long an Apple phone may take to trust the store's computer, in milliseconds. */
          trustTimeoutMs: optional(number()),
          ...wipeRules,
        },
        wipeRules,
      ),
    ),
  }),
)

export type WipeDocument = InferOutput<typeof wipeDocument.schema>
export type WipeVariant = WipeDocument['variants'][number]
