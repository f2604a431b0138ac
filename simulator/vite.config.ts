import { existsSync, readdirSync, readFileSync } from 'node:fs'
import react from '@vitejs/plugin-react'
import { type Connect, defineConfig, type Plugin, runnerImport } from 'vite'
import { carryContentPolicy } from '../scripts/content-policy.mjs'
import type { SimulatorServer } from './server/index.ts'

const hostPage = 'simulator/host/index.html'
const expertPage = 'simulator/expert/index.html'
const mailPage = 'simulator/mail/index.html'
const storePage = 'simulator/store/index.html'
const flavours = 'src/views/flavours'
const viewFlavours = readdirSync(flavours).filter(name => existsSync(`${flavours}/${name}/index.ts`))

/**
 * The simulated phone at "/", the app on it at "/app/", an expert at "/expert/", the customer's mail at "/mail/", a store's computer
 * at "/store/", and what phones reach over the network.
 */
export default defineConfig({
  appType: 'mpa',
  plugins: [react(), simulator(), carryContentPolicy()],
  define: { viewFlavours: JSON.stringify(viewFlavours) },
  optimizeDeps: { entries: ['index.html', hostPage, expertPage, mailPage, storePage, 'src/**/*.tsx'] },
  build: {
    copyPublicDir: false,
    emptyOutDir: true,
    rolldownOptions: { input: [hostPage, expertPage, mailPage, storePage] },
  },
})

function simulator(): Plugin {
  return {
    name: 'simulator',
    async configurePreviewServer(server) {
      await joinServices(server)
      servePages(server)
    },
    async configureServer(server) {
      await joinServices(server)
      servePages(server)
      // While developing, the app comes from its sources, at the address that it has when it is built.
      server.middlewares.use(serveAt(/^\/app\//, '/'))
    },
  }
}

function servePages({ middlewares }: Pick<SimulatorServer, 'middlewares'>): void {
  middlewares.use(serveAt(/^\/(?=\?|$)/, `/${hostPage}`))
  middlewares.use(serveAt(/^\/expert\/(?=\?|$)/, `/${expertPage}`))
  middlewares.use(serveAt(/^\/mail\/(?=\?|$)/, `/${mailPage}`))
  middlewares.use(serveAt(/^\/store\/(?=\?|$)/, `/${storePage}`))
  middlewares.use(serveComputersConfiguration)
  middlewares.use(serveAt(/^\/store\/app\//, '/app/'))
}

/** Loaded by the builder, which finds the services that join by their file alone. */
async function joinServices(server: SimulatorServer): Promise<void> {
  const { module } = await runnerImport<typeof import('./server/index.ts')>('/simulator/server/index.ts')
  module.joinServices(server)
}

/** Hands out what lies at another address. */
function serveAt(address: RegExp, source: string): Connect.NextHandleFunction {
  return (request, _response, next) => {
    request.url = request.url?.replace(address, source)
    next()
  }
}

/** The host app of a store's computer says by itself which services there are. */
const serveComputersConfiguration: Connect.NextHandleFunction = ({ url = '', headers }, response, next) => {
  // While developing, the page asks for it at another address.
  const isForStore = `${url} ${headers.referer}`.includes('/store/app/')
  if (!isForStore || !/\/native-configuration\.js(\?|$)/.test(url)) return next()
  response.setHeader('Content-Type', 'text/javascript')
  response.end(readFileSync('simulator/store/native-configuration.js'))
}
