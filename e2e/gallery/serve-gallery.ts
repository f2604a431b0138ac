/*
 * Builds the gallery into a temporary folder, serves it from there, and provides tests with its
 * address and the browser's path. The function it returns takes both server and folder away again.
 */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import react from '@vitejs/plugin-react'
import { build, type InlineConfig, preview } from 'vite'
import type { TestProject } from 'vitest/node'
import { browserPath } from '../../scripts/browser.mjs'
import { carryContentPolicy } from '../../scripts/content-policy.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    gallery: string
  }
}

/** Serves the page on which tests draw views. */
export default async function serveGallery({ provide }: TestProject): Promise<() => Promise<void>> {
  const outDir = await mkdtemp(join(tmpdir(), 'quillor-gallery-'))
  // Port 0 lets the system choose a free port, so the address is known only from `resolvedUrls`
  // after the start.
  const pages: InlineConfig = {
    configFile: false,
    root: resolve('e2e/gallery'),
    publicDir: resolve('public'),
    logLevel: 'error',
    plugins: [react(), carryContentPolicy()],
    worker: { format: 'es' },
    build: { outDir, emptyOutDir: true, minify: false },
    preview: { host: '127.0.0.1', port: 0 },
  }
  await build(pages)
  const server = await preview(pages)
  provide('browser', browserPath())
  provide('gallery', server.resolvedUrls?.local[0] ?? '')
  return async () => {
    // The server stops before the folder that it serves from is deleted.
    await server.close()
    await rm(outDir, { recursive: true })
  }
}
