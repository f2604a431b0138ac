import { expect, test, vi } from 'vitest'
import { switchOnLogs } from './switch-on-logs.testing.ts'

test('the log of a namespace that is switched on keeps identifiers of the phone to itself', async () => {
  switchOnLogs('qor:apps:*')
  const { debugLog } = await import('./debug-log.ts')
  const written = vi.fn()
  debugLog('qor:elsewhere', written)('nothing')
  debugLog('qor:apps:flows/wipe', written)('flow %s of %j', 'ends', {
    context: [{ IMEI: 356938035643809, unique_identifier: 'R5CR30ABCDE', SerialNumber: 'R5CR30ABCDE', Model: 'G9' }],
    text: '{"SerialNumber":"R5CR30ABCDE","mdn":"356938035643809"}',
  })
  await vi.waitFor(() => expect(written).toHaveBeenCalledOnce())
  const line = written.mock.calls[0]?.join(' ')
  expect(line).toContain('qor:apps:flows/wipe flow %s of %j ends')
  expect(JSON.stringify(written.mock.calls)).not.toMatch(/35693803564|R5CR30A/)
  expect(JSON.stringify(written.mock.calls)).toMatch(/…3809.*…BCDE/)
})
