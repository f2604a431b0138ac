import type { Device } from '#device'
import { isRecord } from '#shared'
import { findHookFlow } from './flow-registry.ts'
import type { FlowInput, FlowResult, JourneyToolkit } from './journey.ts'
import { journeyPassage, runWithin } from './run-within.ts'
import { createPreloaderHelper } from './toolkit/index.ts'

/** As `runWithin`, for a flow by the name that hooks know it by. */
export async function runNamed(
  toolkit: Parameters<typeof runWithin>[0],
  name: string,
  input: object,
  surroundings: Parameters<typeof runWithin<object, FlowResult | object>>[3] = journeyPassage,
): Promise<FlowResult | object | undefined> {
  const procedure = await toolkit.action(findHookFlow(name), surroundings.signal)
  return runWithin(toolkit, procedure, input, surroundings)
}

/** Runs another journey as a step of this one, on the same phone. It answers nothing when the customer went back out of it. */
export async function runPart<Result extends object>(
  toolkit: JourneyToolkit<FlowInput>,
  name: string,
  input: object,
  device: Device | undefined = toolkit.input.device,
): Promise<Partial<Result> | undefined> {
  const { channel, logger } = toolkit.input
  // It stands behind the part's pages, so that the home screen does not show between them.
  createPreloaderHelper(toolkit).show()
  const result = await runNamed(toolkit, name, { device, channel, logger, ...input })
  return isRecord(result) ? (result as Partial<Result>) : undefined
}
