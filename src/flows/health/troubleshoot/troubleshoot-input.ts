import type { BlockerResult, SessionType } from '#shared'
import type { DiagnosticsFlowInput, DiagnosticsFlowResult } from '../../diagnostics/diagnostics-input.ts'
import type { HealthcheckFlowResult } from '../check/healthcheck-flow.ts'

export interface TroubleshootFlowInput {
  variantId?: string
  imei?: string
  noFramework?: DiagnosticsFlowInput['noFramework']
  /** No other journey follows. */
  lastFlow?: boolean
  /** By which an outside system, that started the journey, tells whom it is for. */
  integrationContextId?: string
  /** The port of the display that is looked into. */
  hdmiPort?: number
  removeDiagnosticsTests?: string[]
  /** Whoever runs the journey tells of its end itself. */
  skipJourneyEndLogging?: boolean
  /** The tests of an issue that the customer chose, and what helps against it. */
  diagnosticsOverride?: {
    tests?: string[]
    issue?: { tests?: string[]; suggestions?: string[] }
  }
  selectedChip?: string
}

export interface TroubleshootResult {
  exitCode: BlockerResult
  /** What came of each part that was run to its end. */
  data: { healthcheck?: HealthcheckFlowResult; gsx?: unknown; diagnostics?: DiagnosticsFlowResult }
  /** By which the history knows the journey. */
  context: { id: string; type: SessionType }
}
