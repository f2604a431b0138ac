import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

/** Makes a fresh clone ready to run: checks Node, and installs the libraries where they are missing or out of date. */
export function setUp() {
  const { engines } = readJson('package.json')
  const needed = engines.node.replace('>=', '')
  if (needed.localeCompare(process.versions.node, 'en', { numeric: true }) > 0) {
    stop(`This needs Node ${needed} or newer, and here is ${process.versions.node}. Get it from https://nodejs.org`)
  }
  if (librariesAreCurrent()) return
  console.log('Installing the libraries …')
  // An existing folder is brought up to date; `ci` would empty it first.
  const command = existsSync('node_modules') ? 'install' : 'ci'
  const installed = run('npm', [command, '--no-audit', '--no-fund'], { shell: process.platform === 'win32' })
  if (!installed) stop('The libraries could not be installed: npm says why above. It needs to reach its registry.')
}

function librariesAreCurrent() {
  if (!existsSync('node_modules/.package-lock.json')) return false
  const installed = readJson('node_modules/.package-lock.json').packages
  const wanted = Object.entries(readJson('package-lock.json').packages)
  return wanted.every(([path, { version, optional }]) => !path || optional || installed[path]?.version === version)
}

/** Runs a program in this terminal and tells whether it succeeded. */
export function run(program, parameters, options = {}) {
  return spawnSync(program, parameters, { stdio: 'inherit', ...options }).status === 0
}

/** Runs the command line of an installed library, such as "vite/bin/vite.js". */
export function runTool(tool, ...parameters) {
  return run(process.execPath, [`node_modules/${tool}`, ...parameters])
}

/**
 * Ends the command with a message for whoever called it.
 * @returns {never}
 */
export function stop(message) {
  console.error(`\n${message}\n`)
  process.exit(1)
}

function readJson(path) {
  return JSON.parse(readFileSync(path, 'utf8'))
}
