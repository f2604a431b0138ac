import { array, type InferOutput, object, optional, unknown } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, iconDescriptor, prompts, text } from '../toolkit/index.ts'

/** What a store's app configures for processes of the maker's earlier system. */
export const legacyDocument = documentContract(
  configurationDomainNames.retailDockyra,
  object({
    strings: optional(captions, {}),
    icons: optional(object({ closeLegacyIcon: optional(iconDescriptor) }), {}),
    prompts: optional(prompts, {}),
    /** For the store's home screen, and no misspelt `prompts`. */
    ports: optional(unknown()),
    /** The boxes that phones are connected to, and how the earlier system knows them. */
    tabs: optional(
      array(object({ kitId: text, legacyKitId: text, legacyTargetPort: text, legacySourcePort: text })),
      [],
    ),
  }),
)

export type LegacyDocument = InferOutput<typeof legacyDocument.schema>
