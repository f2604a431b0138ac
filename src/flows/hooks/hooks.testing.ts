import { onTestFinished } from 'vitest'
import { addAllFamilies, type FlowRegistry, hookFlowRegistry } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

// Later they would take the places of those that tests put there.
await addAllFamilies()

/** Has hooks, cards and journeys find this flow under the name until the test ends. */
export function registerFlow(flowName: string, flow: JourneyFlow): void {
  registerCode(hookFlowRegistry, { [flowName]: async () => flow })
}

/** Has a registry hold these until the test ends. */
export function registerCode(registry: FlowRegistry, code: Record<string, () => Promise<unknown>>): void {
  const registered = { ...registry }
  Object.assign(registry, code)
  onTestFinished(() => {
    for (const name of Object.keys(code)) Reflect.deleteProperty(registry, name)
    Object.assign(registry, registered)
  })
}
