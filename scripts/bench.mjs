// Measures what must stay fast and prints each figure with its limit.
import { browserPath } from './browser.mjs'
import { setUp } from './setup.mjs'

setUp()
browserPath()
// Else the pages that it measures would be built for developers.
process.env.NODE_ENV = 'production'
const { runnerImport } = await import('vite')
const { module } = await runnerImport('./bench/run.ts', { configFile: false })
await module.run()
