import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import { unlessAborted, whenAborted } from '#shared'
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

interface Call<Answer> {
  promise(): Promise<Answer>
  callError(error: Error): unknown
}

/** Waits for the phone's answer. What it has not been told yet ends with the journey. */
export async function answerOf<Answer>(call: Call<Answer>, signal: AbortSignal): Promise<Answer> {
  const forget = whenAborted(signal, () => void call.callError(new Error('The journey is over')))
  try {
    return await unlessAborted(signal, call.promise())
  } finally {
    forget()
  }
}
