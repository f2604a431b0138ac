import {
  array,
  boolean,
  enum_,
  type InferOutput,
  looseObject,
  number,
  object,
  optional,
  picklist,
  record,
  string,
  union,
  unknown,
} from 'valibot'
import { documentContract, Severity } from '#shared'
import {
  accessibilityOptions,
  captions,
  configurationDomainNames,
  flag,
  iconDescriptor,
  iconType,
  promptConfig,
  text,
} from '../toolkit/index.ts'

const icon = optional(iconDescriptor)
const count = optional(number())
const ids = optional(array(string()))

/** What the customer has to do while a test runs. */
const instruction = optional(object({ title: text, description: text, illustrationUrl: text }))

/** What the types of test read, each its own members. Texts may be caption keys. */
const testData = object({
  name: text,
  testKey: text,
  key: text,
  /** An expression over the measured value: whether the test has passed. */
  qualify: text,
  api: text,
  fn: text,
  args: optional(array(unknown())),
  params: optional(looseObject({ preTestPopup: optional(promptConfig) })),
  promptInput: optional(promptConfig),
})
export type TestData = InferOutput<typeof testData>

const test = object({
  id: string(),
  /** What runs it: a name in the table of test types. */
  type: string(),
  data: optional(testData, {}),
  title: text,
  description: text,
  severity: optional(enum_(Severity)),
  instruction,
  instructionAlt: instruction,
  interactionType: optional(picklist(['auto', 'interactive'])),
  /** In seconds. */
  estimatedTime: count,
  /** In lower case; all where there are none. */
  supportedPlatforms: ids,
  requiredPermissions: ids,
  isMandatory: flag,
  defaultSelected: flag,
  isSkippable: flag,
  /** Runs beside the others. */
  backgroundTest: flag,
  translateParams: flag,
  hideDeviceDisconnectPrompt: flag,
  /** Captions in place of the usual results, which may name what was measured. */
  testFailCaption: text,
  testSuccessCaption: text,
  typeIcon: icon,
})
export type DiagnosticsTestDefinition = InferOutput<typeof test>

const category = object({
  id: string(),
  title: text,
  description: text,
  tests: array(object({ id: string() })),
  icon: text,
  iconType,
  categoryIcon: optional(object({ icon: text, iconType, accessibilityOptions: optional(accessibilityOptions) })),
  isMandatory: flag,
  defaultSelected: flag,
  isHidden: flag,
  isPromoted: flag,
  showDynamicCategory: flag,
  /** Of its tests where they are chosen, and of its suggestions. */
  defaultCollapsed: flag,
  defaultCollapsedCategory: flag,
  accessibilityOptions: optional(accessibilityOptions),
})

/** A question of a suggestion. One of its answers may let go of a phone that is reached from afar. */
const suggestionPrompt = object({
  ...promptConfig.entries,
  actionOptions: optional(object({ applyActionOn: optional(union([string(), boolean()])), disconnectDevice: flag })),
})
export type SuggestionPrompt = InferOutput<typeof suggestionPrompt>

/** What the types of action read, each its own members. */
const suggestionActionData = object({
  key: text,
  value: optional(unknown()),
  code: text,
  params: optional(unknown()),
  flowId: text,
  input: optional(record(string(), unknown())),
  prompt: optional(suggestionPrompt),
  promotionId: text,
})

const suggestionAction = object({
  id: string(),
  /** "settings", "execute", "dismiss" or "flow". */
  type: string(),
  caption: text,
  description: text,
  data: optional(suggestionActionData, {}),
  solutionType: text,
  icon,
  suggestionSelectionIcon: icon,
  accessibilityOptions: optional(accessibilityOptions),
})
export type SuggestionActionDefinition = InferOutput<typeof suggestionAction>

const suggestion = object({
  id: string(),
  /** What it is called in records. */
  reportingName: text,
  title: text,
  body: text,
  description: text,
  categories: array(string()),
  severity: optional(enum_(Severity), Severity.Minor),
  sortOrder: optional(number(), 0),
  /** All must hold. They see the results as `resultScope` lays them out. */
  conditions: optional(array(string()), []),
  actions: optional(array(suggestionAction), []),
  icon: optional(union([iconDescriptor, string()])),
  iconType,
  /** "text", "topRibbon" or "promotion". */
  type: text,
  imageUri: text,
  defaultExpanded: flag,
  alwaysShowActions: flag,
  externalContent: flag,
  autoPerformActionOnSelection: text,
  isTutorial: flag,
  // One action, as older documents have it.
  actionType: text,
  actionLabel: text,
  actionData: optional(suggestionActionData),
})

const preDiagnosticsVariant = object({
  id: string(),
  icon,
  strings: optional(
    object({
      title: text,
      title2: text,
      subtitle: text,
      description: text,
      singleTest: text,
      multipleTests: text,
    }),
    {},
  ),
  actions: optional(array(object({ id: string(), caption: text, level: text })), []),
})

const options = object({
  useSwipeView: flag,
  hideAppBarOnBack: flag,
  showAllSuggestions: flag,
  showSkippedTestResult: flag,
  /** Leaves out the tests whose permissions the customer refused. */
  referPermissionsResult: flag,
  shouldDisableBackButton: flag,
  getCategoriesWithConditions: flag,
  isSmartSuggestionExpandable: flag,
  showBackOnCategorySelection: flag,
  hideAppBarDuringTestsExecution: flag,
  suggestionIdsRequiringTestsRerun: ids,
  dontRunAdditionalTestWhenActionPerformed: flag,
  filterEmptyCategories: flag,
  enableFaultCodesApi: flag,
  infoTestsIds: ids,
  useMarketingPromotions: flag,
  hideBackBtnOnSmartSuggestions: flag,
  maxSuggestionsFeedbackPerCategory: count,
  showContinueButton: flag,
  showFinishButton: flag,
  hideRetestButton: flag,
  swapTestsResult: flag,
  displayTestsRawValue: flag,
  showTestCountOnWeb: flag,
})

const testsExecution = object({
  runBackgroundTests: flag,
  /** In seconds; 2 where it does not say. */
  showBackgroundTestViewForAtLeastSec: count,
  runInteractiveTestsLast: flag,
  showPromptBeforeInteractiveTests: flag,
  beforeInteractiveTestsPrompt: optional(promptConfig),
  showPromptTimeoutInteractiveTests: flag,
  timeoutInteractiveTestsPrompt: optional(promptConfig),
  /** Hides the app from assistive technology while a test draws over it. */
  addAccessibilitySupportOnDtlOrNativeExecution: flag,
  hideFooter: flag,
  hideAppBar: flag,
  exitOnTestResults: flag,
  showSummaryOnExternalContentDone: flag,
  gamificationSettings: optional(record(string(), unknown())),
  interactiveTestGif: text,
  interactiveTestLottie: text,
  interactiveTestIcon: icon,
  progressIndicationIcons: optional(array(iconDescriptor)),
})

const progress = object({
  mode: optional(picklist(['fixedSteps', 'staticLoader'])),
  failOnSkip: flag,
  failOnTimeout: flag,
  /** Each for so many milliseconds. */
  steps: optional(array(object({ duration: number(), icon: text, iconType, title: text }))),
  /** Steps of the home screen's progress bar that stand for others, by their ids. */
  overrideBarSteps: optional(record(string(), string())),
})

const dashboard = object({
  /** The categories to list after a good run. */
  listStrings: optional(array(object({ categoryId: string(), name: string() }))),
  icons: optional(object({ success: icon, missingPermission: icon, goToIcon: icon, failure: icon }), {}),
})

/** The tests of the phone, how they are run and shown, and what can be done about what they find. */
export const diagnosticsDocument = documentContract(
  configurationDomainNames.diagnostics,
  object({
    tests: array(test),
    categories: array(category),
    suggestions: optional(array(suggestion), []),
    strings: captions,
    icons: optional(record(string(), iconDescriptor), {}),
    /** Tiles of the redirect document that the summary shows. */
    cards: optional(array(object({ cardId: string() })), []),
    options: optional(options, {}),
    testsExecution: optional(testsExecution, {}),
    progress: optional(progress, {}),
    categorySummary: optional(object({ hideAppBar: flag, hideFooter: flag }), {}),
    diagnosticsIntro: optional(object({ showDiagnosticsIntro: flag })),
    preDiagnostics: optional(array(preDiagnosticsVariant), []),
    /** The categories that an earlier answer selects, by its id. */
    selectionConfig: optional(record(string(), array(string()))),
    isTestDisplayed: flag,
    autoRunTests: flag,
    skipInitialTestsAutoRun: flag,
    summaryBackExitsFlow: flag,
    /** What a repair shop calls a test's result, by "<test>_<result>". */
    faultCodes: optional(record(string(), string()), {}),
    /** Facts of the phone that suggestions may ask for. */
    deviceInfoToQuery: optional(array(string()), []),
    search: optional(
      object({
        label: text,
        placeholder: text,
        defaultValue: text,
        helperText: text,
        noResultsMessage: text,
        searchIcon: optional(union([iconDescriptor, string()])),
        /** Names of icons. */
        clearIcon: text,
        closeIcon: text,
      }),
    ),
    dashboard: optional(dashboard),
    contentRating: optional(unknown()),
  }),
)

export type DiagnosticsConfiguration = InferOutput<typeof diagnosticsDocument.schema>
export type ConfiguredCategory = DiagnosticsConfiguration['categories'][number]
export type ConfiguredSuggestion = DiagnosticsConfiguration['suggestions'][number]
export type PreDiagnosticsVariant = DiagnosticsConfiguration['preDiagnostics'][number]
