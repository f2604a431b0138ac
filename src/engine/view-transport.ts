import type { ViewerParameters } from '#contracts'

/** An open view as it travels: plain data, with the views placed inside it. */
export interface DeflatedNode {
  name: string
  uid: string
  input: Record<string, unknown>
  children: readonly DeflatedNode[]
}

export type ViewTree = readonly DeflatedNode[]

/**
 * Joins an engine to a display. Trees and viewer parameters go to the display; view events, results and requests
 * to synchronise come back. One object has both sides, and each side initialises its own.
 */
export interface ViewTransport {
  initializeAsEngine(): Promise<unknown>
  initializeAsDisplay(): Promise<unknown>

  onViewEvent(listener: (uid: string, eventName: string, eventData: unknown) => void): void
  onViewDone(listener: (uid: string, output: unknown) => void): void
  onSyncView(listener: () => void): void
  onViewTree(listener: (tree: ViewTree) => void): void
  onViewerParameters(listener: (parameters: ViewerParameters) => void): void

  sendViewTree(tree: ViewTree): void
  sendViewerParameters(parameters: ViewerParameters): void
  sendViewEvent(uid: string, eventName: string, eventData?: unknown): void
  sendViewDone(uid: string, output?: unknown): void
  sendViewSync(): void
}

/** Keeps the listeners, which are never removed, and initialises each side once however often it is asked. */
export abstract class TidewellTransport implements ViewTransport {
  protected readonly viewEventListeners: Parameters<ViewTransport['onViewEvent']>[0][] = []
  protected readonly viewDoneListeners: Parameters<ViewTransport['onViewDone']>[0][] = []
  protected readonly viewStackUpdateListeners: Parameters<ViewTransport['onViewTree']>[0][] = []
  protected readonly viewerParametersListeners: Parameters<ViewTransport['onViewerParameters']>[0][] = []
  protected readonly viewSyncListeners: Parameters<ViewTransport['onSyncView']>[0][] = []
  private initializeAsEnginePromise: Promise<unknown> | undefined
  private initializeAsDisplayPromise: Promise<unknown> | undefined

  initializeAsEngine(): Promise<unknown> {
    this.initializeAsEnginePromise ??= this.internalInitializeAsEngine()
    return this.initializeAsEnginePromise
  }

  initializeAsDisplay(): Promise<unknown> {
    this.initializeAsDisplayPromise ??= this.internalInitializeAsDisplay()
    return this.initializeAsDisplayPromise
  }

  onViewEvent(listener: (typeof this.viewEventListeners)[number]): void {
    this.viewEventListeners.push(listener)
  }

  onViewDone(listener: (typeof this.viewDoneListeners)[number]): void {
    this.viewDoneListeners.push(listener)
  }

  onSyncView(listener: (typeof this.viewSyncListeners)[number]): void {
    this.viewSyncListeners.push(listener)
  }

  onViewTree(listener: (typeof this.viewStackUpdateListeners)[number]): void {
    this.viewStackUpdateListeners.push(listener)
  }

  onViewerParameters(listener: (typeof this.viewerParametersListeners)[number]): void {
    this.viewerParametersListeners.push(listener)
  }

  protected abstract internalInitializeAsEngine(): Promise<unknown>
  protected abstract internalInitializeAsDisplay(): Promise<unknown>
  abstract sendViewTree(tree: ViewTree): void
  abstract sendViewerParameters(parameters: ViewerParameters): void
  abstract sendViewEvent(uid: string, eventName: string, eventData?: unknown): void
  abstract sendViewDone(uid: string, output?: unknown): void
  abstract sendViewSync(): void
}
