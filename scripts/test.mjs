// Runs every check: types, lint, and the tests, those in a real browser included. Given words, it runs only the tests in files
// whose paths have one of them.
import { browserPath } from './browser.mjs'
import { runTool, setUp } from './setup.mjs'

setUp()
browserPath()
const words = process.argv.slice(2)
const tests = () => runTool('vitest/vitest.mjs', 'run', ...words)
const allChecks = {
  types: () => runTool('typescript/bin/tsc', '-p', '.'),
  lint: () => runTool('@biomejs/biome/bin/biome', 'check', '--error-on-warnings'),
  tests,
}
const checks = words.length > 0 ? { tests } : allChecks
const failed = Object.keys(checks).filter(name => !checks[name]())
if (failed.length > 0) {
  console.error(`\nNot in order: ${failed.join(', ')}`)
  process.exit(1)
}
