// Builds the app and serves it on a simulated phone.
import { join, resolve } from 'node:path'
import { setUp, stop } from './setup.mjs'

setUp()

// Older versions of Node have no such function, and `setUp` has told their users by now.
const { parseArgs } = await import('node:util')
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '4173' },
    host: { type: 'string', default: 'localhost' },
    folder: { type: 'string', default: 'dist' },
  },
})
const { build, preview } = await import('vite')
const outDir = resolve(values.folder)
const simulator = { configFile: 'simulator/vite.config.ts', build: { outDir }, logLevel: 'error' }
try {
  await build(simulator)
  await build({ build: { outDir: join(outDir, 'app'), sourcemap: true }, logLevel: 'error' })
} catch (error) {
  stop(`The app could not be built. ${error.message}`)
}
const server = await preview({ ...simulator, preview: { port: Number(values.port), host: values.host } })
console.log(
  `\nThe app runs on a simulated phone at ${server.resolvedUrls.local[0] ?? server.resolvedUrls.network[0]}\n`,
)
