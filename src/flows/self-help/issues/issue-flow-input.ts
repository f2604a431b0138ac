import type { Translate } from '#engine'
import type { FlowInput, JourneyToolkit } from '../../journey.ts'
import type { DeviceCareDocument } from '../device-care/device-care-document.ts'

/** What the landing page gives the choice of an issue. */
export interface IssueDrivenInput extends Pick<FlowInput, 'device' | 'logger' | 'channel'> {
  storeStrings: DeviceCareDocument['strings']
  configStrings: DeviceCareDocument['issueSelection']
  icons: DeviceCareDocument['icons']
  repairVariants: { actionsMap: Record<string, string>; issueSelectionRepairVariantId?: string | undefined }
  showSearchAsChip?: boolean | undefined
  excludeTitlesFromCapitalizing?: string[] | undefined
  tx?: Translate
}

export type IssueDrivenToolkit = JourneyToolkit<IssueDrivenInput>

export enum IssueFlowCode {
  Continue = 'continue',
  Cancel = 'cancel',
  End = 'end',
}

/** How a way out of the choice ended. */
export interface IssueFlowResult {
  code: IssueFlowCode
  /** The customer has seen what was found. */
  isSummary?: boolean | undefined
  /** They want to see the landing page. */
  isBackHome?: boolean
}
