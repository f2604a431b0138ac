import { apiRoot, type VantrelInstance } from '#device'
import { FlowExitCode, JourneyExitCode } from '#shared'
import { createEligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import { runManualEntry } from '../../eligibility/manual-entry/run-manual-entry.ts'
import type { FlowInput, JourneyFlow, JourneyToolkit } from '../../journey.ts'
import {
  createFlowLogger,
  createPreloaderHelper,
  createServiceCalls,
  findVariant,
  goOnWithoutPhone,
  loadDomainConfiguration,
  runPart,
  Slot,
  unlessBack,
} from '../../toolkit/index.ts'
import { formatEvaluationPrompt } from './connect-hdmi-device.ts'
import { deviceEvaluationDocument, type ResolutionRule } from './device-evaluation-document.ts'
import { createDeviceEvaluationReporter, evaluationContext, type GradeResult } from './device-evaluation-reporter.ts'
import { queryEvaluatedDevice } from './evaluated-device.ts'
import { matchesEntryRules, pickResolution } from './resolution-rules.ts'
import { testEachPort } from './test-each-port.ts'

const log = createFlowLogger(deviceEvaluationDocument.name)

export interface DeviceEvaluationInput {
  variantId?: string | undefined
  /** Where codes come from, for a device without services of its own. */
  vantrel?: VantrelInstance | undefined
}

export type EvaluationToolkit = JourneyToolkit<FlowInput & DeviceEvaluationInput>

/** A store judges a device that is handed back: how good it still is, and what becomes of it. */
export const deviceEvaluationFlow: JourneyFlow<DeviceEvaluationInput, object> = async toolkit => {
  const { action, ask, input, onCanceled, signal, strings, tx, views } = toolkit
  const { device, channel, provider, variantId = '' } = input
  log.flowStart(variantId)
  const reporter = createDeviceEvaluationReporter(input.logger, signal)
  createPreloaderHelper(toolkit).show()
  reporter.journeyStart(evaluationContext, variantId)
  reporter.logChannel(channel)
  onCanceled(() => reporter.journeyEnd(JourneyExitCode.Canceled))
  const loaded = await unlessBack(
    toolkit,
    Promise.all([loadDomainConfiguration(deviceEvaluationDocument), queryEvaluatedDevice(device)]),
  )
  if (!loaded) return leave()
  const [document, { facts, toLog }] = loaded
  strings(document.strings)
  reporter.evaluatedDevice(toLog)
  const overrides = findVariant(document, variantId)?.journeyOverrides
  const rules = document.evaluationResolution[variantId]
  if (!overrides || !rules) return abort(`There is no evaluation "${variantId}"`)

  const form = document.salesInfoManualEntry[variantId]
  const entries = form ? await unlessBack(toolkit, runManualEntry(form, toolkit)) : []
  if (!entries) return leave()
  const isFailedByEntry = matchesEntryRules(overrides.manualEntryFailMap, entries)
  const check = async (checkId: string, more: object = {}) => {
    const input = { variantId: checkId, skipSummary: true, ...more }
    const result = await runPart(toolkit, 'eligibility', input)
    const isLeft = !result || result.exitCode === FlowExitCode.Close || result.exitCode === FlowExitCode.Restart
    return isLeft ? undefined : (result.data?.results ?? [])
  }

  const { ignoreFailedSteps, failedStepToVariantMap } = overrides.initialEligibilityFailedDecision
  const initial = isFailedByEntry ? [] : await check(overrides.initialEligibilityVariant)
  if (!initial) return leave()
  const failedSteps = initial.filter(({ passed }) => !passed).map(({ id }) => id)
  const nextCheck = failedSteps.map(id => failedStepToVariantMap[id]).find(Boolean)
  const isTested = !isFailedByEntry && failedSteps.every(id => ignoreFailedSteps.includes(id))
  const tested = isTested
    ? await testEachPort(toolkit, { document, facts, overrides, reporter })
    : { allTestsPass: false, conclusions: [] }
  if (!tested) return leave()

  const decision = input.decision ?? (await action(createEligibilityDecision(device, provider)))
  decision.addDiagnosticsResults(tested.conclusions)
  const hasFailedTests = isTested && !tested.allTestsPass
  const secondCheck =
    (hasFailedTests && overrides.troubleshootFailedDecision) || nextCheck || overrides.secondaryEligibilityVariant
  const isOver = isFailedByEntry || overrides.skipSecondaryEligibility
  const secondary = isOver ? [] : await check(secondCheck, { decision })
  if (!secondary) return leave()

  const rule = pickResolution(rules, { initial, secondary, entries, allTestsPass: tested.allTestsPass })
  if (!rule) return abort('missing evaluation resolution. aborting')
  const grade: GradeResult = {
    internalGrade: rule.grade,
    externalGrade: rule.externalGrade,
    externalGradeEligibility: rule.finalEligibilityStatus,
    externalGradeResolution: rule.resolution,
  }
  log.log('gradeResult: %O', grade)
  reporter.gradeResult(grade)
  const { api } = device.api.qorFramework.vantrel ?? input.vantrel ?? apiRoot
  const refCode = await createCode(rule)

  const summary = document.prompts[overrides.summaryPromptId]
  if (summary) {
    reporter.journeySummary('start')
    await mirrorScreen()
    const page = formatEvaluationPrompt(summary, tx, { evaluation: rule, refCode })
    goOnWithoutPhone(toolkit)
    await unlessBack(toolkit, ask(Slot.Page, views.PromptFullScreen, page))
  }
  reporter.journeySummary('done', undefined, grade)
  reporter.journeyEnd(JourneyExitCode.Done)
  log.flowEnd()
  return {}

  /** The code by which the store finds the device again. The clerk may ask for it until it comes: all else is done. */
  async function createCode({ skipReferenceCode }: ResolutionRule): Promise<string> {
    if (skipReferenceCode) {
      log.log('skipping reference code due to evaluation resolution flag')
      return String(tx('reference_code_unavailable'))
    }
    const ready = entries?.find(({ entryId }) => entryId === overrides?.overrideRefCodByManualEntryId)?.entryValue
    const request = { input: { poolName: document.referenceCodePoolName ?? '' } }
    try {
      const call = createServiceCalls(toolkit)
      return await call(async () => {
        const answer = await api.referenceCodes.createReferenceCode(request, reporter.logger, ready)
        if (!answer.referenceCode) throw new Error(`There is no reference code: ${answer.status}`)
        return answer.referenceCode
      })
    } catch (error) {
      log.logError(error)
      return abort('failed creating reference code. aborting')
    }
  }

  /** Lets the customer read along on the device that they brought. */
  async function mirrorScreen(): Promise<void> {
    const { showSummaryOnHDMIScreen, resolution, timeout } = overrides?.showOnHDMIScreen ?? {}
    if (!showSummaryOnHDMIScreen) return
    if (!resolution) return log.logError('HDMI resolution not provided from configuration')
    await action(api.display.displayOnHDMIDevice({ resolution, timeout }).promise().catch(log.logError))
  }

  function leave(): object {
    reporter.journeyEnd(JourneyExitCode.Quit)
    return {}
  }

  /** The home screen tells the clerk. */
  function abort(reason: string): never {
    reporter.journeyEnd(JourneyExitCode.Error)
    throw new Error(reason)
  }
}
