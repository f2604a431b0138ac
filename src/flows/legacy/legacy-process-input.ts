import type { ContextLogger, Device } from '#device'
import type { BlockerResult, SessionType } from '#shared'
import type { LegacyTransactionReport } from './transactions/legacy-transaction-report.ts'

/** Which process of the maker's earlier system runs, and what becomes of its report. */
export interface LegacyProcessHandlerData {
  type: 'legacy' | 'remoteLegacy' | (string & {})
  /** The process runs unseen. */
  hidden?: boolean
  processUrl: string
  /** `processName` names the type of the session that the process is. */
  processVars?: { processName?: string; [name: string]: unknown }
  checkCaps?: string
  skipDeviceRecognition?: boolean
  sendLegacyLog?: boolean
  legacyKitId?: string
  containerNpp?: string
  /** The process has a page of its own, at its very address. */
  useRawUrl?: boolean
  /** What becomes of the report: a session of the device's history, a mail, actions of the history's, a message to the store. */
  logSession?: boolean
  shareReport?: boolean
  actionIds?: string[]
  sendFlowUpdate?: boolean
  /** Whose names for the phone the session has besides. */
  providerName?: string
}

export interface LegacyProcessInput {
  handlerData?: LegacyProcessHandlerData | undefined
  currentLanguage?: { id?: string } | undefined
  /** Without it nothing is told of what the process did. */
  vantrelLogger?: ContextLogger | undefined
  tabId?: string | undefined
  channel?: string | undefined
  journey?: { id?: string } | undefined
  deviceData?: { device: Device | undefined } | undefined
}

export interface LegacyProcessResult {
  exitCode: BlockerResult
  data?: { report?: LegacyTransactionReport | null }
  context?: { id: string | undefined; type: SessionType }
}
