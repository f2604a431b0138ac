import { debugLog } from '#shared'

const log = debugLog('qor:VantrelEmitter')

/** What a member is for. Only members of role "done" end an operation. */
export type MemberRole = 'done' | 'start' | 'catch' | 'notify' | 'event' | 'observe'

/** Declares a member of an emitter. */
export interface MemberDescriptor {
  name: string
  role: MemberRole
  /** Handlers that register late hear every earlier call … */
  sticky?: boolean
  /** … or only the last one. */
  stickyLast?: boolean
  description?: string
  /** A sample of what the member carries; documentation only. */
  emittedType?: unknown
}

/** Gets a call on its way and passes it on with `next`, as it is or changed; without that it goes no further. */
export type Middleware<Data = never> = (next: (data?: unknown) => void, data: Data) => void

export type Handler = (...data: unknown[]) => void
export type AnyMiddleware = (next: Handler, ...data: unknown[]) => void

/** What can be done with a member. Each operation answers the emitter. */
interface MemberOperations {
  /** Calls the member. */
  resolver: (...data: unknown[]) => unknown
  /** Removes the handler, or every handler. */
  remover: (handler?: Handler) => unknown
  /** Adds a middleware. */
  middleware: (middleware: AnyMiddleware) => unknown
}

/** One member as the lookup operations hand it out. */
export interface HandlerRecord extends MemberOperations {
  name: string
  role: MemberRole
  /** Adds a handler; the other operations hang off it, as in `emitter.done.middleware(…)`. */
  registerer: ((handler: Handler) => unknown) & MemberOperations
  /** Drops the member's handlers, middlewares and stored calls. */
  purge: () => void
}

/** What the tap member tells of every call of another member. */
export interface TapRecord {
  name: string
  role: string
  data: unknown[]
}

/** What a member needs of the emitter it belongs to. */
interface Owner {
  readonly destroyed: boolean
  assertUsable(): void
  member(name: string): Member | undefined
}

const none: readonly never[] = []

/**
 * One member of an emitter: its handlers and middlewares and, if sticky, the calls it has had. Every native call makes a
 * handful of these and most stay unused, so their lists are shared until something is added, which makes a new list.
 */
export class Member {
  readonly name: string
  private handlers: readonly Handler[] = none
  private middlewares: readonly AnyMiddleware[] = none
  private calls: unknown[][] | undefined
  private ownRecord: HandlerRecord | undefined

  constructor(
    private readonly emitter: Owner,
    private descriptor: MemberDescriptor,
    readonly isDefault: boolean,
  ) {
    this.name = descriptor.name
  }

  get role(): MemberRole {
    return this.descriptor.role
  }

  /** Becomes what the other one is. Its handlers stay. */
  describe({ descriptor }: Member): void {
    this.descriptor = descriptor
    this.ownRecord = undefined
  }

  get record(): HandlerRecord {
    this.ownRecord ??= this.createRecord()
    return this.ownRecord
  }

  private createRecord(): HandlerRecord {
    const { name, role, emitter } = this
    const operations: MemberOperations = {
      resolver: (...data) => {
        this.call(...data)
        return emitter
      },
      remover: handler => {
        this.remove(handler)
        return emitter
      },
      middleware: middleware => {
        this.use(middleware)
        return emitter
      },
    }
    const registerer = (handler: Handler) => {
      this.register(handler)
      return emitter
    }
    return { name, role, ...operations, registerer: Object.assign(registerer, operations), purge: () => this.purge() }
  }

  register(handler: Handler): void {
    this.emitter.assertUsable()
    this.handlers = [...this.handlers, handler]
    for (const data of [...(this.calls ?? none)]) this.guard(data, () => this.runMiddlewares(data, handler))
  }

  remove(handler?: Handler): void {
    this.emitter.assertUsable()
    this.handlers = handler ? this.handlers.filter(each => each !== handler) : none
  }

  use(middleware: AnyMiddleware): void {
    this.emitter.assertUsable()
    this.middlewares = [...this.middlewares, middleware]
  }

  call(...data: unknown[]): void {
    this.emitter.assertUsable()
    if (this.handlers.length === 0) this.reportUnhandled(data)
    if (this.descriptor.stickyLast) this.calls = [data]
    else if (this.descriptor.sticky && !this.calls?.push(data)) this.calls = [data]
    this.guard(data, () => this.runMiddlewares(data, (...delivered) => this.dispatch(delivered)))
  }

  purge(): void {
    this.handlers = none
    this.middlewares = none
    this.calls = undefined
  }

  private dispatch(data: unknown[]): void {
    this.emitter.assertUsable()
    for (const handler of this.handlers) this.guard(data, () => handler(...data))
    if (this.emitter.destroyed || this.name === 'always' || this.name === 'tap') return
    if (this.role === 'done') this.emitter.member('always')?.call(...data)
    this.emitter.member('tap')?.call({ name: this.name, role: this.role, data } satisfies TapRecord)
  }

  private runMiddlewares(data: unknown[], end: Handler, position = 0): void {
    const middleware = this.middlewares[position]
    if (middleware) middleware((...changed) => this.runMiddlewares(changed, end, position + 1), ...data)
    else end(...data)
  }

  /**
   * Keeps one listener's exception from the others and from the caller: it is reported and goes to the catch member, and one
   * of catch itself, or of a tap that watches catch, to the process-wide listeners.
   */
  private guard(data: unknown[], run: () => void): void {
    try {
      run()
    } catch (exception) {
      console.error(exception)
      const catchFailed = this.name === 'catch' || (this.name === 'tap' && (data[0] as TapRecord).name === 'catch')
      if (catchFailed || this.emitter.destroyed) reportUnhandledException(exception)
      else this.emitter.member('catch')?.call(exception)
    }
  }

  private reportUnhandled(data: unknown[]): void {
    if (this.name !== 'error' && this.role !== 'catch') return
    const { stack } = new Error()
    if (this.name === 'error') {
      setTimeout(() => {
        if (this.handlers.length === 0) log('Unhandled VantrelEmitter error occurred, with arguments', data, stack)
      })
    } else if (this.name === 'catch') {
      log('Unhandled VantrelEmitter exception occurred, with arguments', data, stack)
      reportUnhandledException(...data)
    } else {
      log(`Unhandled VantrelEmitter exception (name=${this.name}) occurred, with arguments`, data, stack)
    }
  }
}

let unhandledExceptionListeners: readonly Handler[] = none

function reportUnhandledException(...data: unknown[]): void {
  for (const listener of unhandledExceptionListeners) listener(...data)
}

/** Listens to the exceptions that no emitter's catch member took. */
export function onUnhandledException(listener: Handler): void {
  unhandledExceptionListeners = [...unhandledExceptionListeners, listener]
}

export function offUnhandledException(listener: Handler): void {
  unhandledExceptionListeners = unhandledExceptionListeners.filter(each => each !== listener)
}
