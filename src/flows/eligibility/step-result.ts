import type { DeviceCheckKind, EligibilityStepType, FlowExitCode } from '#shared'
import type { QuotedOffer } from '../trade-in/quotes/quote-service.ts'

/** What a step of an eligibility check found out. */
export interface EligibilityStepResult {
  id: string
  type: EligibilityStepType
  affiliation?: unknown
  skipped?: boolean | undefined
  passed?: boolean | undefined
  timeout?: boolean | undefined
  data?: StepData | undefined
  /** Ends the whole check at once. */
  exitCode?: FlowExitCode | undefined
  /** What its single checks found, each as a result of its own. */
  preciseResult?: EligibilityStepResult[] | undefined
  partnerRef?: string | undefined
}

/** The customer's answers or entries, or the outcome of a test or a check. Each kind of step fills its own members. */
export interface StepData {
  answers?: StepAnswer[]
  allEntries?: StepEntry[]
  /** The option of the step that the outcome of its test stands for. */
  resultId?: string
  /** The result of a test by its code, or what was entered or decided. */
  result?: unknown
  metaData?: unknown
  imei?: string
  /** What the checks of the IMEI found: true where something stands against the device. Some tell more than that. */
  results?: { [Kind in DeviceCheckKind]?: unknown }
  /** What the customer has read that is paid for the phone, and agreed to. */
  acceptedPrices?: QuotedOffer['pricesByRedemptionType']
  /** Whatever else the kind of step has to tell. */
  [detail: string]: unknown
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
