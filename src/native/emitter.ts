import type { Payload } from '#shared'
import {
  type HandlerRecord,
  Member,
  type MemberDescriptor,
  type MemberRole,
  type Middleware,
  offUnhandledException,
  onUnhandledException,
  type TapRecord,
} from './emitter-member.ts'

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

type Remove<Data, Emitter> = (handler?: (data: Data) => void) => Emitter
/** Written as methods, so that an emitter of a narrow answer serves where a wider one is expected. */
type Call<Data, Emitter> = { method(...data: Payload<Data>): Emitter }['method']
type AddMiddleware<Data, Emitter> = { method(middleware: Middleware<Data>): Emitter }['method']

interface Register<Data, Emitter> {
  (handler: (data: Data) => void): Emitter
  resolver: Call<Data, Emitter>
  remover: Remove<Data, Emitter>
  middleware: AddMiddleware<Data, Emitter>
}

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
  { name: 'catch', role: 'catch', sticky: true, description: 'Called if an exception is thrown during the operation' },
  { name: 'event', role: 'event', description: 'Called if an event has occurred during the operation' },
  {
    name: 'notify',
    role: 'notify',
    description: 'Should be called if a notification should be sent during the operation',
  },
  { name: 'tap', role: 'observe', description: 'Should be called when any role "resolves"' },
]

const role = {
  done: 'done',
  start: 'start',
  catchException: 'catch',
  notify: 'notify',
  event: 'event',
  observe: 'observe',
} as const

const { start: _, ...Role } = role

const anyRole = new Set<MemberRole>(Object.values(role))
/** An operation's ends are its own: members that others add later can't take these roles. */
const laterRoles = new Set<MemberRole>(['start', 'notify', 'event', 'observe'])

export class EmitterCore {
  static readonly role = role
  static readonly Role = Role

  destroyed = false
  private readonly _nameMap = new Map<string, Member>()
  /** In order of creation, with those whose name a later one has taken. */
  readonly members: Member[] = []
  private _allowedRoles = anyRole

  constructor(members: MemberDescriptor[] = []) {
    for (const descriptor of defaultMembers) this.addMember(descriptor, true)
    this.extend(members)
    this._allowedRoles = laterRoles
  }

  get on() {
    return this.table('registerer')
  }

  get off() {
    return this.table('remover')
  }

  get call() {
    return this.table('resolver')
  }

  get middleware() {
    return this.table('middleware')
  }

  protected table<Operation extends keyof HandlerRecord>(
    operation: Operation,
  ): Record<string, HandlerRecord[Operation]> {
    return Object.fromEntries([...this._nameMap].map(([name, { record }]) => [name, record[operation]]))
  }

  extend(members: MemberDescriptor | MemberDescriptor[]): this {
    for (const descriptor of [members].flat()) {
      if (descriptor.name && this._allowedRoles.has(descriptor.role)) this.addMember(descriptor, false)
    }
    return this
  }

  protected addMember(descriptor: MemberDescriptor, isDefault: boolean): Member {
    const member = new Member(this, descriptor, isDefault)
    this.members.push(member)
    this._nameMap.set(member.name, member)
    if (!isDefault) defineShortcuts(member.name)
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
    for (const member of [...this._nameMap.values()]) {
      member.register((...data) => target.getHandlersForName(member.name, member.role).resolver(...data))
    }
    return this
  }

  getRolesHandlers(role: MemberRole, defaultsOnly?: boolean): HandlerRecord[] {
    return this.members
      .filter(member => member.role === role && (defaultsOnly ?? member.isDefault) === member.isDefault)
      .map(member => member.record)
  }

  /** A name that is not a member is told to the tap member. */
  getHandlersForName(name: string, role?: string): HandlerRecord {
    const member = this._nameMap.get(name)
    if (member) return member.record
    const { record } = this._nameMap.get('tap') as Member
    return { ...record, resolver: (...data) => record.resolver({ data, name, role }) }
  }

  promise(): Promise<unknown> {
    return new Promise((resolve, reject) => {
      this.member('done')?.register(resolve)
      this.member('error')?.register(reject)
      this.member('catch')?.register(reject)
    })
  }

  destroy(): void {
    for (const member of this.members) member.purge()
    this.destroyed = true
  }

  static interfaceProperty(): InterfacePropertyBuilder {
    return new InterfacePropertyBuilder()
  }

  /** Done once every given emitter is, with their answers in order; fails with each error of theirs. */
  static all(...emitters: Pick<EmitterCore, 'member'>[]): EmitterCore {
    const together = new EmitterCore()
    const answers: unknown[] = []
    const waiting = new Set(emitters.keys())
    const finish = () => together.member('done')?.call(answers)
    emitters.forEach((emitter, position) => {
      emitter.member('done')?.register(answer => {
        if (!waiting.delete(position)) return
        answers[position] = answer
        if (waiting.size === 0) finish()
      })
      emitter.member('error')?.register((...data) => together.member('error')?.call(...data))
    })
    if (emitters.length === 0) finish()
    return together
  }

  /** Done with the first answer of any given emitter; fails with the last error once all have failed. */
  static some(...emitters: Pick<EmitterCore, 'member'>[]): EmitterCore {
    const first = new EmitterCore()
    const waiting = new Set(emitters.keys())
    emitters.forEach((emitter, position) => {
      emitter.member('done')?.register((...data) => {
        if (waiting.size > 0) first.member('done')?.call(...data)
        waiting.clear()
      })
      emitter.member('error')?.register((...data) => {
        if (waiting.delete(position) && waiting.size === 0) first.member('error')?.call(...data)
      })
    })
    if (emitters.length === 0) first.member('done')?.call([])
    return first
  }

  /** An emitter that has had its call: already done or, with the name "error", already failed. */
  static immediate(value: unknown, role: MemberRole = 'done', name = 'done'): EmitterCore {
    const emitter = new EmitterCore()
    const member = emitter.member(name)
    if (member?.role === role) member.call(value)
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
        if (error) emitter.member('error')?.call(error)
        else emitter.member('done')?.call(value)
      }
      wrapped(...(data.toSpliced(position ?? data.length, 0, complete) as never[]))
      return emitter
    }
  }

  /** Wraps an asynchronous function, so that its calls answer an emitter. */
  static emitifyFromAsync(wrapped: (...data: never[]) => Promise<unknown>) {
    return (...data: unknown[]) => emitterCoroutine(() => wrapped(...(data as never[])))
  }

  static readonly onUnhandledException = onUnhandledException
  static readonly offUnhandledException = offUnhandledException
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

/**
 * Makes `progress`, `offProgress`, `callProgress` and `middlewareProgress` for a member named "progress". All emitters
 * share them, because making them for each would cost more than the call that the emitter is for.
 */
export function defineShortcuts(name: string): void {
  if (name in EmitterCore.prototype) return
  const capitalised = name.charAt(0).toUpperCase() + name.slice(1)
  const shortcuts = {
    [name]: 'registerer',
    [`off${capitalised}`]: 'remover',
    [`call${capitalised}`]: 'resolver',
    [`middleware${capitalised}`]: 'middleware',
  } as const
  for (const [key, operation] of Object.entries(shortcuts)) {
    Object.defineProperty(EmitterCore.prototype, key, {
      configurable: true,
      get(this: EmitterCore) {
        return this.member(name)?.record[operation]
      },
      // An emitter that is something more may have a field of that name.
      set(this: EmitterCore, value: unknown) {
        Object.defineProperty(this, key, { value, configurable: true, writable: true })
      },
    })
  }
}

for (const { name } of defaultMembers) defineShortcuts(name)

type Answers<Emitters extends unknown[]> = {
  [K in keyof Emitters]: Emitters[K] extends EmitterOperations<infer Answer> ? Answer : unknown
}

interface VantrelEmitterClass {
  new <Answer = unknown, Added extends object = object>(members?: MemberDescriptor[]): VantrelEmitter<Answer, Added>
  readonly role: typeof role
  readonly Role: typeof Role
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
  const run = async () => procedure(emitter)
  run().then(
    answer => emitter.getHandlersForName('done').resolver(answer),
    error => emitter.getHandlersForName('error').resolver(error),
  )
  return emitter
}
