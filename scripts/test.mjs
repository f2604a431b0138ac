// Runs every check: types, lint, and the tests, those in a real browser included.
import { browserPath } from './browser.mjs'
import { runTool, setUp } from './setup.mjs'

setUp()
browserPath()
const checks = {
  types: () => runTool('typescript/bin/tsc', '-p', '.'),
  lint: () => runTool('@biomejs/biome/bin/biome', 'check', '--error-on-warnings'),
  tests: () => runTool('vitest/vitest.mjs', 'run'),
}
const failed = Object.keys(checks).filter(name => !checks[name]())
if (failed.length > 0) {
  console.error(`\nNot in order: ${failed.join(', ')}`)
  process.exit(1)
}
