import type { DeviceCheckKind, EligibilityStepType, FlowExitCode, TestResultCode } from '#shared'

/** What a step of an eligibility check found out. */
export interface EligibilityStepResult {
  id: string
  type: EligibilityStepType
  affiliation?: unknown
  skipped?: boolean
  passed?: boolean
  timeout?: boolean
  data?: StepData | undefined
  /** Ends the whole check at once. */
  exitCode?: FlowExitCode | undefined
  preciseResult?: EligibilityStepResult[]
  partnerRef?: string
}

/** The customer's answers or entries, or the outcome of a test or a check. Each kind of step fills its own members. */
export interface StepData {
  answers?: StepAnswer[]
  allEntries?: StepEntry[]
  /** The option of the step that the outcome of its test stands for. */
  resultId?: string
  result?: TestResultCode
  metaData?: unknown
  imei?: string
  /** What the checks of the IMEI found: true where something stands against the device. */
  results?: { [Kind in DeviceCheckKind]?: boolean }
}

export interface StepAnswer {
  questionId?: string
  answerId?: string
  optionId?: string
  dataInput?: unknown
  result?: string
}

export interface StepEntry {
  entryId: string
  entryValue?: unknown
}
