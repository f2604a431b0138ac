import { array, type InferOutput, object, optional } from 'valibot'
import { documentContract } from '#shared'
import { flag, iconDescriptor, text } from '../../toolkit/index.ts'

const additionalContent = object({
  /** The suggestion that it belongs to: by its id, or by its title if `mapByName` says so. */
  contentId: text,
  contentName: text,
  mapByName: flag,
  icon: optional(iconDescriptor),
  html: text,
})
export type AdditionalContent = InferOutput<typeof additionalContent>

/** What the app adds to articles of others. */
export const externalContentDocument = documentContract(
  'flows/externalContent',
  object({ additionalContent: optional(array(additionalContent), []) }),
)
