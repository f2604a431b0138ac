// Builds the app for phones: the folder that a host app serves or carries along.
import { resolve } from 'node:path'
import { setUp, stop } from './setup.mjs'

setUp()
const { parseArgs } = await import('node:util')
const { values } = parseArgs({
  options: { folder: { type: 'string', default: 'release' }, mode: { type: 'string', default: 'production' } },
})
const { build, loadEnv } = await import('vite')
const outDir = resolve(values.folder)
try {
  await build({ mode: values.mode, build: { outDir, emptyOutDir: true }, logLevel: 'error' })
} catch (error) {
  stop(`The app could not be built. ${error.message}`)
}
console.log(`The app for phones lies in ${outDir}`)
if (!loadEnv(values.mode, '.').VITE_CLOUD_HOSTS) {
  console.warn(
    "A release needs VITE_CLOUD_HOSTS. Without it, the customer's token goes to any host that a document names.",
  )
}
