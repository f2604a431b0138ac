import { array, type InferOutput, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, prompts } from '../toolkit/index.ts'

/** What the customer ticks off, one by one, before they can accept. */
export const termsCheckboxes = optional(
  object({ checkboxDescriptions: optional(array(string()), []), checkboxLabels: optional(array(string()), []) }),
)

/** Whether a bar of the home screen shows while the terms are open, and after them. */
const bar = optional(object({ onStart: flag, onEnd: flag }))

const variant = object({
  id: string(),
  journeyOverrides: optional(
    object({
      /** False shows the terms even to a customer who accepted them. */
      verifyAccepted: flag,
      /** Shows the terms to read, without buttons. */
      staticPage: flag,
      showAdditional: flag,
      view: optional(object({ stickIAcceptSection: flag })),
      appBar: bar,
      backButton: bar,
      bottomBar: bar,
    }),
    {},
  ),
})

/** How the terms are shown, by variant. Their points are captions with numbered keys. */
export const termsDocument = documentContract(
  configurationDomainNames.termsAndConditions,
  object({
    strings: captions,
    settings: optional(
      object({
        showDeclineButton: flag,
        useCheckboxes: termsCheckboxes,
        showIUnderstand: flag,
      }),
      {},
    ),
    /** "declined" asks whether the customer means it. */
    prompts: optional(prompts),
    variants: optional(array(variant), []),
  }),
)

export type TermsDocument = InferOutput<typeof termsDocument.schema>
export type TermsOverrides = InferOutput<typeof variant>['journeyOverrides']
