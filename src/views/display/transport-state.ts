import type { ViewerParameters } from '#contracts'
import type { ViewTransport, ViewTree } from '#engine'
import { deferred } from '#shared'
import { withOwnWords } from '../widgets/text/own-words.ts'

export interface Store<T> {
  get(): T
  subscribe(listener: () => void): () => void
}

/** What a display last received over its transport. */
interface TransportState {
  tree: Store<ViewTree>
  parameters: Store<ViewerParameters | undefined>
  page: PageGate
}

/** Open while there is a page to see, and not one that is still to come. */
interface PageGate {
  isOpen: boolean
  opened: ReturnType<typeof deferred<void>>
}

const states = new WeakMap<ViewTransport, TransportState>()

/** Transports never drop a listener, so each gets one for good, however often its display mounts. */
export function transportState(transport: ViewTransport): TransportState {
  const known = states.get(transport)
  if (known) return known
  const state = {
    tree: storeOf<ViewTree>([], set => transport.onViewTree(set)),
    parameters: storeOf<ViewerParameters | undefined>(undefined, set => transport.onViewerParameters(set)),
    page: { isOpen: false, opened: deferred<void>() },
  }
  states.set(transport, state)
  return state
}

/** What the app's pieces themselves say, in the language that the display was told last. */
export function ownWords(transport: ViewTransport) {
  return withOwnWords(transportState(transport).parameters.get()?.words)
}

/** Notes whether the page on top is there, with its code. */
export function notePage(page: PageGate, isThere: boolean): void {
  if (isThere) page.opened.resolve()
  else if (page.isOpen) page.opened = deferred()
  page.isOpen = isThere
}

/** Waits until the display has drawn a page, while one is still to come. Answers whether it had to. */
export async function pageDrawn(transport: ViewTransport): Promise<boolean> {
  const { page } = transportState(transport)
  if (page.isOpen) return false
  await page.opened.promise
  for (const _ of ['drawn', 'seen']) await new Promise(resolve => requestAnimationFrame(resolve))
  return true
}

function storeOf<T>(initial: T, connect: (set: (value: T) => void) => void): Store<T> {
  let current = initial
  const listeners = new Set<() => void>()
  connect(value => {
    current = value
    for (const listener of listeners) listener()
  })
  return {
    get: () => current,
    subscribe: listener => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}
