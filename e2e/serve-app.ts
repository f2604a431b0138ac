import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { TestProject } from 'vitest/node'
import { browserPath } from '../scripts/browser.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
    browser: string
  }
}

/** Serves the app for all journeys as `npm start` does, built into a folder of its own. */
export default async function serveApp({ provide }: TestProject): Promise<() => Promise<void>> {
  const folder = await mkdtemp(join(tmpdir(), 'quillor-'))
  const { address, stop } = await startApp(folder)
  provide('address', address)
  provide('browser', browserPath())
  return async () => {
    stop()
    await rm(folder, { recursive: true, force: true })
  }
}

/** Builds the app into the folder and serves it on a free port. */
export function startApp(folder: string): Promise<{ address: string; stop(): void }> {
  // The test runner's NODE_ENV would make another build than customers get.
  const { NODE_ENV: _, ...env } = process.env
  const server = spawn(process.execPath, ['scripts/start.mjs', '--port', '0', '--folder', folder], {
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  return new Promise((resolve, reject) => {
    server.stdout.on('data', text => {
      const [address] = /http:\S+/.exec(text) ?? []
      if (address) resolve({ address, stop: () => server.kill() })
    })
    server.on('exit', () => reject(new Error('The app was not served: the messages above say why')))
  })
}
