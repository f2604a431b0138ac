import type { TranslateableString } from '#contracts'
import { apiRoot } from '#device'
import {
  ButtonId,
  FlashResult,
  FlowResultStatus,
  JourneyExitCode,
  JourneyStatus,
  JourneyStep,
  packageVersion,
  SessionStatus,
  SessionType,
  ViewStepName,
} from '#shared'
import type { DeviceStoreRecord } from '../../toolkit/index.ts'
import { isIos } from './device-check.ts'
import { type FlashJob, type FlashRun, log, type RoundEnd } from './flash-run.ts'
import { createFlashSummaryHelper } from './summary-input.ts'
import { FlashTextKey } from './text-keys.ts'

const { Canceled, Done, Error: Failure } = JourneyExitCode
const { Abort, Cancel, Fail, Success } = FlowResultStatus

/** What each result means to whoever follows the journey, and the words for it beside its last step. */
const meanings: Record<FlashResult, { reason: FlowResultStatus; exitCode: JourneyExitCode; description: string }> = {
  [FlashResult.Success]: { reason: Success, exitCode: Done, description: 'success' },
  [FlashResult.Aborted]: { reason: Abort, exitCode: Canceled, description: 'canceled' },
  [FlashResult.Failed]: { reason: Fail, exitCode: Failure, description: 'failed' },
  [FlashResult.Canceled]: { reason: Cancel, exitCode: Canceled, description: 'canceled' },
  [FlashResult.Unsupported]: { reason: Cancel, exitCode: Canceled, description: 'canceled' },
  [FlashResult.OEMLocked]: { reason: Cancel, exitCode: Canceled, description: 'canceled' },
}

interface Findings {
  /** What is to be said about a failure. */
  text?: TranslateableString | undefined
  /** What the phone tells with its new system. */
  after?: DeviceStoreRecord
}

/** Tells the clerk how it went, and whether they want to try once more. */
export async function showFlashSummary(
  run: FlashRun,
  job: FlashJob,
  { text, after }: Findings = {},
): Promise<RoundEnd> {
  const { document, reporter, result, toolkit } = run
  const { action, tx, view, views } = toolkit
  const { facts, catalogue } = job
  const { reason, exitCode, description } = meanings[result]
  reporter.logDeviceInfo(after ?? facts, { gid1: '' })
  run.status.lastJourneyStatus(JourneyStatus.Done, reason)

  const initial = run.initialVersion || String(tx(FlashTextKey.SummaryUnknownOSVersion))
  const phone = after ?? { ...facts, ...(result !== FlashResult.Success && { os_version: initial }) }
  const helper = createFlashSummaryHelper(document, tx, phone, catalogue.devicesStoreConfiguration)
  helper.addToTxDictionary({ initial_os_version: initial })
  const isTooFast = result === FlashResult.Failed && isIos(phone.os) && run.device.isConnectedViaUsb3
  const textToShow = text ?? (isTooFast ? tx(FlashTextKey.IosUSB3FailCaption) : undefined)
  const page = view(
    0,
    views.AccordionSummary,
    helper.getSummaryInput({
      result,
      textToShow,
      isRecoveryDevice: job.isBricked,
      recoveryRomModel: run.romModel,
    }),
  )
  run.stages.answer(() => page.done({ action: ButtonId.Continue }), page.signal)
  run.step(ViewStepName.AccordionSummary, description)
  reporter.journeySummary(JourneyStep.Start)
  void sendFlowUpdate(run, phone).catch(log.logError)

  const answer = await action(page)
  page.remove()
  reporter.journeySummary(JourneyStep.Done, answer?.action, result)
  if (answer?.action !== ButtonId.Retry) return exitCode
  run.result = FlashResult.Success
  return 'retry'
}

/** Tells whoever has ordered the work how it ended. */
async function sendFlowUpdate({ reporter, result, toolkit }: FlashRun, phone: DeviceStoreRecord): Promise<unknown> {
  const { sendFlowUpdate, journeyId, tabId, repId, logger } = toolkit.input
  if (!sendFlowUpdate) return undefined
  const context = (name: string) => logger.getContext(name) as string | undefined
  const { make, model, imei, os_version: osVersion, serialNumber: serial, capacity: capacityGB } = phone
  const input = {
    clientInfo: { version: packageVersion, storeId: context('StoreId') },
    flowDetails: {
      journeyId,
      sessionId: reporter.getContext() as string,
      sessionState: result === FlashResult.Success ? SessionStatus.Success : SessionStatus.Fail,
      sessionType: SessionType.Flash,
      multiRetailSession: tabId,
      externalReference: context('ExternalReference'),
      externalReference2: context('ExternalReference2'),
    },
    customerInfo: { repId },
    deviceDetails: { make, model, imei, osVersion, serial, capacityGB },
  }
  return apiRoot.api.flowIntegration.sendFlowUpdate({ input: withoutGaps(input) }, logger)
}

const withoutGaps = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))
