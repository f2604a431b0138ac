import { apiRoot } from '#device'
import { BlockerResult, readDocument, SessionType, whenAborted } from '#shared'
import type { JourneyFlow } from '../journey.ts'
import { agrees, RetailPromptKey } from '../stores/retail-document.ts'
import { sharedRetailReporter } from '../stores/retail-reporter.ts'
import { createFlowLogger, onPress, readOr, showPrompt } from '../toolkit/index.ts'
import { legacyDocument } from './legacy-document.ts'
import type { LegacyProcessInput, LegacyProcessResult } from './legacy-process-input.ts'
import { createLegacyProcessReporter } from './legacy-process-reporter.ts'
import { buildLegacyProcessUrl, isLegacyPage } from './legacy-process-url.ts'
import { sendLegacySessionReport } from './legacy-session-report.ts'
import { LegacyDiagnosticsRecord } from './transactions/legacy-diagnostics-record.ts'
import { LegacyTradeInRecord } from './transactions/legacy-trade-in-record.ts'
import type { LegacyTimelineLog, LegacyTransactionRecord } from './transactions/legacy-transaction-record.ts'
import type { LegacyTransactionReport } from './transactions/legacy-transaction-report.ts'
import { LegacyTransferRecord } from './transactions/legacy-transfer-record.ts'
import { LegacyWipeRecord } from './transactions/legacy-wipe-record.ts'

const log = createFlowLogger('legacy-flow')

interface RecordClass {
  fromLog(result: { report?: LegacyTransactionReport | null }): LegacyTransactionRecord | undefined
}

const recordClasses: Partial<Record<string, [SessionType, RecordClass]>> = {
  Wipe: [SessionType.Wipe, LegacyWipeRecord],
  Transfer: [SessionType.Transfer, LegacyTransferRecord],
  Diagnostics: [SessionType.Diagnostics, LegacyDiagnosticsRecord],
  Tradein: [SessionType.Tradein, LegacyTradeInRecord],
}

/** Runs a process of the maker's earlier system, and makes of its report what journeys of today make of theirs. */
export const legacyProcess: JourneyFlow<LegacyProcessInput, LegacyProcessResult> = async toolkit => {
  const { input, action, event, on, strings, tx, view, views } = toolkit
  const { handlerData, vantrelLogger, tabId = '', channel, journey, currentLanguage } = input
  log.flowStart()
  const store = await action(readOr(undefined, () => apiRoot.api.configuration.getStore(legacyDocument.name).promise()))
  if (!store) return { exitCode: BlockerResult.Failed }
  const document = readDocument(legacyDocument, store)
  strings(document.strings)
  event('pauseDeviceNotifications', {})
  const { frameworkId } = Object(await action(apiRoot.api.host.getFrameworkInfo().promise()))
  const isKnown = handlerData && ['legacy', 'remoteLegacy'].includes(handlerData.type)
  if (!frameworkId || !isKnown) return { exitCode: BlockerResult.Failed }

  const { applicationSessionGuid } = sharedRetailReporter
  const language = currentLanguage?.id
  const address = buildLegacyProcessUrl(handlerData, document, tabId, applicationSessionGuid, frameworkId, language)
  if (!isLegacyPage(address)) {
    log.error('This is no address of a process: %s', address)
    return { exitCode: BlockerResult.Failed }
  }
  const host = view(0, views.LegacyProcessHost, {
    strings: {
      back_button_caption: tx('legacy_process_back_button_caption'),
      done_loading_message: tx('legacy_process_done_loading_message'),
      loading_message: tx('legacy_process_loading_message'),
      token_error_message: tx('legacy_process_token_error_message'),
      remote_host_timeout: tx('legacy_process_remote_host_timeout_message'),
    },
    processUrl: address,
    hidden: Boolean(handlerData.hidden),
    showBackButton: false,
    closeIcon: document.icons.closeLegacyIcon,
  })
  const leave = () => host.done({ report: {} })
  host.on('back', leave)
  // It may have worked for long, and the arrow is easily pressed.
  const askToLeave = onPress(toolkit, async () => {
    const isOver = new Promise<void>(resolve => whenAborted(host.signal, resolve))
    const pending = Promise.race([isOver, on('back')]).then(() => 'stay')
    const answer = await showPrompt(document, RetailPromptKey.CloseFlow, toolkit, { pending })
    if (answer === undefined || agrees(RetailPromptKey.CloseFlow, answer)) leave()
  })
  on('back', () => askToLeave(undefined), host.signal)
  const data = { ...(await host) } as { report?: LegacyTransactionReport | null }
  host.remove()

  const { shareReport, actionIds, sendFlowUpdate, logSession, providerName } = handlerData
  const reporter = vantrelLogger && createLegacyProcessReporter(vantrelLogger)
  if (data.report) reporter?.logLegacyGenericSummary(handlerData.processUrl, data.report, journey?.id)
  const plain = { data, exitCode: BlockerResult.Success }
  if (!reporter || !(shareReport || actionIds || sendFlowUpdate || logSession)) return plain
  const [type, RecordOfType] = recordClasses[handlerData.processVars?.processName ?? ''] ?? []
  const session = unlessWrong(() => RecordOfType?.fromLog(data))
  if (!type || !session) return plain

  const timelineLog = logSession
    ? await action(reporter.logLegacyResult(type, session, channel, providerName).catch(noLog))
    : undefined
  await action(Promise.all([shareSession(), updateFlow()]))
  return { ...plain, context: { id: session.sessionId, type } }

  async function shareSession(): Promise<void> {
    if (!(shareReport || actionIds) || !timelineLog || !type || !session) return
    const { userName, email, storeName = '' } = session
    const emailDetails = { customerName: userName ?? '', emailAddress: email ?? '', storeName, repId: 'unknown' }
    const logger = vantrelLogger ?? input.logger
    await sendLegacySessionReport(toolkit, logger, type, timelineLog, emailDetails, actionIds, shareReport)
  }

  async function updateFlow(): Promise<void> {
    if (!sendFlowUpdate || !type) return
    const details = { flowDetails: { journeyId: type }, deviceDetails: { msisdn: session?.msisdn } }
    await apiRoot.api.flowIntegration.sendFlowUpdate({ input: details })
  }
}

function noLog(error: unknown): LegacyTimelineLog | undefined {
  log.logError(error)
  return undefined
}

/** Processes may end without all that a session of the history needs. */
function unlessWrong<Value>(read: () => Value): Value | undefined {
  try {
    return read()
  } catch (error) {
    log.logError(error)
    return undefined
  }
}
