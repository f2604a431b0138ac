import type { FlowProcedure } from '#engine'
import type { FlowResult, JourneyFlow, JourneyNotifications, ShellEvents } from './journey.ts'

/** Flows by the names that configuration gives them. Each is loaded when it is first asked for. */
export type FlowRegistry = Readonly<Record<string, () => Promise<JourneyFlow>>>

/** The journeys of one family. It lists them in its file `journeys.ts`. */
export interface JourneyFamily {
  /** What the home screen starts. */
  home?: FlowRegistry
  /** What the home screen starts for a remote connection, looked up after the others. */
  remoteConnection?: FlowRegistry
  /** What hooks, cards, suggestions and other journeys start. */
  hooks?: FlowRegistry
}

const families = Object.values(import.meta.glob<JourneyFamily>('./*/journeys.ts', { eager: true, import: 'journeys' }))
const registryOf = (use: keyof JourneyFamily): FlowRegistry => Object.assign({}, ...families.map(family => family[use]))

export const dockyraFlowRegistry = registryOf('home')
export const remoteConnectionFlowRegistry = registryOf('remoteConnection')
export const hookFlowRegistry = registryOf('hooks')

/** A flow that was found by its name. What it is given is up to the configuration that names it. */
export type NamedFlow = FlowProcedure<object, FlowResult | object, ShellEvents, JourneyNotifications>

/**
 * The flow of that name, from the first registry that holds it. In the place of one that this version of the app does not
 * have comes a flow that tells the customer so: whoever starts flows by name needs no other answer to that.
 */
async function findFlow(name: string, ...registries: FlowRegistry[]): Promise<NamedFlow> {
  const registry = registries.find(each => Object.hasOwn(each, name))
  const load = registry?.[name] ?? (async () => (await import('./journey-notices.ts')).missingJourney(name))
  return (await load()) as NamedFlow
}

export function findJourneyFlow(name: string): Promise<JourneyFlow> {
  return findFlow(name, dockyraFlowRegistry, remoteConnectionFlowRegistry)
}

export function hasJourneyFlow(name: string): boolean {
  return [dockyraFlowRegistry, remoteConnectionFlowRegistry].some(registry => Object.hasOwn(registry, name))
}

export function findHookFlow(name: string): Promise<NamedFlow> {
  return findFlow(name, hookFlowRegistry)
}
