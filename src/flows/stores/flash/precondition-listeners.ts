import type { Device, VantrelInstance } from '#device'
import { VantrelEmitter } from '#native'
import { debugLog } from '#shared'
import type { FlashPrecondition } from './flash-document.ts'
import { type HandlerContext, type PreconditionHandler, preconditionHandlers } from './precondition-handlers.ts'
import type { RomStores } from './rom-matching.ts'

const log = debugLog('qor:flows:flash:handlers:roms')
const usualInterval = 10_000

export type PreconditionListener = VantrelEmitter<void, { result: unknown; stop: void }>

/** Asks again and again until it holds. What was said last is told to late listeners, too. */
export function listen(
  context: HandlerContext,
  milliseconds: number,
  handler: PreconditionHandler,
  value: unknown,
): PreconditionListener {
  const listener: PreconditionListener = new VantrelEmitter<void, { result: unknown; stop: void }>([
    { name: 'result', role: 'event', stickyLast: true },
    { name: 'stop', role: 'notify' },
  ])
  let timer: ReturnType<typeof setTimeout> | undefined
  const over = new AbortController()
  listener.stop(() => {
    if (over.signal.aborted) return
    over.abort()
    clearTimeout(timer)
    listener.callDone()
  })
  const run = async () => {
    log('(listen) Listening to: %s', handler.id)
    try {
      const outcome = await handler.test({ ...context, signal: over.signal }, value)
      if (over.signal.aborted) {
        log('(listen) Stop called for: %s', handler.id)
        return
      }
      listener.callResult(outcome)
      if (outcome) {
        over.abort()
        listener.callDone()
      } else timer = setTimeout(run, milliseconds)
    } catch (error) {
      log('(listen) failed to listen for %s: %o', handler.id, error)
      if (over.signal.aborted) return
      over.abort()
      listener.callError(error)
    }
  }
  void run()
  return listener
}

/** Says of a type that nobody knows that it does not hold: the phone is better left alone then. */
function findHandler(type: string): PreconditionHandler {
  const handler = Object.hasOwn(preconditionHandlers, type) ? preconditionHandlers[type] : undefined
  return handler ?? { id: type, test: async () => false }
}

/** Follows each handler of these preconditions. */
export function startPreconditionListeners(
  device: Device,
  stores: RomStores,
  { conditions, intervalMs }: { conditions: FlashPrecondition[]; intervalMs: number | undefined },
  romResourceUri: string | undefined,
  vantrel: VantrelInstance,
) {
  const context = { device, stores, romResourceUri, vantrel }
  return conditions.flatMap(({ id: preconditionId, handler }) =>
    handler.map(({ id: handlerId, type: handlerType, value }) => ({
      emitter: listen(context, intervalMs || usualInterval, findHandler(handlerType), value),
      handlerId,
      handlerType,
      preconditionId,
    })),
  )
}

/** Whether all of them hold now. What can't be found out doesn't. */
export async function testOnce(conditions: FlashPrecondition[], context: HandlerContext): Promise<boolean> {
  const results = await Promise.all(
    conditions
      .flatMap(({ handler }) => handler)
      .map(({ type, value }) =>
        findHandler(type)
          .test(context, value)
          .catch(() => false),
      ),
  )
  return results.every(result => result !== false)
}
