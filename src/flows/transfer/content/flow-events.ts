import type { apiRoot } from '#device'
import { whenAborted } from '#shared'

type Listener = ReturnType<typeof apiRoot.api.transfer.setSourceFlowEventListener>
type EventName =
  | 'gotProgress'
  | 'sourceAborted'
  | 'sourceFlowListening'
  | 'permissionsRequested'
  | 'targetAborted'
  | 'targetCancelled'
  | 'targetFriendlyName'

/**
 * What the other phone's flow says in one transfer, by name. Each word comes once; it may come before anybody waits for it.
 */
export function hearFlow<Name extends EventName>(listener: Listener, names: readonly Name[], signal: AbortSignal) {
  whenAborted(signal, () => void listener.callNotify({ name: 'stop' }))
  const heard = names.map(name => [name, new Promise<unknown>(resolve => void listener.on[name](resolve))])
  return Object.fromEntries(heard) as Record<Name, Promise<unknown>>
}

/** What the old phone's flow says to the new one. */
export type SourceWords = ReturnType<typeof hearFlow<'sourceFlowListening' | 'sourceAborted' | 'gotProgress'>>
