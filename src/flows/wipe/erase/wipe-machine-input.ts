import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import type { JourneyToolkit } from '../../journey.ts'
import type { GatheredDeviceDetails } from '../../toolkit/index.ts'
import type { WipeDocument, WipeVariant } from '../wipe-document.ts'
import type { WipeReporter } from './wipe-reporter.ts'
import type { WipeViewController } from './wipe-view-controller.ts'

/** The phone that is erased. Its handle may be another once it trusts the store's computer. */
export interface WipeDeviceManager {
  device(): Device
  trustedDevice(): Device
  deviceDetails(device: Device): GatheredDeviceDetails
}

/** What the ways to erase a phone work with. */
export interface WipeMachineInput {
  stateViewHandler: WipeViewController
  logger: WipeReporter
  toolkit: Pick<FlowToolkit, 'tx'>
  deviceManager: WipeDeviceManager
  store: WipeDocument
  variant: WipeVariant
}

export interface WipeOutcome {
  success: boolean
}

export type Wiper = (toolkit: JourneyToolkit<WipeMachineInput>) => Promise<WipeOutcome>
