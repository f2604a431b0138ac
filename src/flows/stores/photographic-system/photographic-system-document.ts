import { array, enum_, type InferOutput, object, optional, string } from 'valibot'
import { ActionState, documentContract } from '#shared'
import { captions, configurationDomainNames, text } from '../../toolkit/index.ts'

/** Where a store keeps the photos that it takes of phones, and how they are listed. Texts are caption keys. */
export const photographicSystemDocument = documentContract(
  configurationDomainNames.photographicSystem,
  object({
    strings: optional(captions, {}),
    /** Who keeps them in the cloud. */
    profileId: string(),
    table: object({
      columns: array(object({ key: string(), caption: text })),
      actions: optional(array(object({ id: string(), state: enum_(ActionState), caption: text })), []),
    }),
  }),
)

export type PhotographicSystemDocument = InferOutput<typeof photographicSystemDocument.schema>
