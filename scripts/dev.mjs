// Serves the app from its sources on a simulated phone: changes show at once.
import { setUp } from './setup.mjs'

setUp()
const { createServer } = await import('vite')
const server = await createServer({ configFile: 'simulator/vite.config.ts' })
await server.listen()
server.printUrls()
