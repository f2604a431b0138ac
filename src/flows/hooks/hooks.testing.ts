import { onTestFinished } from 'vitest'
import { addAllFamilies, hookFlowRegistry } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

// Later they would take the places of those that tests put there.
await addAllFamilies()

/** Has hooks, cards and journeys find this flow under the name until the test ends. */
export function registerFlow(flowName: string, flow: JourneyFlow): void {
  const registered = hookFlowRegistry[flowName]
  Object.assign(hookFlowRegistry, { [flowName]: async () => flow })
  onTestFinished(() => {
    if (registered) Object.assign(hookFlowRegistry, { [flowName]: registered })
    else Reflect.deleteProperty(hookFlowRegistry, flowName)
  })
}
