import createDebug from 'debug'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createFlowLogger } from './flow-logger.ts'

test('errors have a namespace of their own', () => {
  const written = vi.spyOn(console, 'log').mockImplementation(() => {})
  const errors = vi.spyOn(createDebug, 'log').mockImplementation(() => {})
  createDebug.enable('qor:apps:flows/wipe:*')
  onTestFinished(() => void createDebug.disable())

  const log = createFlowLogger('flows/wipe')
  log.flowEnd()
  log.logError(new Error('lost'))
  expect(written).toHaveBeenCalledOnce()
  expect(written.mock.calls[0]?.slice(0, 3)).toEqual([
    expect.stringContaining('qor:apps:flows/wipe:log flow %s end with reason, %s'),
    'flows/wipe',
    '',
  ])
  expect(errors).toHaveBeenCalledOnce()
})
