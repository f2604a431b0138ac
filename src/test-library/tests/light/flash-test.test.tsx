import { expect, test } from 'vitest'
import { TestResultCode } from '#shared'
import { tryTests } from '../../try-test.testing.tsx'
import { FlashTest } from './flash-test.tsx'

const refusal = (reason: string) => Promise.reject(new Error(reason))

test.each([
  ['lists no flash', async () => [], TestResultCode.NotSupported],
  ['has no such request', () => refusal('notSupported'), TestResultCode.NotSupported],
  ["can't look", () => refusal('The camera is busy'), TestResultCode.Fail],
])('a phone that %s', async (_, getAvailableFlashDevices, result) => {
  const run = tryTests(
    { FlashTest },
    { params: { skipTestPassNotification: true }, api: { camera: { getAvailableFlashDevices } } },
  )
  expect(await run.results).toMatchObject([{ result }])
})
