import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { run, stop } from './setup.mjs'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome.exe']
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]

/** Where the browser for the tests is: the one that CHROMIUM names, else an installed one. On Debian, root gets one installed. */
export function browserPath() {
  const path = process.env.CHROMIUM || findBrowser() || (installBrowser() && findBrowser())
  return path || stop('The browser tests need Chromium or Chrome: install one, or set CHROMIUM to where it is.')
}

function findBrowser() {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return [...folders.flatMap(folder => names.map(name => join(folder, name))), ...usualPlaces].find(isProgram)
}

function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

function installBrowser() {
  if (!existsSync('/etc/debian_version') || process.getuid?.() !== 0) return false
  console.log('Installing Chromium for the browser tests …')
  const quietly = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
  return (
    run('apt-get', ['update', '-qq'], quietly) &&
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'], quietly)
  )
}
