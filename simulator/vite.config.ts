import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin } from 'vite'
import { joinServices } from './server/index.ts'

/** The page with the simulated phone at "/", the app at "/app/", and beside them what phones reach over the network. */
export default defineConfig(({ command, isPreview }) => ({
  root: command === 'serve' && !isPreview ? '.' : 'simulator/host',
  appType: 'mpa',
  plugins: [react(), simulator()],
  build: { outDir: '../../dist', emptyOutDir: true },
}))

function simulator(): Plugin {
  return {
    name: 'simulator',
    configurePreviewServer: joinServices,
    configureServer(server) {
      joinServices(server)
      // While developing, both pages come from their sources, at the addresses that they have when built.
      server.middlewares.use((request, _response, next) => {
        if (request.url === '/') request.url = '/simulator/host/index.html'
        else request.url = request.url?.replace(/^\/app\//, '/')
        next()
      })
    },
  }
}
