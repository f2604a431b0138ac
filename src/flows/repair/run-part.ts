import type { Device } from '#device'
import { isRecord } from '#shared'
import { findHookFlow } from '../flow-registry.ts'
import type { FlowInput, JourneyToolkit } from '../journey.ts'
import { journeyPassage, runWithin } from '../run-within.ts'
import { createPreloaderHelper } from '../toolkit/index.ts'

/** Runs another journey as a part of this one, on the same phone. It answers nothing when the customer went back out of it. */
export async function runPart<Result extends object>(
  toolkit: JourneyToolkit<FlowInput>,
  flowName: string,
  input: object,
  device: Device | undefined = toolkit.input.device,
): Promise<Partial<Result> | undefined> {
  const { channel, logger } = toolkit.input
  // It stands behind the part's pages, so that the home screen does not show between them.
  createPreloaderHelper(toolkit).show()
  const procedure = await toolkit.action(findHookFlow(flowName))
  const result = await runWithin(toolkit, procedure, { device, channel, logger, ...input }, journeyPassage)
  return isRecord(result) ? (result as Partial<Result>) : undefined
}
