import { debugLog, type Payload } from '#shared'

const log = debugLog('qor:VantrelEmitter')

/** What a member is for. Only members of role "done" end an operation. */
export const emitterRoles = {
  done: 'done',
  start: 'start',
  catchException: 'catch',
  notify: 'notify',
  event: 'event',
  observe: 'observe',
} as const

export type MemberRole = (typeof emitterRoles)[keyof typeof emitterRoles]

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

type Handler = (...data: unknown[]) => void

/** Gets a call on its way and passes it on with `next`, as it is or changed; without that it goes no further. */
export type Middleware<Data = never> = (next: (data?: unknown) => void, data: Data) => void

/** One member as the lookup operations hand it out. */
export interface HandlerRecord {
  name: string
  role: MemberRole
  registerer: (handler: Handler) => unknown
  resolver: Handler
  remover: (handler?: Handler) => unknown
  middleware: (middleware: Middleware) => unknown
  /** Drops the member's handlers, middlewares and stored calls. */
  purge: () => void
}

/** What the tap member tells of every call of another member. */
export interface TapRecord {
  name: string
  role: string
  data: unknown[]
}

interface DefaultMembers<Answer> {
  done: Answer
  error: unknown
  always: unknown
  catch: unknown
  event: unknown
  notify: unknown
  tap: TapRecord
}

/** Every member by name with what it carries; an added member takes the place of a default one of its name. */
type MembersOf<Answer, Added> = Omit<DefaultMembers<Answer>, keyof Added> & Added

type Register<Data, Emitter> = (handler: (data: Data) => void) => Emitter
type Remove<Data, Emitter> = (handler?: (data: Data) => void) => Emitter
/** Written as methods, so that an emitter of a narrow answer serves where a wider one is expected. */
type Call<Data, Emitter> = { method(...data: Payload<Data>): Emitter }['method']
type AddMiddleware<Data, Emitter> = { method(middleware: Middleware<Data>): Emitter }['method']

/** The four ways to use a member, each once by name and once as a method of the emitter. */
type Uses<Answer, Added extends object, Members = MembersOf<Answer, Added>> = {
  on: { [K in keyof Members]: Register<Members[K], VantrelEmitter<Answer, Added>> }
  off: { [K in keyof Members]: Remove<Members[K], VantrelEmitter<Answer, Added>> }
  call: { [K in keyof Members]: Call<Members[K], VantrelEmitter<Answer, Added>> }
  middleware: { [K in keyof Members]: AddMiddleware<Members[K], VantrelEmitter<Answer, Added>> }
} & { [K in keyof Members & string]: Register<Members[K], VantrelEmitter<Answer, Added>> } & {
  [K in keyof Members & string as `off${Capitalize<K>}`]: Remove<Members[K], VantrelEmitter<Answer, Added>>
} & {
  [K in keyof Members & string as `call${Capitalize<K>}`]: Call<Members[K], VantrelEmitter<Answer, Added>>
} & {
  [K in keyof Members & string as `middleware${Capitalize<K>}`]: AddMiddleware<
    Members[K],
    VantrelEmitter<Answer, Added>
  >
}

/** Makes `await emitter` a compile error: the answer is at `emitter.promise()`. There is no such method. */
interface NotAwaitable {
  then(awaitThePromiseOfTheEmitterInstead: never): never
}

/**
 * What every native call returns. Its members carry the answer (`done`, `error`), events of the running operation
 * and notifications into it. `Answer` is what `done` carries, `Added` maps each further member to what it carries.
 *
 *     const { isHeadsetPlugged } = await audio.getHeadset().promise()
 *     const scan = connectivity.scan(5000).deviceFound(show)
 *     scan.callStop()
 */
export type VantrelEmitter<Answer = unknown, Added extends object = object> = EmitterOperations<Answer> &
  Uses<Answer, Added> &
  NotAwaitable

interface EmitterOperations<Answer> {
  readonly destroyed: boolean
  extend(members: MemberDescriptor | MemberDescriptor[]): this
  /** Forwards every member that exists now to the target's member of the same name. */
  pipe(target: { getHandlersForName: EmitterCore['getHandlersForName'] } | undefined): this
  getRolesHandlers(role: MemberRole, defaultsOnly?: boolean): HandlerRecord[]
  getHandlersForName(name: string, role?: string): HandlerRecord
  /** Settles with the first of done, error and catch. */
  promise(): Promise<Answer>
  destroy(): void
}

const defaultMembers: MemberDescriptor[] = [
  { name: 'done', role: 'done', sticky: true, description: 'Called when the operation is done successfully.' },
  { name: 'error', role: 'done', sticky: true, description: 'Called when the operation is done with errors.' },
  {
    name: 'always',
    role: 'done',
    sticky: true,
    description: 'Called when the operation is done either successfully or with errors.',
  },
  {
    name: 'catch',
    role: 'catch',
    sticky: true,
    description: 'Called if an exception is thrown during the operation',
  },
  { name: 'event', role: 'event', description: 'Called if an event has occurred during the operation' },
  {
    name: 'notify',
    role: 'notify',
    description: 'Should be called if a notification should be sent during the operation',
  },
  { name: 'tap', role: 'observe', description: 'Should be called when any role "resolves"' },
]

const reservedNames = new Set([
  'pipe',
  'extend',
  'getRolesHandlers',
  'getHandlersForName',
  'promise',
  'on',
  'off',
  'middleware',
  'call',
])

const unhandledExceptionListeners: Handler[] = []

function reportUnhandledException(...data: unknown[]): void {
  for (const listener of [...unhandledExceptionListeners]) listener(...data)
}

/** One member: its handlers and middlewares and, if sticky, the calls it has had. */
class Member implements HandlerRecord {
  readonly name: string
  readonly role: MemberRole
  private handlers: Handler[] = []
  private middlewares: Middleware[] = []
  private calls: unknown[][] = []

  constructor(
    private readonly emitter: EmitterCore,
    private readonly descriptor: MemberDescriptor,
  ) {
    this.name = descriptor.name
    this.role = descriptor.role
  }

  readonly registerer = (handler: Handler): EmitterCore => {
    this.emitter.assertUsable()
    this.handlers.push(handler)
    for (const data of [...this.calls]) this.guard(() => this.runMiddlewares(data, handler))
    return this.emitter
  }

  readonly remover = (handler?: Handler): EmitterCore => {
    this.emitter.assertUsable()
    this.handlers = handler ? this.handlers.filter(each => each !== handler) : []
    return this.emitter
  }

  readonly middleware = (middleware: Middleware): EmitterCore => {
    this.emitter.assertUsable()
    this.middlewares.push(middleware)
    return this.emitter
  }

  readonly resolver = (...data: unknown[]): EmitterCore => {
    this.emitter.assertUsable()
    if (this.handlers.length === 0) this.reportUnhandled(data)
    if (this.descriptor.stickyLast) this.calls = [data]
    else if (this.descriptor.sticky) this.calls.push(data)
    this.guard(() => this.runMiddlewares(data, this.dispatch))
    return this.emitter
  }

  readonly purge = (): void => {
    this.handlers = []
    this.middlewares = []
    this.calls = []
  }

  private readonly dispatch = (...data: unknown[]): void => {
    this.emitter.assertUsable()
    this.guard(() => {
      for (const handler of [...this.handlers]) handler(...data)
      if (this.role === 'done' && this.name !== 'always') this.emitter.member('always')?.resolver(...data)
      if (this.name !== 'always' && this.name !== 'tap') {
        this.emitter.member('tap')?.resolver({ name: this.name, role: this.role, data })
      }
    })
  }

  private runMiddlewares(data: unknown[], end: Handler, position = 0): void {
    const middleware = this.middlewares[position] as ((next: Handler, ...data: unknown[]) => void) | undefined
    if (!middleware) end(...data)
    else middleware((...changed) => this.runMiddlewares(changed, end, position + 1), ...data)
  }

  /** An exception goes to the catch member, one of catch itself to the process-wide listeners. */
  private guard(run: () => void): void {
    try {
      run()
    } catch (exception) {
      if (this.name === 'catch' || this.emitter.destroyed) reportUnhandledException(exception)
      else this.emitter.member('catch')?.resolver(exception)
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

class EmitterCore {
  static readonly role = emitterRoles
  static readonly Role = {
    done: 'done',
    catchException: 'catch',
    notify: 'notify',
    event: 'event',
    observe: 'observe',
  } as const

  destroyed = false
  private readonly _nameMap = new Map<string, Member>()
  private readonly _roleMap = new Map<MemberRole, { defaultInterface: Member[]; userCreated: Member[] }>()
  private readonly _allowedRoles = new Set<MemberRole>(Object.values(emitterRoles))

  constructor(members: MemberDescriptor[] = []) {
    for (const descriptor of defaultMembers) this.addMember(descriptor, 'defaultInterface')
    this.extend(members)
    this._allowedRoles.delete('done')
    this._allowedRoles.delete('catch')
  }

  /** Each table is built when it is first read: most emitters are only awaited. */
  get on() {
    return this.table('on', member => member.registerer)
  }

  get off() {
    return this.table('off', member => member.remover)
  }

  get call() {
    return this.table('call', member => member.resolver)
  }

  get middleware() {
    return this.table('middleware', member => member.middleware)
  }

  private table<Operation>(name: string, pick: (member: Member) => Operation): Record<string, Operation> {
    const table = Object.fromEntries([...this._nameMap].map(([key, member]) => [key, pick(member)]))
    Object.defineProperty(this, name, { value: table, configurable: true })
    return table
  }

  extend(members: MemberDescriptor | MemberDescriptor[]): this {
    for (const descriptor of [members].flat()) {
      if (!descriptor.name || !descriptor.role || !this._allowedRoles.has(descriptor.role)) continue
      const member = this.addMember(descriptor, 'userCreated')
      if (!reservedNames.has(member.name)) defineShortcuts(this, member.name, () => member)
      for (const table of ['on', 'off', 'call', 'middleware']) Reflect.deleteProperty(this, table)
    }
    return this
  }

  private addMember(descriptor: MemberDescriptor, kind: 'defaultInterface' | 'userCreated'): Member {
    const member = new Member(this, descriptor)
    const ofRole = this._roleMap.get(member.role) ?? { defaultInterface: [], userCreated: [] }
    ofRole[kind].push(member)
    this._roleMap.set(member.role, ofRole)
    this._nameMap.set(member.name, member)
    return member
  }

  member(name: string): Member | undefined {
    return this._nameMap.get(name)
  }

  assertUsable(): void {
    if (this.destroyed) throw new Error('VantrelEmitter used after being destroyed')
  }

  pipe(target: Pick<EmitterCore, 'getHandlersForName'> | undefined): this {
    if (!target) return this
    for (const { name, role, registerer } of [...this._nameMap.values()]) {
      registerer((...data) => target.getHandlersForName(name, role).resolver(...data))
    }
    return this
  }

  getRolesHandlers(role: MemberRole, defaultsOnly?: boolean): HandlerRecord[] {
    const { defaultInterface = [], userCreated = [] } = this._roleMap.get(role) ?? {}
    if (defaultsOnly === undefined) return [...defaultInterface, ...userCreated]
    return defaultsOnly ? defaultInterface : userCreated
  }

  /** A name that is not a member is told to the tap member. */
  getHandlersForName(name: string, role?: string): HandlerRecord {
    const member = this._nameMap.get(name)
    if (member) return member
    const tap = this._nameMap.get('tap') as Member
    return { ...tap, name: tap.name, role: tap.role, resolver: (...data) => tap.resolver({ data, name, role }) }
  }

  promise(): Promise<unknown> {
    return new Promise((resolve, reject) => {
      this.member('done')?.registerer(resolve)
      this.member('error')?.registerer(reject)
      this.member('catch')?.registerer(reject)
    })
  }

  destroy(): void {
    for (const member of this._nameMap.values()) member.purge()
    this.destroyed = true
  }

  static interfaceProperty(): InterfacePropertyBuilder {
    return new InterfacePropertyBuilder()
  }

  /** Done once every given emitter is, with their answers in order; fails with each error of theirs. */
  static all(...emitters: Pick<EmitterCore, 'member'>[]): EmitterCore {
    const together = new EmitterCore()
    const answers: unknown[] = []
    const waiting = new Set(emitters)
    const finish = () => together.member('done')?.resolver(answers)
    emitters.forEach((emitter, position) => {
      emitter.member('done')?.registerer(answer => {
        answers[position] = answer
        if (waiting.delete(emitter) && waiting.size === 0) finish()
      })
      emitter.member('error')?.registerer((...data) => together.member('error')?.resolver(...data))
    })
    if (emitters.length === 0) finish()
    return together
  }

  /** Done with the first answer of any given emitter; fails once all have failed. */
  static some(...emitters: Pick<EmitterCore, 'member'>[]): EmitterCore {
    const first = new EmitterCore()
    const waiting = new Set(emitters)
    let answered = false
    for (const emitter of emitters) {
      emitter.member('done')?.registerer((...data) => {
        if (!answered) first.member('done')?.resolver(...data)
        answered = true
      })
      emitter.member('error')?.registerer((...data) => {
        if (waiting.delete(emitter) && waiting.size === 0 && !answered) first.member('error')?.resolver(...data)
      })
    }
    if (emitters.length === 0) first.member('done')?.resolver([])
    return first
  }

  /** An emitter that has had its call: already done or, with the name "error", already failed. */
  static immediate(value: unknown, role: MemberRole = 'done', name = 'done'): EmitterCore {
    const emitter = new EmitterCore()
    const member = emitter.getRolesHandlers(role, true).find(each => each.name === name)
    member?.resolver(value)
    return emitter
  }

  /**
   * Wraps a function that answers through a callback (error, value), which is inserted at the position. With
   * `errorFirst` false the callback takes the value alone.
   */
  static emitify(wrapped: (...data: never[]) => unknown, errorFirst = true, position?: number) {
    return (...data: unknown[]): EmitterCore => {
      const emitter = new EmitterCore()
      const complete = (...outcome: unknown[]) => {
        const [error, value] = errorFirst ? outcome : [undefined, outcome[0]]
        if (error) emitter.member('error')?.resolver(error)
        else emitter.member('done')?.resolver(value)
      }
      const at = position ?? data.length
      wrapped(...([...data.slice(0, at), complete, ...data.slice(at)] as never[]))
      return emitter
    }
  }

  static emitifyFromAsync(wrapped: (...data: never[]) => Promise<unknown>) {
    return (...data: unknown[]): EmitterCore => {
      const emitter = new EmitterCore()
      wrapped(...(data as never[])).then(
        value => emitter.member('done')?.resolver(value),
        error => emitter.member('error')?.resolver(error),
      )
      return emitter
    }
  }

  static onUnhandledException(listener: Handler): void {
    unhandledExceptionListeners.push(listener)
  }

  static offUnhandledException(listener: Handler): void {
    const position = unhandledExceptionListeners.indexOf(listener)
    if (position >= 0) unhandledExceptionListeners.splice(position, 1)
  }
}

/** Builds a member's description word by word. */
export class InterfacePropertyBuilder {
  private readonly descriptor: MemberDescriptor = { name: '', role: 'event' }

  name(name: string): this {
    this.descriptor.name = name
    return this
  }

  role(role: MemberRole): this {
    this.descriptor.role = role
    return this
  }

  sticky(sticky = true): this {
    this.descriptor.sticky = sticky
    return this
  }

  description(description: string): this {
    this.descriptor.description = description
    return this
  }

  build(): MemberDescriptor {
    return { ...this.descriptor }
  }
}

/** `progress`, `offProgress`, `callProgress` and `middlewareProgress` for a member named "progress". */
function defineShortcuts(owner: object, name: string, find: (emitter: EmitterCore) => Member | undefined): void {
  const capitalised = name.charAt(0).toUpperCase() + name.slice(1)
  const shortcut = (key: string, pick: (member: Member) => unknown) =>
    Object.defineProperty(owner, key, {
      configurable: true,
      get(this: EmitterCore) {
        const member = find(this)
        return member && pick(member)
      },
      // A service client may have a request of that name, which then takes the shortcut's place.
      set(this: EmitterCore, value: unknown) {
        Object.defineProperty(this, key, { value, configurable: true, writable: true })
      },
    })
  shortcut(name, ({ registerer, resolver, remover, middleware }) =>
    Object.assign(registerer, { resolver, remover, middleware }),
  )
  shortcut(`off${capitalised}`, member => member.remover)
  shortcut(`call${capitalised}`, member => member.resolver)
  shortcut(`middleware${capitalised}`, member => member.middleware)
}

for (const { name } of defaultMembers) defineShortcuts(EmitterCore.prototype, name, emitter => emitter.member(name))

type Answers<Emitters extends unknown[]> = {
  [K in keyof Emitters]: Emitters[K] extends EmitterOperations<infer Answer> ? Answer : unknown
}

interface VantrelEmitterClass {
  new <Answer = unknown, Added extends object = object>(members?: MemberDescriptor[]): VantrelEmitter<Answer, Added>
  readonly role: typeof EmitterCore.role
  readonly Role: typeof EmitterCore.Role
  interfaceProperty(): InterfacePropertyBuilder
  all<Emitters extends EmitterOperations<unknown>[]>(...emitters: Emitters): VantrelEmitter<Answers<Emitters>>
  some<Answer>(...emitters: EmitterOperations<Answer>[]): VantrelEmitter<Answer>
  immediate<Value>(value: Value, role?: MemberRole, name?: string): VantrelEmitter<Value>
  emitify<Answer>(
    wrapped: (...data: never[]) => unknown,
    errorFirst?: boolean,
    position?: number,
  ): (...data: unknown[]) => VantrelEmitter<Answer>
  emitifyFromAsync<Data extends unknown[], Answer>(
    wrapped: (...data: Data) => Promise<Answer>,
  ): (...data: Data) => VantrelEmitter<Answer>
  onUnhandledException(listener: (...data: unknown[]) => void): void
  offUnhandledException(listener: (...data: unknown[]) => void): void
}

/** The class behind the type: its members are made at run time, so their types are stated apart. */
export const VantrelEmitter = EmitterCore as unknown as VantrelEmitterClass

/** An emitter that has failed already. */
export function failedEmitter<Answer, Added extends object = object>(error: unknown): VantrelEmitter<Answer, Added> {
  return VantrelEmitter.immediate(error, 'done', 'error') as unknown as VantrelEmitter<Answer, Added>
}

/**
 * Runs a procedure as an emitter, which both the procedure and the caller can extend, listen to and notify. It is
 * done with what the procedure returns and fails with what it throws.
 */
export function emitterCoroutine<Answer, Added extends object = object>(
  procedure: (emitter: VantrelEmitter<Answer, Added>) => Promise<Answer>,
  members: MemberDescriptor[] = [],
): VantrelEmitter<Answer, Added> {
  const emitter = new VantrelEmitter<Answer, Added>(members)
  procedure(emitter).then(
    answer => emitter.getHandlersForName('done').resolver(answer),
    error => emitter.getHandlersForName('error').resolver(error),
  )
  return emitter
}
