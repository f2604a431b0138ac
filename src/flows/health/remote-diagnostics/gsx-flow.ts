/*
 * Leads a customer through the tests that the maker runs on an iPhone from afar. It checks who is
 * signed in and which phone it is, gets the provider's categories, matches them with the
 * document's, runs the chosen ones and shows and returns the results. Instruction pages stand
 * while the provider works or the phone is away. Each obstacle on the way ends the flow early with
 * an exit code, mostly after a notice. Whether the phone is connected and whether the customer has
 * had enough are shared between the event handlers, the provider's callback and the helpers within
 * the flow.
 */
import { RemoteDiagnosticsStatus } from '#cloud'
import { apiRoot, type VantrelInstance } from '#device'
import { BlockerResult, type DebugLog, debugLog, InputType, sleep, ValidationType, whenAborted } from '#shared'
import { createDiagnosticsReporter } from '../../diagnostics/diagnostics-reporter.ts'
import { blockViewFlow } from '../../eligibility/blockers/block-view-flow.ts'
import { imeiValidationFlow } from '../../eligibility/validation/identifier-validation.ts'
import type { JourneyFlow, JourneyToolkit } from '../../journey.ts'
import {
  createPreloaderHelper,
  journeyPassage,
  loadDomainConfiguration,
  mergeDynamicStrings,
  runWithin,
  showPromptConfig,
  wordFailure,
} from '../../toolkit/index.ts'
import { type GsxDocument, GsxPromptName, gsxDocument } from './gsx-document.ts'
import { createGsxProvider } from './gsx-provider.ts'
import { GsxExitCode, mapGsxStatusToExit } from './gsx-results.ts'
import { instructionPage } from './gsx-screens.ts'
import { askForCategories, recordedId, runCategories, showGsxSummary } from './gsx-steps.ts'

const log = debugLog('qor:apps:remote-diagnostics:gsx')

export interface GsxFlowInput {
  /** The customer isn't asked for it then. */
  imei?: string | undefined
}

/** What a customer reads whose phone can't be tested, where the document has no words for it. */
const plainWords = {
  gsx_failure_title: 'Your iPhone can’t be tested from afar now',
  gsx_failure_description: 'Its maker doesn’t answer, or doesn’t find it. ${checkConnection}$',
  gsx_failure_continue_caption: 'Continue',
  gsx_silence_title: 'This takes longer than usual',
  gsx_silence_description: 'We’ve heard nothing of your iPhone’s tests for a while.',
  gsx_silence_wait_caption: 'Keep waiting',
  gsx_silence_leave_caption: 'Go on without its tests',
  category_selection_select_all_caption: 'Select all',
  category_selection_deselect_all_caption: 'Clear all',
}

/** Has the maker of an iPhone test it from afar, and shows what came of it. */
export const gsxRemoteDiagnosticsFlow: JourneyFlow<GsxFlowInput> = async toolkit => {
  const { action, back, event, input, on, signal, strings, tx } = toolkit
  const { logger } = input
  log(`${gsxDocument.name} flow start`)
  const preloader = createPreloaderHelper(toolkit)
  preloader.show({ information: '' })
  // Until there are results, Back leads out of it all.
  const waiting = new AbortController()
  on('back', () => back(), waiting.signal)
  const document = await action(loadDomainConfiguration(gsxDocument))
  const { options } = document
  // A failed check ends the flow before the customer is asked for anything. The IMEI is then the
  // one given, or empty.
  if (!options.skipUserValidation && !(await action(isGsxUser(apiRoot, log)))) {
    return { exitCode: GsxExitCode.InvalidUserInfo, data: { category: [], imei: input.imei ?? '' } }
  }

  // Followed from here on, not just at the end: the phone may leave and return during the tests,
  // and `comeBack` must know how it stands by then.
  let isConnected = true
  on('deviceRemoval', () => {
    isConnected = false
  })
  on('deviceArrival', () => {
    isConnected = true
  })
  const reporter = createDiagnosticsReporter(logger, signal, true)
  // The document's words are added after these, so that they take precedence where it has them.
  strings({ english: plainWords })
  strings(mergeDynamicStrings(document))

  const identified = await askForImei(toolkit, document)
  // The customer went back, so there is neither an exit code nor data.
  if (!identified) return {}
  const { imei, results: checks } = identified
  // Nothing but a definite true stops the flow. Where the check was skipped, there is no such
  // result and the flow goes on.
  if (checks.blacklist === true) return { exitCode: GsxExitCode.Blacklisted }

  preloader.show({ information: tx('apple_diagnostics_instructions_waiting_for_connection') })
  let hasHadEnough = false
  // The provider calls this when it has heard nothing useful for too long. Any answer but "leave",
  // even none, means to go on waiting. The choice is kept because `giveUp` needs it later.
  const provider = createGsxProvider(imei, signal, async nextNews => {
    hasHadEnough = (await askWhetherToWait(toolkit, nextNews)) === 'leave'
    return !hasHadEnough
  })
  const offer = await action(provider.getCategories())
  // A call that fails doesn't throw here: the provider turns it into a status, and one without an
  // exit code of its own becomes `ServerError`.
  if (offer.status !== RemoteDiagnosticsStatus.Ok) return giveUp(mapGsxStatusToExit(offer.status))
  /** What the configuration has no words for can't be shown. */
  const categories = (offer.categories ?? []).flatMap(({ providerId, qorId }) => {
    // The document's ids have lost their first four characters by now, so "gsx_battery" there
    // finds the provider's "battery".
    const config = document.categories.find(({ id }) => id === qorId)
    // An empty provider id couldn't be started, so its category is dropped as well.
    return config && providerId ? [{ providerId, qorId: config.id, config }] : []
  })
  if (categories.length === 0) return giveUp(GsxExitCode.NoCategories)

  const selected = options.autoSelectAll
    ? categories.map(({ providerId }) => providerId)
    : await askForCategories(toolkit, categories)
  const [first] = selected
  // With nothing selected there is nothing to begin.
  if (!first) return { exitCode: GsxExitCode.NoCategories, data: { imei } }
  reporter.logCategorySelectionScreen(selected.map(recordedId))

  // The phone goes away for its tests, and that is no reason to worry.
  event('toggleDeviceDisconnectionPrompt', false)
  // Tied to the signal and not to the last line, so that the prompt comes back however the flow is
  // left. The exits above come before it is switched off.
  whenAborted(signal, () => event('toggleDeviceDisconnectionPrompt', true))
  // `begin` answers undefined once the phone is at the first category, so any value here is the
  // exit code of a failure.
  const failure = await waitWith(GsxPromptName.AppleDiagnosticsConnect, provider.begin(first))
  if (failure) return giveUp(failure)
  const results = await runCategories(toolkit, provider, reporter, categories, selected)
  // The customer has to see the phone return before the summary comes.
  await waitWith(GsxPromptName.DisconnectionReconnect, comeBack())

  // The test codes come with the results, so this can't be recorded before the categories have
  // run.
  reporter.logCategoryStart(
    results.map(({ qorId }) => qorId),
    Object.fromEntries(results.map(({ qorId, tests }) => [recordedId(qorId), tests.map(({ code }) => code)])),
  )
  // Takes the Back handler away. If it stayed, Back on the summary would leave the flow without
  // its results.
  waiting.abort()
  await showGsxSummary(toolkit, document, categories, results)
  reporter.clearTestSessionGuid()
  reporter.diagnosticsSummary()
  return {
    exitCode: BlockerResult.Success,
    data: {
      imei,
      category: results.map(({ gsxId, qorId, result, tests }) => ({
        ...{ gsxId, qorId, result },
        name: String(tx(categories.find(category => category.qorId === qorId)?.config.title ?? '')),
        test: tests.map(({ code: id, name, result }) => ({ id, name, result })),
      })),
    },
  }

  // Tells the customer that the tests can't be run and ends with the reason once they have
  // answered. Whoever chose to leave during a silence knows already and gets no notice.
  async function giveUp(exitCode: GsxExitCode) {
    if (hasHadEnough) return { exitCode }
    const { description, values } = await action(wordFailure(toolkit, 'gsx_failure_description'))
    const notice = {
      title: 'gsx_failure_title',
      description,
      options: [{ id: 'continue', caption: 'gsx_failure_continue_caption', level: 'primary' }],
    }
    await showPromptConfig(notice, toolkit, { values })
    return { exitCode }
  }

  /** Says what to do with the phone until the work is done. */
  async function waitWith<Value>(name: GsxPromptName, work: Promise<Value>): Promise<Value | undefined> {
    const cosmeticQuestionsViewData = instructionPage(document, name, tx)
    const passage = { events: [], notifications: [] }
    const outcome = await runWithin(toolkit, blockViewFlow, { cosmeticQuestionsViewData, promise: work }, passage)
    return outcome && 'value' in outcome.data ? (outcome.data.value as Value) : undefined
  }

  /** The phone may have been away for its tests. */
  async function comeBack(): Promise<void> {
    // A phone that is connected gets a fixed pause, 8 seconds or 8000 milliseconds by default. One
    // that is away is waited for without a limit here.
    if (isConnected) await sleep(options.timeIntervalToHideInstructionsInSec * 1000, signal)
    else await on('deviceArrival')
  }
}

/** The question goes when the maker's service has news. */
function askWhetherToWait(toolkit: JourneyToolkit, nextNews: Promise<void>): Promise<string | undefined> {
  const question = {
    title: 'gsx_silence_title',
    description: 'gsx_silence_description',
    options: [
      { id: 'leave', caption: 'gsx_silence_leave_caption', level: 'alternative' },
      { id: 'wait', caption: 'gsx_silence_wait_caption', level: 'primary' },
    ],
  }
  // News answers the question with "wait", so the provider goes on as if the customer had chosen
  // it.
  return showPromptConfig(question, toolkit, { pending: nextNews.then(() => 'wait') })
}

/** Has the customer confirm which phone it is. Nothing comes when they go back instead. */
function askForImei(
  toolkit: JourneyToolkit<Parameters<typeof gsxRemoteDiagnosticsFlow>[0]['input']>,
  document: GsxDocument,
) {
  // The document says which checks to skip and the validation wants those to run, hence the
  // negations below.
  const { options } = document
  const { device, imei, logger } = toolkit.input
  const id = 'gsx/imei'
  const given = {
    ...{ id, device, logger, imei },
    // Where nobody has told it, the phone may know.
    queryDeviceValue: !imei,
    // The validation runs as a flow of its own, so the document's words are added to the strings
    // it hands over.
    inputParser(strings: typeof toolkit.strings) {
      strings(mergeDynamicStrings(document))
      return {
        id,
        reportingName: id,
        imeiTests: { blacklist: !options.skipImeiBlacklistedTest, fmip: !options.skipImeiFmipTest, frp: false },
        inputType: InputType.Text,
        title: 'imei_validation_input_title',
        description: 'imei_validation_input_description',
        body: 'imei_validation_input_body',
        textFieldLabel: 'imei_validation_input_text_field_label',
        optionCaption: 'imei_validation_input_option_caption',
        failure: { description: 'imei_validation_input_failure_description' },
        validationFunction: ValidationType.IMEI,
        externalEvent() {},
      }
    },
  }
  return runWithin(toolkit, imeiValidationFlow, given, { ...journeyPassage, notifications: [] })
}

/** Whether whoever is signed in may use the maker's tests. */
export async function isGsxUser({ api }: VantrelInstance, log: DebugLog): Promise<boolean> {
  // The groups may come as a list or as text in brackets: "[Sales, GSX]" loses its brackets,
  // splits into "Sales" and " GSX", and matches after trimming. The name must match whole and in
  // capitals. Without user info or groups, one empty name is left, which doesn't match.
  try {
    const groups = Object(await api.auth.getUserInfo().promise())['custom:saml_group']
    const names = String(groups ?? '')
      .replace(/[[\]]/g, '')
      .split(',')
    if (names.some(name => name.trim() === 'GSX')) return true
    log('invalid user info')
  } catch (error) {
    // Someone whose groups can't be read counts as not entitled, and the flow ends as it does for
    // a wrong group.
    log('The user info could not be read: %O', error)
  }
  return false
}
