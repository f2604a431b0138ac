import { array, type InferOutput, number, object, optional, record, string, union, unknown } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames as domains, iconDescriptor, iconType, text } from '../toolkit/index.ts'
import { contentIcons } from './device-timeline-document.ts'

// What the history takes from the documents of the journeys whose sessions it shows: their names, texts and icons.

const icon = optional(iconDescriptor)
const namedIcon = optional(union([iconDescriptor, string()]))
const strings = optional(captions, {})
const list = <Item extends Parameters<typeof array>[0]>(item: Item) => optional(array(item), [])

const tests = object({
  strings,
  categories: list(
    object({
      id: string(),
      icon: text,
      iconType,
      categoryIcon: optional(object({ icon: text, iconType })),
      title: text,
      description: text,
    }),
  ),
  suggestions: list(
    // `actionType` is for the tests, and no misspelt `iconType`.
    object({ id: string(), icon: namedIcon, iconType, title: text, body: text, actionType: text }),
  ),
  tests: list(
    object({
      id: string(),
      type: text,
      title: text,
      instruction: optional(object({ title: text, description: text })),
      estimatedTime: optional(number()),
      interactionType: text,
      testFailCaption: text,
      testSuccessCaption: text,
    }),
  ),
})
export type TestsContent = InferOutput<typeof tests>

const handler = object({ id: text, type: text, caption: text, icon })
const healthcheck = object({
  strings,
  categories: list(
    object({
      id: string(),
      title: text,
      description: text,
      icon,
      panels: list(
        object({
          name: text,
          sections: list(object({ type: string(), handler: optional(handler), handlers: list(handler) })),
        }),
      ),
    }),
  ),
  recommendations: list(
    object({
      id: text,
      icon,
      handler: optional(object({ type: text }), {}),
      recommend: optional(record(string(), object({ title: text, body: text })), {}),
    }),
  ),
})
export type HealthcheckContent = InferOutput<typeof healthcheck>

const answer = object({ id: text, caption: text, result: text })
const inputField = object({
  id: text,
  type: text,
  strings: optional(object({ label: text })),
  options: optional(array(answer)),
  selectValues: optional(array(object({ value: text, label: text }))),
})
const check = object({ id: text, caption: text, affiliation: optional(unknown()), resultCaption: text })
const eligibility = object({
  strings,
  steps: list(
    object({
      id: text,
      type: text,
      order: optional(number()),
      title: text,
      description: text,
      options: optional(array(answer)),
      questions: list(object({ questionId: string(), title: text, options: list(answer) })),
      manualEntry: optional(object({ inputFields: list(inputField) })),
      validationType: text,
      validations: optional(union([array(check), record(string(), check)])),
    }),
  ),
})
export type EligibilityContent = InferOutput<typeof eligibility>

const transfer = object({ strings, dataTypes: list(object({ type: string(), icon, caption: text })) })
export type TransferContent = InferOutput<typeof transfer>

export const healthcheckContentDocument = documentContract(domains.healthcheck, healthcheck)
export const diagnosticsContentDocument = documentContract(domains.diagnostics, tests)
export const gsxContentDocument = documentContract(domains.remoteDiagnosticsGsx, tests)
export const eligibilityContentDocument = documentContract(domains.eligibility, eligibility)
export const redirectContentDocument = documentContract(
  domains.redirect,
  object({ tiles: list(object({ id: string(), cardContent: optional(unknown()) })) }),
)
export const reportContentDocument = documentContract(
  domains.generateReport,
  object({
    icons: optional(object({ ...contentIcons, storeLocatorInfo: optional(record(string(), iconDescriptor), {}) }), {}),
  }),
)
export const transferContentDocument = documentContract(domains.transfer, transfer)
export const repairStatusContentDocument = documentContract(
  domains.repairStatus,
  object({
    strings,
    statuses: optional(object({ notifications: optional(record(string(), object({ caption: text })), {}) }), {}),
  }),
)
export const flashContentDocument = documentContract(domains.flash, object({ strings }))
