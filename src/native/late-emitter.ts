import { onDemand } from '#shared'
import { defineShortcuts, EmitterCore, type VantrelEmitter } from './emitter.ts'
import type { Handler, HandlerRecord, Member } from './emitter-member.ts'

/**
 * The emitter of a call that can't be made yet. Callers use it like any other: whatever they tell it, and whoever
 * listens, waits until the call is made.
 */
export function lateEmitter<Needed>(
  needed: Promise<Needed>,
  call: (needed: Needed) => VantrelEmitter | undefined,
): VantrelEmitter {
  const late = Object.setPrototypeOf(new LateEmitter(), membersOnDemand) as LateEmitter
  needed
    .then(loaded => late.join(call(loaded) as unknown as EmitterCore))
    .catch(error => late.member('error')?.call(error))
  return late as unknown as VantrelEmitter
}

/** Which members there are shows only when the call is made, so until then every name is one. */
class LateEmitter extends EmitterCore {
  private waiting: (() => void)[] | undefined = []

  constructor() {
    super()
    super.member('notify')?.use(this.keepWaiting)
  }

  private readonly keepWaiting = (next: Handler, ...data: unknown[]) => {
    if (this.waiting) this.waiting.push(() => next(...data))
    else next(...data)
  }

  override member(name: string): Member | undefined {
    const known = super.member(name)
    if (known || !this.waiting) return known
    const expected = this.addMember({ name, role: 'event' }, false)
    expected.use(this.keepWaiting)
    return expected
  }

  protected override table<Operation extends keyof HandlerRecord>(operation: Operation) {
    if (!this.waiting) return super.table(operation)
    const member = (_table: object, name: string) => this.member(name)?.record[operation]
    return new Proxy<Record<string, HandlerRecord[Operation]>>({}, { get: member })
  }

  override pipe(target: Parameters<EmitterCore['pipe']>[0]): this {
    if (!this.waiting) return super.pipe(target)
    this.waiting.push(() => super.pipe(target))
    return this
  }

  /** Takes the call's members, tells it what was said meanwhile, and tells of it from now on. */
  join(call: EmitterCore | undefined): void {
    // That call may have to wait itself, and has no members of its own until then.
    const itsWaiting = (call as LateEmitter | undefined)?.waiting
    if (itsWaiting) return void itsWaiting.push(() => this.join(call))
    const waiting = this.waiting ?? []
    const joined: (() => void)[] = []
    for (const other of call?.members ?? []) {
      const { name, role } = other
      const own = this.member(name)
      if (!own || call?.member(name) !== other || name === 'always' || name === 'tap') continue
      own.describe(other)
      const [from, to] = role === 'notify' ? [own, other] : [other, own]
      joined.push(() => from.register((...data) => to.call(...data)))
    }
    this.waiting = undefined
    Object.setPrototypeOf(this, LateEmitter.prototype)
    for (const join of joined) join()
    for (const act of waiting) act()
  }
}

const membersOnDemand = onDemand(LateEmitter.prototype, (key, late) => {
  const [, name] = /^(?:off|call|middleware)([A-Z].*)/.exec(key) ?? []
  defineShortcuts(name ? name.charAt(0).toLowerCase() + name.slice(1) : key)
  return Reflect.get(late, key)
})
