/*
 * Runs the gallery's script in a process of its own at a width of 360 and reads its report: a
 * first line that counts the screenshots, then the findings, of which there must be none.
 */
import { execFile } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, onTestFinished, test } from 'vitest'

test('every view fits a phone, and can be read and pressed by everyone, in all its states', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'views-'))
  onTestFinished(() => rm(folder, { recursive: true }))
  const gallery = promisify(execFile)(process.execPath, ['e2e/gallery/shoot.mjs', folder, 'width=360'])
  // A process that ends with an error code rejects, but the error carries what was printed, so the
  // findings can still be compared.
  const { stdout } = await gallery.catch((failure: { stdout: string }) => failure)
  const [summary, ...findings] = stdout.trim().split('\n')
  expect(summary).toMatch(/^\d+ screenshots/)
  expect(findings).toEqual([])
}, 300_000)
