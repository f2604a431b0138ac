import { array, type InferOutput, number, object, optional, record, string, union, unknown } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, text } from '../../toolkit/index.ts'

/** How a place of the template is filled. */
const templateParam = object({
  name: string(),
  value: text,
  handler: optional(
    object({
      type: string(),
      options: optional(array(object({ whereValueIs: string(), caption: string() }))),
      format: text,
    }),
  ),
  /** Which of several records counts, by the value of a field. */
  where: optional(record(string(), unknown())),
})
export type PrintTemplateParam = InferOutput<typeof templateParam>

/** Journeys may bring a template of their own, with these members. */
const template = {
  templateHTML: text,
  params: optional(union([array(templateParam), object({})]), []),
  previewBeforePrintSeconds: optional(number()),
  fileName: text,
}

/** What is printed, and what a phone has to allow for that. */
export const printDocument = documentContract(
  configurationDomainNames.print,
  object({
    ...template,
    strings: optional(captions, {}),
    requiredPermissions: optional(
      array(object({ os: text, minOsVersion: number(), maxOsVersion: number(), permissionName: string() })),
      [],
    ),
  }),
)
export type PrintConfiguration = InferOutput<typeof printDocument.schema>
