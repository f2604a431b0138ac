/*
 * Runs AutoCamera on a phone whose camera list is refused, and checks that the reason decides the
 * result: a missing permission skips, missing support is told apart, a busy camera fails.
 */
import { expect, test } from 'vitest'
import { TestResultCode } from '#shared'
import { tryTests } from '../../try-test.testing.tsx'
import { AutoCamera } from './checks.ts'

test.each([
  ['missingPermission', TestResultCode.Skipped],
  ['notSupported', TestResultCode.NotSupported],
  ['The camera is busy', TestResultCode.Fail],
])('a phone that refuses an automatic test with "%s"', async (reason, result) => {
  const getCameraList = () => Promise.reject(new Error(reason))
  const run = tryTests({ AutoCamera }, { api: { camera: { getCameraList } } })
  expect(await run.results).toMatchObject([{ result }])
})
