import type { ComponentType } from 'react'
import type { TimelineBlockProps } from '../model/block-props.ts'
import { RepairReturn } from '../repair/repair-return.tsx'
import {
  DiagnosticsSessionBlock,
  EligibilitySessionBlock,
  FlashSessionBlock,
  HealthcheckSessionBlock,
  TroubleshootSessionBlock,
  WipeSessionBlock,
} from './session-blocks.tsx'
import { Tradein } from './tradein.tsx'
import { WirelessTransfer } from './wireless-transfer.tsx'

export enum SessionTypename {
  RepairReturn = 'SessionRepairReturn',
  Healthcheck = 'SessionHealthcheck',
  Diagnostics = 'SessionDiagnostics',
  Eligibility = 'SessionEligibility',
  EvaluateDevice = 'SessionEvaluateDevice',
  Tradein = 'SessionTradein',
  Transfer = 'SessionTransfer',
  Troubleshoot = 'SessionTroubleshoot',
  Wipe = 'SessionWipe',
  Flash = 'SessionFlash',
}

/** What draws a session of each kind. Others have nothing to show but their name. */
export const sessionBlocksByTypename: Partial<Record<string, ComponentType<TimelineBlockProps>>> = {
  [SessionTypename.Healthcheck]: HealthcheckSessionBlock,
  [SessionTypename.Diagnostics]: DiagnosticsSessionBlock,
  [SessionTypename.Eligibility]: EligibilitySessionBlock,
  [SessionTypename.RepairReturn]: RepairReturn,
  [SessionTypename.Tradein]: Tradein,
  [SessionTypename.Transfer]: WirelessTransfer,
  [SessionTypename.Troubleshoot]: TroubleshootSessionBlock,
  [SessionTypename.Wipe]: WipeSessionBlock,
  [SessionTypename.Flash]: FlashSessionBlock,
}
