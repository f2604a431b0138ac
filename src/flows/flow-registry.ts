import type { JourneyFlow } from './journey.ts'

/** Flows by the names that configuration gives them. Each is loaded when it is first asked for. */
export type FlowRegistry = Readonly<Record<string, () => Promise<JourneyFlow>>>

/**
 * The flow of that name, from the first registry that holds it. In the place of one that this version of the app does not
 * have comes a flow that tells the customer so: whoever starts flows by name needs no other answer to that.
 */
export async function findFlow(name: string, ...registries: FlowRegistry[]): Promise<JourneyFlow> {
  const registry = registries.find(each => Object.hasOwn(each, name))
  const load = registry?.[name] ?? (async () => (await import('./journey-notices.ts')).missingJourney(name))
  return load()
}
