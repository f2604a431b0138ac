/*
 * Runs emitters through their public operations and checks who hears a call, in what order and
 * with what data. Handlers made by `hear` append to one shared list, emptied after each test.
 * Handlers run synchronously inside the call, so the list can be compared right after it, while
 * answers read through `promise()` have to be awaited.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { emitterCoroutine, failedEmitter, VantrelEmitter } from './emitter.ts'

const heard: unknown[] = []
const hear =
  (name: string) =>
  (...data: unknown[]) =>
    void heard.push([name, ...data])

afterEach(() => {
  // Emptied in place, because the handlers made by `hear` hold on to this same array.
  heard.length = 0
})

describe('members', () => {
  it('tells an answer to done, then always, then tap', () => {
    const call = new VantrelEmitter<number>()
    // Registered in the reverse of the expected order, so the result can't come from the order of
    // registration. `always` is a call of its own, but dispatch doesn't report it to tap, hence a
    // single tap record.
    call.tap(hear('tap')).always(hear('always')).done(hear('done')).callDone(5)
    expect(heard).toEqual([
      ['done', 5],
      ['always', 5],
      ['tap', { name: 'done', role: 'done', data: [5] }],
    ])
  })

  it('lets late handlers hear earlier calls: all, the last one, or none', () => {
    const call = new VantrelEmitter<number, { progress: number; step: number }>([
      { name: 'progress', role: 'event', stickyLast: true },
      { name: 'step', role: 'event' },
    ])
    // With `stickyLast` 20 replaces the stored 10, `done` keeps both its calls, and `step` stores
    // nothing, so its 1 is lost.
    call.callDone(1).callDone(2).callProgress(10).callProgress(20).callStep(1)
    call.done(hear('done')).progress(hear('progress')).step(hear('step'))
    expect(heard).toEqual([
      ['done', 1],
      ['done', 2],
      ['progress', 20],
    ])
  })

  it('can be used by name, as methods, and through their registerer', () => {
    const call = new VantrelEmitter<void, { progress: number }>([{ name: 'progress', role: 'event' }])
    const handler = hear('progress')
    call.on.progress(handler)
    // The same handler is now registered twice and hears each call twice. The middleware still
    // runs once per call: 50 becomes 0.5, not 0.005. Removal takes out both entries, so 60 reaches
    // nobody.
    call.progress(handler)
    call.progress.middleware((next, percent) => next(percent / 100))
    call.call.progress(50)
    call.off.progress(handler).callProgress(60)
    expect(heard).toEqual([
      ['progress', 0.5],
      ['progress', 0.5],
    ])
  })

  it('belong to the emitter that declared them', () => {
    new VantrelEmitter([{ name: 'progress', role: 'event' }])
    // The shortcut getters sit on the shared prototype, so the property exists here too, but it
    // looks the name up in this emitter's own members and finds none.
    expect(new VantrelEmitter()).toHaveProperty('progress', undefined)
  })

  it('refuses later members that would end the operation, or have no name or role', () => {
    const call = new VantrelEmitter().extend([
      { name: 'finished', role: 'done' },
      { name: 'broken', role: 'catch' },
      { name: '', role: 'event' },
      { name: 'roleless' } as never,
      { name: 'stop', role: 'notify' },
    ])
    // Without the second argument defaults and additions both count; true keeps the defaults,
    // false the additions.
    expect(call.getRolesHandlers('notify').map(({ name }) => name)).toEqual(['notify', 'stop'])
    expect(call.getRolesHandlers('notify', true).map(({ name }) => name)).toEqual(['notify'])
    expect(call.getRolesHandlers('done', false)).toEqual([])
    expect(call.getRolesHandlers('catch', false)).toEqual([])
  })

  it('tells a call of an unknown member to tap', () => {
    const call = new VantrelEmitter().tap(hear('tap'))
    call.getHandlersForName('unheardOf', 'event').resolver(7)
    expect(heard).toEqual([['tap', { name: 'unheardOf', role: 'event', data: [7] }]])
  })
})

describe('middlewares', () => {
  it('change an answer for every handler, late ones too', () => {
    const call = new VantrelEmitter<{ value: number }>()
    call.middlewareDone((next, { value }) => next(value)).callDone({ value: 3 })
    // A sticky call is stored as it came, before the middlewares, and replay sends it through
    // them: the late handler gets 3, not the object.
    call.done(hear('done'))
    expect(heard).toEqual([['done', 3]])
  })

  it('can swallow a failure and answer in its place', async () => {
    const call = new VantrelEmitter<string | null>()
    // Not calling `next` ends the failure here. The error call stays stored, so `promise()`
    // replays it into this middleware, which swallows it again, and its `reject` never runs.
    call.middlewareError(() => void call.callDone(null))
    call.error(hear('error')).callError(new Error('no'))
    expect(await call.promise()).toBeNull()
    expect(heard).toEqual([])
  })
})

describe('exceptions and failures', () => {
  it('keeps the exception of one handler from the others, reports it, and takes it to catch', () => {
    const report = vi.spyOn(console, 'error').mockImplementation(() => {})
    const exception = new Error('handler')
    const call = new VantrelEmitter().catch(hear('catch'))
    call.done(() => {
      throw exception
    })
    call.done(hear('done')).always(hear('always')).callDone(1)
    // The exception reaches catch while the loop over the done handlers is still running, so
    // before the second handler's entry.
    expect(heard).toEqual([
      ['catch', exception],
      ['done', 1],
      ['always', 1],
    ])
    expect(report.mock.calls).toEqual([[exception]])
  })

  it.each(['catch', 'tap'] as const)('takes the exception of a %s handler to the process-wide listeners', member => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const listener = vi.fn()
    VantrelEmitter.onUnhandledException(listener)
    const exception = new Error('again')
    // Without a handler on catch, the call itself would be reported process-wide as unhandled, and
    // the listener would hear "first" as well.
    const call = new VantrelEmitter().catch(() => {})
    call.on[member](() => {
      throw exception
    })
    call.callCatch(new Error('first'))
    VantrelEmitter.offUnhandledException(listener)
    call.callCatch(new Error('second'))
    expect(listener.mock.calls).toEqual([[exception]])
  })

  it('refuses any use once destroyed, also by one of its own handlers', async () => {
    const call = new VantrelEmitter().done(() => call.destroy())
    // Doesn't throw: after its handlers, dispatch sees that the emitter is destroyed and returns
    // before it would call `always` or tap.
    call.callDone(1)
    const message = 'VantrelEmitter used after being destroyed'
    expect(() => call.done(() => {})).toThrow(message)
    expect(() => call.callDone(1)).toThrow(message)
    // The same exception becomes a rejection here, because it is thrown inside the promise's
    // executor.
    await expect(call.promise()).rejects.toThrow(message)
  })
})

describe('combinations', () => {
  it('waits for all, answering in order, and fails with each failure', async () => {
    const [first, second] = [new VantrelEmitter<number>(), new VantrelEmitter<string>()]
    // `all` waits for positions, not emitters, so `second` given twice fills slots 1 and 2 with
    // one answer.
    VantrelEmitter.all(first, second, second).done(hear('all')).error(hear('error'))
    second.callDone('b')
    expect(heard).toEqual([])
    first.callDone(1).callError('late')
    expect(heard).toEqual([
      ['all', [1, 'b', 'b']],
      ['error', 'late'],
    ])
    expect(await VantrelEmitter.all().promise()).toEqual([])
  })

  it('takes the first answer of some', async () => {
    const some = VantrelEmitter.some(
      failedEmitter<number>('no'),
      VantrelEmitter.immediate(2),
      VantrelEmitter.immediate(3),
    )
    // The stored failure only removes position 0 from the waiting set; the answer 2 then clears
    // it, so 3 is ignored.
    expect(await some.promise()).toBe(2)
    await expect(VantrelEmitter.some(failedEmitter('no'), failedEmitter('neither')).promise()).rejects.toBe('neither')
  })

  it('pipes every member, with what it has had, into another emitter', async () => {
    const members = [{ name: 'progress', role: 'event' } as const]
    const source = new VantrelEmitter<number, { progress: number }>(members)
    const target = new VantrelEmitter<number, { progress: number }>(members).progress(hear('progress'))
    // The 4 came before the pipe and gets across by replay, since `done` is sticky; the 50 is
    // forwarded as it happens.
    source.callDone(4).pipe(target).callProgress(50)
    expect(await target.promise()).toBe(4)
    expect(heard).toEqual([['progress', 50]])
  })

  it('wraps functions that answer through a callback or a promise', async () => {
    const add = (a: number, callback: (error: unknown, sum?: number) => void, b: number) =>
      b < 0 ? callback(new Error('negative')) : callback(null, a + b)
    // Position 1 puts the callback between the arguments: (1, 2) becomes (1, callback, 2).
    expect(await VantrelEmitter.emitify(add, true, 1)(1, 2).promise()).toBe(3)
    await expect(VantrelEmitter.emitify(add, true, 1)(1, -2).promise()).rejects.toThrow('negative')
    const fail = VantrelEmitter.emitifyFromAsync((): Promise<void> => {
      throw new Error('at once')
    })
    await expect(fail().promise()).rejects.toThrow('at once')
  })

  it('runs a procedure that shares its emitter with the caller', async () => {
    const unlocking = emitterCoroutine<string, { locked: string }>(async emitter => {
      // The procedure starts before `extend` runs. This pause lets the caller add `locked` and its
      // handler first; the member isn't sticky, so an earlier call would go unheard.
      await Promise.resolve()
      emitter.callLocked('PIN')
      return failedEmitter<string>(new Error('refused')).promise()
    }).extend({ name: 'locked', role: 'event' })
    unlocking.locked(hear('locked'))
    await expect(unlocking.promise()).rejects.toThrow('refused')
    expect(heard).toEqual([['locked', 'PIN']])
  })
})

describe('types', () => {
  it('hold a caller to the members, and keep the emitter from being awaited', async () => {
    // At run time there is no `then`, so awaiting gives back the emitter itself; only the type
    // forbids it.
    const call = new VantrelEmitter<number, { progress: number }>([{ name: 'progress', role: 'event' }]).callDone(5)
    // @ts-expect-error The answer is at call.promise().
    expect(await call).toBe(call)
    // @ts-expect-error An asynchronous function would hand on the emitter where its callers await an answer.
    const handOn = async () => call
    expect(handOn).toBeDefined()
    // @ts-expect-error Progress carries a number.
    call.callProgress('half')
    // @ts-expect-error Nothing declares this member.
    expect(call.unheardOf).toBeUndefined()
    const wider: VantrelEmitter = call
    const answer: number = await call.promise()
    expect(wider).toBe(call)
    expect(answer).toBe(5)
  })
})
