import { array, enum_, type InferOutput, number, object, optional, record, string } from 'valibot'
import { documentContract, QuoteState, SessionType } from '#shared'
import { configuredPredicate } from '../../eligibility/configured-predicate.ts'
import {
  captions,
  configurationDomainNames,
  flag,
  iconDescriptor,
  iconType,
  prompts,
  text,
} from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)

/** What a bar of the home screen does while the introduction shows, and after it. */
const barControl = optional(object({ onStart: flag, onEnd: flag }))

const settings = object({
  /** One step after another, in place of all on one page. */
  steppedOnBoarding: flag,
  termsAndConditions: optional(object({ showInOnBoarding: flag, showOnBoardingDisclaimer: flag }), {}),
  /** Tells what the phone is worth, and what was offered for it before. */
  showQuotes: flag,
  hideQuotes: optional(array(enum_(QuoteState))),
  hideStepsCircles: flag,
  useSecondaryColor: flag,
  loadingAnimationLocationTop: flag,
  forceShowNavigation: flag,
  showDeviceFriendlyName: flag,
  hideExpiredQuote: flag,
  showAlternateHistoryPanelStructure: flag,
  hideReferenceCode: flag,
  showActiveQuoteMissingRefCode: flag,
  tradeinMandatory: flag,
  showOnlyOnce: flag,
  flowControls: optional(
    object({
      appBar: barControl,
      bottomBar: barControl,
      backButton: flag,
      closeButton: flag,
      hideBackAfterViewEnd: flag,
    }),
    {},
  ),
  /** Back leaves the introduction from any of its steps. */
  isOnboardingBackBehaviour: flag,
})

const journeyOverrides = object({
  settings: optional(settings, {}),
  bannersIds: optional(array(string()), []),
  imageId: text,
  introList: optional(array(string()), []),
  /** Steps that are nothing for customers whose offer has run out. */
  hiddenIdsSteps: optional(array(string()), []),
  history: optional(object({ shouldCheck: flag, id: text })),
  deviceDetails: optional(object({ shouldShow: flag, showMake: flag, showConfirmationPrompt: flag }), {}),
  bonusPerOfferValue: optional(object({ icon })),
  decisionPointPredicates: optional(
    object({ onBoardingPresentView: configuredPredicate, onBoardingHistoryPredicate: configuredPredicate }),
    {},
  ),
  stringOverrides: optional(captions),
})

/** What customers read before they sell their phone. */
export const onBoardingDocument = documentContract(
  configurationDomainNames.onBoarding,
  object({
    variants: optional(
      array(object({ id: string(), title: text, journeyOverrides: optional(journeyOverrides, {}) })),
      [],
    ),
    strings: optional(captions, {}),
    preloaderStrings: optional(record(string(), string())),
    prompts: optional(prompts, {}),
    images: optional(array(object({ id: string(), icon: string(), iconType })), []),
    introSteps: optional(
      array(
        object({
          id: string(),
          title: text,
          description: text,
          icon,
          predicate: configuredPredicate,
          skipButton: optional(object({ id: string(), caption: text, state: text })),
        }),
      ),
      [],
    ),
    banners: optional(
      array(object({ id: string(), background: flag, html: text, icon, stepNumber: optional(number()) })),
      [],
    ),
    icons: optional(record(string(), iconDescriptor), {}),
    /** The kinds of earlier journeys that the introduction may look for. */
    historySessions: optional(
      array(
        object({
          id: string(),
          sessionType: optional(enum_(SessionType)),
          validDayRange: optional(number(), 0),
          searchDayRange: optional(number(), 0),
        }),
      ),
      [],
    ),
  }),
)
export type OnBoardingDocument = InferOutput<typeof onBoardingDocument.schema>
export type OnBoardingVariant = OnBoardingDocument['variants'][number]
