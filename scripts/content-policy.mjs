import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { loadEnv } from 'vite'

const project = fileURLToPath(new URL('..', import.meta.url))

/** The pages' own inline scripts, by their hashes: no other text on a page runs. */
const inlineScripts = ['index.html', 'splash.html'].flatMap(page =>
  [...readFileSync(project + page, 'utf8').matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  ),
)

/** Where foreign scripts come from: the hosts in settings of the build such as VITE_VIDEO_PLAYER_SCRIPT. */
const scriptHosts = Object.entries(loadEnv('production', project))
  .filter(([name]) => /_SCRIPTS?$/.test(name))
  .flatMap(([, addresses]) => addresses.match(/https:\/\/[^\s/]+/g) ?? [])

const local = ['localhost:*', '127.0.0.1:*'].map(host => `http://${host}`)

/**
 * What the app's pages may run and load, whatever finds its way into them. Only code from the build runs. Pictures,
 * films, framed pages and services come from wherever the configuration says, services of a store also unencrypted.
 */
export const contentPolicy = Object.entries({
  'default-src': ["'self'"],
  'script-src': ["'self'", "'wasm-unsafe-eval'", ...inlineScripts, ...scriptHosts],
  'worker-src': ["'self'", 'blob:'],
  'style-src': ["'self'", "'unsafe-inline'", ...scriptHosts],
  'font-src': ["'self'", 'data:', ...scriptHosts],
  'img-src': ["'self'", 'https:', 'data:', 'blob:'],
  'media-src': ["'self'", 'https:', 'data:', 'blob:'],
  'frame-src': ["'self'", 'https:', 'data:', 'blob:'],
  'connect-src': ["'self'", 'https:', 'ws:', 'data:', 'blob:', ...local],
  'object-src': ["'none'"],
  'base-uri': ["'none'"],
  'form-action': ["'none'"],
})
  .map(([kind, sources]) => `${kind} ${sources.join(' ')}`)
  .join('; ')

/** For whatever hands out the pages. Who may frame them can only be said here. */
export const headers = { 'Content-Security-Policy': `${contentPolicy}; frame-ancestors 'self'` }

/**
 * Writes the policy into the built pages, for where a host app hands them out without headers.
 * @returns {import('vite').Plugin}
 */
export function carryContentPolicy() {
  const tag = `<meta http-equiv="Content-Security-Policy" content="${contentPolicy}" />`
  return {
    name: 'carry-content-policy',
    apply: 'build',
    transformIndexHtml: page => page.replace(/<meta charset.*/, found => `${found}\n    ${tag}`),
  }
}
