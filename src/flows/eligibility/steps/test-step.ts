import {
  EligibilityStepType,
  FlowExitCode,
  isRecord,
  EligibilityStringKey as Key,
  PassFailText,
  SuggestionKind,
  TestResultCode,
  testResultText,
} from '#shared'
import { createTestInvoker } from '../../diagnostics/tests/test-invoker.ts'
import { askForPermissions, createPreloaderHelper, translateOrEmpty } from '../../toolkit/index.ts'
import { blockViewFlow } from '../blockers/block-view-flow.ts'
import { eligibilityDocument } from '../eligibility-document.ts'
import { buildQuestionViewInput } from '../questions/question-input.ts'
import type { EligibilityStepResult } from '../step-result.ts'
import { checkInternetConnection } from './internet-connection.ts'
import { createEligibilityStepEvents } from './step-events.ts'
import type { StepFlow, StepToolkit } from './step-flow.ts'

/** A test that is over, whoever ran it. */
interface TestRun {
  id: string
  name: string
  metaData?: unknown
  result: TestResultCode
}

/** Runs one test of the phone, and explains it first where the step says so. */
export const testStepFlow: StepFlow = async toolkit => {
  const { event, externalEvent, input, strings } = toolkit
  const { step, store, eligibilityLogger, errorStore = {} } = input
  const { id, type, affiliation, failure, options = [] } = step
  strings(store.strings)
  const events = createEligibilityStepEvents(externalEvent)
  eligibilityLogger.testStart('eligibility', id)

  if (step.showPrompt) {
    await explainTest(toolkit)
    eligibilityLogger.testAction('promptContinue')
    events.eligibilityTestAction('promptContinue')
    if (step.requireInternetConnection && !(await checkInternetConnection(toolkit, errorStore))) {
      return withoutTest(TestResultCode.Fail, { passed: false, skipped: false, exitCode: FlowExitCode.Close })
    }
  }
  if (!(await hasPermissions(toolkit))) {
    const { onNoPermissionGranted = 'skip' } = step
    if (onNoPermissionGranted === 'skip') return withoutTest(TestResultCode.Skipped, { skipped: true })
    if (onNoPermissionGranted === 'fail') return withoutTest(TestResultCode.Fail, { passed: false, skipped: false })
  }

  event('toggleBackFunctionality', false)
  // Other tests stand in front of the app and answer Back by themselves.
  if (type === EligibilityStepType.RetailDockyraTest) toolkit.on('back', () => toolkit.back())
  const run = await whileRunning(toolkit, runTest(toolkit))
  event('toggleBackFunctionality', true)
  const { result, metaData } = run
  if (result === TestResultCode.Skipped) events.eligibilityTestAction('skip')
  eligibilityLogger.testEnd(id, { value: metaData }, result, failure?.faultCode)
  events.eligibilityTestDone(id, { value: metaData }, result)
  const passed = result === TestResultCode.Pass
  if (passed) event('incrementProgressBar', { type: 'stepContinue' })
  const option = options.find(each => each.result === testResultText[result]) ?? failOption()
  return {
    id,
    type,
    affiliation,
    passed,
    timeout: result === TestResultCode.Timeout,
    exitCode: result === TestResultCode.Aborted && step.restartOnAbort ? FlowExitCode.Restart : undefined,
    data: { ...run, resultId: option?.id },
  }

  function failOption() {
    return options.find(each => each.result === PassFailText.Fail)
  }

  /** The step ends before its test could run. */
  function withoutTest(result: TestResultCode, outcome: Partial<EligibilityStepResult>): EligibilityStepResult {
    eligibilityLogger.testEnd(id, { value: {} }, result, failure?.faultCode)
    return { id, type, affiliation, ...outcome, data: { resultId: failOption()?.id, name: id, metaData: {}, result } }
  }
}

async function explainTest({ action, event, externalEvent, input, tx, view, views }: StepToolkit): Promise<void> {
  const { id, title = '', body, continueButtonCaption, explanation, prompt, fullscreenExplanation } = input.step
  const { eligibilityTestAction } = createEligibilityStepEvents(externalEvent)
  const text = prompt?.body ?? (typeof body === 'string' ? body : '')
  const page = view(0, views.Prompt, {
    title: tx(prompt?.title ?? title),
    description: tx(text),
    icon: prompt?.icon,
    options: [
      {
        id,
        caption: tx(continueButtonCaption ?? Key.TestPromptContinueButton),
        level: prompt?.isSecondary ? 'secondary' : 'primary',
      },
    ],
    explanationButton: tx(explanation?.caption ?? ''),
    explanationPrompt: explanation && {
      title: tx(explanation.title ?? prompt?.title ?? title),
      description: tx(explanation.body ?? ''),
      options: [
        { id: 'ok', level: 'primary', caption: tx(explanation.okButtonCaption ?? Key.QuestionExplanationDoneButton) },
      ],
      icon: explanation.icon || fullscreenExplanation ? { icon: 'arrow-back' } : undefined,
    },
  })
  page.on('explanation', status => {
    const isOpen = status === 'open'
    eligibilityTestAction(isOpen ? 'explanationOpen' : 'explanationClose')
    if (fullscreenExplanation) event('toggleAppBar', { show: !isOpen })
  })
  await action(page)
  page.remove()
}

async function hasPermissions(toolkit: StepToolkit): Promise<boolean> {
  const { device, eligibilityLogger, step } = toolkit.input
  if (step.requiredPermissions.length === 0) return true
  return askForPermissions(toolkit, {
    device,
    logger: eligibilityLogger.logger,
    permissionsListForRequest: step.requiredPermissions,
    flowId: eligibilityDocument.name,
    skipEnsureFrameworkReady: step.skipEnsureFrameworkReady,
  })
}

/** The test by the step's type: of the library, of the phone's own, or through a camera. */
async function runTest(toolkit: StepToolkit): Promise<TestRun> {
  const { device, eligibilityLogger, step } = toolkit.input
  const { name = '', params = {} } = step.testInfo?.data ?? {}
  const events = createEligibilityStepEvents(toolkit.externalEvent)
  const invoker = createTestInvoker(device, toolkit)
  const { Pass, Fail } = TestResultCode
  switch (step.type) {
    case EligibilityStepType.DiagnosticsLegacyTest: {
      const { value } = await invoker.runLegacyTest(name, params)
      const passed = isRecord(value) && value.result === PassFailText.Pass
      return { id: name, name, metaData: value, result: passed ? Pass : Fail }
    }
    case EligibilityStepType.RetailDockyraTest: {
      const { passed, data } = await invoker.runZydTest(name, params)
      return { id: name, name, metaData: data, result: passed ? Pass : Fail }
    }
    default: {
      const sharedTestProps = { loggingContext: eligibilityLogger.getAllContext() }
      const onTestEvent = (kind: string, data: unknown) => {
        if (kind === SuggestionKind.Retry) events.eligibilityTestAction('retry')
        if (kind === SuggestionKind.Action) events.diagnosticsAction(data)
        if (kind === SuggestionKind.Prompt) events.diagnosticsPromptStatus(data)
      }
      const { id, metaData, result } = await invoker.runDTLTest(name, params, onTestEvent, { sharedTestProps })
      return { id: String(id), name, metaData, result }
    }
  }
}

/** Says what goes on, as the step's own question where it has one. */
async function whileRunning(toolkit: StepToolkit, running: Promise<TestRun>): Promise<TestRun> {
  const { action, flow, input, tx } = toolkit
  const { blockView } = input.step
  if (blockView && !blockView.checkOnly) {
    const question = buildQuestionViewInput(input.store, tx, input.step, undefined, false)
    const cosmeticQuestionsViewData = { ...question, continueWhenOptionSelected: true }
    await action(flow(blockViewFlow, { cosmeticQuestionsViewData, promise: running }))
    return running
  }
  const preloader = createPreloaderHelper(toolkit)
  preloader.show({ information: translateOrEmpty(Key.RunningTestsCaption, tx) })
  const run = await action(running)
  preloader.remove()
  return run
}
