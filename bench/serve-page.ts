import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, preview } from 'vite'
import type { RunningApp } from '../e2e/start-app.ts'

/** Builds and serves the page that measures single pieces of the app. */
export async function servePage(): Promise<RunningApp> {
  const outDir = await mkdtemp(join(tmpdir(), 'quillor-'))
  const options = { root: 'bench', configFile: false, logLevel: 'error', build: { outDir, emptyOutDir: true } } as const
  await build(options)
  const server = await preview({ ...options, preview: { port: 0 } })
  const stop = async () => {
    await server.close()
    await rm(outDir, { recursive: true })
  }
  return { address: server.resolvedUrls?.local[0] ?? '', stop }
}
