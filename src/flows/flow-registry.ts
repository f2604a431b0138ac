import type { FlowProcedure } from '#engine'
import type { FlowResult, JourneyFlow, JourneyNotifications, ShellEvents } from './journey.ts'

/** Flows by the names that configuration gives them. Each is loaded when it is first asked for. */
export type FlowRegistry = Readonly<Record<string, () => Promise<JourneyFlow>>>

/** A flow that was found by its name. What it is given is up to the configuration that names it. */
export type NamedFlow = FlowProcedure<object, FlowResult | object, ShellEvents, JourneyNotifications>

/**
 * The flow of that name, from the first registry that holds it. In the place of one that this version of the app does not
 * have comes a flow that tells the customer so: whoever starts flows by name needs no other answer to that.
 */
export async function findFlow(name: string, ...registries: FlowRegistry[]): Promise<NamedFlow> {
  const registry = registries.find(each => Object.hasOwn(each, name))
  const load = registry?.[name] ?? (async () => (await import('./journey-notices.ts')).missingJourney(name))
  return (await load()) as NamedFlow
}
