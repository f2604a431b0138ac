import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'
import { carryContentPolicy } from './scripts/content-policy.mjs'

/** Loaded on demand, and yet always needed for the home screen. */
const neededAtHome = ['device-care-flow', 'eligibility-decision']

/** The app as phones get it: nothing of the simulator is in it, and it runs from any address. */
export default defineConfig({
  base: './',
  plugins: [react(), loadHomeScreenAtOnce(), carryContentPolicy()],
  build: { outDir: 'dist/app', rolldownOptions: { input: ['index.html', 'splash.html'] } },
})

/** Lets browsers fetch what the home screen needs together with the main script, not after it. */
function loadHomeScreenAtOnce(): Plugin {
  return {
    name: 'load-home-screen-at-once',
    transformIndexHtml(_page, { bundle = {}, path }) {
      const files = new Set<string>()
      const add = (file: string) => {
        const chunk = bundle[file]
        if (chunk?.type !== 'chunk' || chunk.isEntry || files.has(file)) return
        files.add(file)
        chunk.imports.forEach(add)
      }
      for (const chunk of Object.values(bundle)) if (neededAtHome.includes(chunk.name ?? '')) add(chunk.fileName)
      if (path !== '/index.html') return
      return [...files].map(file => ({ tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: file } }))
    },
  }
}
