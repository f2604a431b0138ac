import { expect, test, vi } from 'vitest'
import { switchOnLogs } from '../../../shared/switch-on-logs.testing.ts'

test('errors have a namespace of their own', async () => {
  switchOnLogs('qor:apps:flows/wipe:*')
  const { createFlowLogger } = await import('./flow-logger.ts')
  const { default: createDebug } = await import('debug')
  const written = vi.spyOn(console, 'log').mockImplementation(() => {})
  const errors = vi.spyOn(createDebug, 'log').mockImplementation(() => {})

  const log = createFlowLogger('flows/wipe')
  log.flowEnd()
  log.logError(new Error('lost'))
  await vi.waitFor(() => expect(errors).toHaveBeenCalledOnce())
  expect(written).toHaveBeenCalledOnce()
  expect(written.mock.calls[0]?.slice(0, 3)).toEqual([
    expect.stringContaining('qor:apps:flows/wipe:log flow %s end with reason, %s'),
    'flows/wipe',
    '',
  ])
})
