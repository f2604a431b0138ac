import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const project = fileURLToPath(new URL('..', import.meta.url))

/** The pages' own inline scripts, by their hashes: no other text on a page runs. */
const inlineScripts = ['index.html', 'splash.html'].flatMap(page =>
  [...readFileSync(project + page, 'utf8').matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  ),
)

const local = ['localhost:*', '127.0.0.1:*'].map(host => `http://${host}`)

/**
 * What the app's pages may run and load, whatever finds its way into them. Only code from the build runs, and from the hosts in
 * its settings such as VITE_VIDEO_PLAYER_SCRIPT. Pictures, films, framed pages and services come from wherever the configuration
 * says, services of a store also unencrypted.
 * @param {Record<string, string>} settings
 */
function contentPolicy(settings) {
  const scriptHosts = Object.entries(settings)
    .filter(([name]) => /_SCRIPTS?$/.test(name))
    .flatMap(([, addresses]) => addresses.match(/https:\/\/[^\s/]+/g) ?? [])
  return Object.entries({
    'default-src': ["'self'"],
    'script-src': ["'self'", "'wasm-unsafe-eval'", ...inlineScripts, ...scriptHosts],
    'worker-src': ["'self'", 'blob:'],
    'style-src': ["'self'", "'unsafe-inline'", ...scriptHosts],
    'font-src': ["'self'", 'data:', ...scriptHosts],
    'img-src': ["'self'", 'https:', 'data:', 'blob:'],
    'media-src': ["'self'", 'https:', 'data:', 'blob:'],
    'frame-src': ["'self'", 'https:', 'http:', 'qor:', 'data:', 'blob:'],
    'connect-src': ["'self'", 'https:', 'ws:', 'data:', 'blob:', ...local],
    'object-src': ["'none'"],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
  })
    .map(([kind, sources]) => `${kind} ${sources.join(' ')}`)
    .join('; ')
}

/**
 * Gives the policy to the built pages: in a header, and in the page itself for where a host app hands it out without any.
 * Workers and other files are left alone, so a library that makes code from text can run there.
 * @returns {import('vite').Plugin}
 */
export function carryContentPolicy() {
  let policy = ''
  return {
    name: 'carry-content-policy',
    configResolved({ env }) {
      policy = contentPolicy(env)
    },
    transformIndexHtml(page, { server }) {
      const tag = `<meta http-equiv="Content-Security-Policy" content="${policy}" />`
      return server ? page : page.replace(/<meta charset.*/, found => `${found}\n    ${tag}`)
    },
    configurePreviewServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        const isPage = /\/((index|splash)\.html)?(\?|$)/.test(request.url ?? '')
        // Who may frame a page can only be said in a header.
        if (isPage) response.setHeader('Content-Security-Policy', `${policy}; frame-ancestors 'self'`)
        next()
      })
    },
  }
}
