import { expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { fakeApis } from '../../../toolkit/stage.testing.ts'
import { createCancellationEmitter, type TestContext } from '../test-type-handlers.ts'
import { networkCheck } from './network-check.ts'

test.each([
  ['joins in time', 5000, undefined, 'pass', 30_000],
  ['never joins', undefined, undefined, 'fail', 75_000],
  ['is no longer wanted', undefined, 10_000, 'fail', 10_000],
])('a device that %s', async (_, joinsAfter, cancelledAfter, result, endsAfter) => {
  vi.useFakeTimers()
  const hotspot = new VantrelEmitter<unknown, { clientConnected: unknown; stop: void }>([
    { name: 'clientConnected', role: 'event' },
    { name: 'stop', role: 'notify' },
  ])
  const stopped = vi.fn()
  hotspot.stop(stopped)
  fakeApis({ net: { setupHotSpot: () => hotspot } })
  const cancellationEmitter = createCancellationEmitter()
  if (joinsAfter) setTimeout(() => hotspot.callClientConnected({}), joinsAfter)
  if (cancelledAfter) setTimeout(() => cancellationEmitter.callCancel(), cancelledAfter)

  const start = Date.now()
  const outcome = networkCheck({} as never, { name: 'wifi' }, {
    cancellationEmitter,
    toolkit: {},
  } as unknown as TestContext)
  const ended = outcome.then(found => ({ ...(found as object), after: Date.now() - start }))
  await vi.advanceTimersByTimeAsync(100_000)
  expect(await ended).toEqual({ result, metaData: {}, after: endsAfter })
  expect(stopped).toHaveBeenCalledOnce()
})
