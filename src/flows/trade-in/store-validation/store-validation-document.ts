import { array, boolean, type InferOutput, number, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, prompts, text } from '../../toolkit/index.ts'

const options = object({
  /** Asks until the permissions are granted. Otherwise whoever refuses types the store's number. */
  forcePermissions: optional(boolean(), false),
  skipLocation: flag,
  skipValidationOnRestart: flag,
  skipUserInput: flag,
  useStoreIdFromCache: flag,
  useUpperCase: flag,
  showStoreName: flag,
  zIndex: optional(number()),
  serviceLocation: optional(object({ numLocations: optional(number(), 1), proximityKm: optional(number(), 0.5) }), {}),
})

/** How a journey finds out in which store it runs. */
export const storeValidationDocument = documentContract(
  configurationDomainNames.storeValidation,
  object({
    /** For whoever has but one. */
    storeId: text,
    computerName: text,
    strings: optional(captions, {}),
    requiredPermissions: optional(array(string()), []),
    /** What the number of a store looks like, as a regular expression. */
    validation: text,
    prompts: optional(prompts, {}),
    options: optional(options, {}),
  }),
)

export type StoreValidationDocument = InferOutput<typeof storeValidationDocument.schema>
