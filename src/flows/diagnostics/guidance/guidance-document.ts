import { array, enum_, type InferOutput, number, object, optional, string } from 'valibot'
import { documentContract, GuidanceEntryType } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, promptConfig, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)
const prompt = optional(promptConfig)
const count = optional(number())

/** One screen of the phone's own, and what to tap there. What it leaves out is as the guidance service has it. */
const step = object({
  /** The text of what to tap. */
  entryName: text,
  instruction: optional(string(), ''),
  order: optional(number(), 0),
  /** The version whose screens look like this. */
  operatingSystemVersion: text,
  entryType: optional(enum_(GuidanceEntryType), GuidanceEntryType.TextView),
  hasNextButton: optional(flag, false),
  skipWhereText: text,
  elementContainEntryName: text,
  entryOrderNumber: count,
  forceMaxWidth: optional(flag, false),
  numberOfParents: optional(number(), 0),
  instructionBoxPosition: count,
})
export type GuideStep = InferOutput<typeof step>

/** Ways through the phone's own screens, for its make and model, and the suggestions that they help with. */
export const guidanceDocument = documentContract(
  configurationDomainNames.guidance,
  object({
    guides: optional(
      array(
        object({
          id: string(),
          /** The app in which it begins. */
          baseline: optional(string(), 'Settings'),
          steps: optional(array(step), []),
          supportedPackageNames: optional(array(string())),
          /** The lowest version of the operating system that has these screens. */
          restrictedOsVersion: text,
        }),
      ),
      [],
    ),
    /** Steps that this phone has otherwise. */
    overrides: optional(array(object({ id: string(), steps: array(step) })), []),
    suggestionsGuideMapping: optional(
      array(object({ suggestion: text, suggestionId: text, guideIds: array(string()) })),
      [],
    ),
    strings: optional(captions, {}),
    icons: optional(
      object({ summaryIndication: icon, suggestionSelectionIcon: icon, instructionBody: icon, suggestionAction: icon }),
      {},
    ),
    prompts: optional(
      object({
        guidanceCompletePrompt: prompt,
        guidanceMistakenlyClickPrompt: prompt,
        guidanceMultiSelectPrompt: prompt,
        fontPath: text,
      }),
      {},
    ),
    options: optional(
      object({
        /** In milliseconds. */
        stepTimeout: optional(number(), 30_000),
        showInstructionsBoxOnGuideEnd: optional(flag, false),
        deviceSupportedPackages: optional(array(string())),
      }),
      {},
    ),
  }),
)
export type GuidesStore = InferOutput<typeof guidanceDocument.schema>
