import { array, type InferOutput, number, object, optional, record, string, unknown } from 'valibot'

/** What configuration gives a flow that it names. */
export const flowInput = optional(record(string(), unknown()))

/** A flow that runs before or after a journey; the lowest order comes first. */
const hook = object({ flowName: string(), flowInput, order: optional(number()) })

/** The hooks of one journey. */
export const journeyHooks = object({ before: optional(array(hook)), after: optional(array(hook)) })
export type JourneyHooks = InferOutput<typeof journeyHooks>

/** Hooks that run at moments of their owner's choice, by the name of the moment. */
export const hookLists = array(object({ name: string(), action: array(object({ flowName: string(), flowInput })) }))
export type HookLists = InferOutput<typeof hookLists>
