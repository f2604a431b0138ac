import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

export interface RunningApp {
  address: string
  stop(): Promise<void>
}

/** Builds and serves the app as `npm start` does, but in a folder of its own and on a free port. */
export async function startApp(): Promise<RunningApp> {
  const folder = await mkdtemp(join(tmpdir(), 'quillor-'))
  // A test runner's NODE_ENV would make another build than customers get.
  const { NODE_ENV: _, ...env } = process.env
  const server = spawn(process.execPath, ['scripts/start.mjs', '--port', '0', '--folder', folder], {
    env,
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  process.once('exit', () => server.kill())
  const stop = async () => {
    server.kill()
    await rm(folder, { recursive: true, force: true })
  }
  const address = await new Promise<string | undefined>(resolve => {
    server.stdout.on('data', text => {
      const [found] = /http:\S+/.exec(text) ?? []
      if (found) resolve(found)
    })
    server.on('exit', () => resolve(undefined))
  })
  if (address) return { address, stop }
  await stop()
  throw new Error('The app could not be served: the messages above say why')
}
