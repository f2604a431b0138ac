// Takes a screenshot of each view in each state and size, and checks it for what a customer could not use.
//
//   node e2e/gallery/shoot.mjs FOLDER [VIEW or VIEW/STATE]... [theme=NAME] [flavour=KEY] [width=N]
import { mkdir, mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import react from '@vitejs/plugin-react'
import { chromium } from 'playwright-core'
import { build, preview } from 'vite'
import { browserPath } from '../../scripts/browser.mjs'
import { carryContentPolicy } from '../../scripts/content-policy.mjs'

const [folder, ...rest] = process.argv.slice(2)
if (!folder) throw new Error('Give the folder for the screenshots.')
const wanted = rest.filter(word => !word.includes('='))
const settings = new URLSearchParams(rest.filter(word => word.includes('=')).join('&'))
const sizes = [
  { width: 360, height: 740 },
  { width: 412, height: 915 },
  { width: 1280, height: 800 },
].filter(({ width }) => !settings.has('width') || settings.get('width') === String(width))

const project = fileURLToPath(new URL('../..', import.meta.url))
const outDir = await mkdtemp(join(tmpdir(), 'gallery-'))
const pages = {
  configFile: false,
  root: join(project, 'e2e/gallery'),
  publicDir: join(project, 'public'),
  logLevel: 'error',
  plugins: [react(), carryContentPolicy()],
  build: { outDir, emptyOutDir: true, minify: false },
}
await build(pages)
const server = await preview({ ...pages, preview: { host: '127.0.0.1', port: 0 } })
const address = server.resolvedUrls.local[0]
const browser = await chromium.launch({ executablePath: browserPath() })
const axe = await readFile(join(project, 'node_modules/axe-core/axe.min.js'), 'utf8')
await mkdir(folder, { recursive: true })

const shots = (await listStates()).flatMap(state => sizes.map(size => ({ ...state, size })))
const findings = (await inTurns(4, shots, shoot)).flat()
await browser.close()
await server.close()
await rm(outDir, { recursive: true })
console.log(`${shots.length} screenshots in ${folder}`)
for (const finding of findings) console.log(finding)
process.exitCode = findings.length > 0 ? 1 : 0

async function listStates() {
  const page = await browser.newPage()
  await page.goto(address)
  await page.waitForSelector('a')
  const all = await page.$$eval('a', links =>
    links.map(({ search, textContent, dataset }) => ({ search, name: textContent, press: JSON.parse(dataset.press) })),
  )
  await page.close()
  return all.filter(
    ({ name }) => wanted.length === 0 || wanted.some(word => `${name} `.startsWith(`${word} `.replace('/', ' '))),
  )
}

async function shoot({ search, name: title, press, size }) {
  const page = await browser.newPage({
    viewport: size,
    deviceScaleFactor: size.width < 700 ? 2 : 1,
    reducedMotion: 'reduce',
  })
  const problems = []
  page.on('pageerror', error => problems.push(error.message))
  page.on('console', message => message.type() === 'error' && problems.push(message.text()))
  await page.goto(`${address}${search}&${settings}`, { waitUntil: 'networkidle' })
  await page.waitForSelector('[data-drawn]', { state: 'attached' })
  for (const name of press) {
    const [button] = await page.getByRole('button', { name: new RegExp(name) }).all()
    await button?.click()
  }
  await page.evaluate(() => document.fonts.ready)
  await page.waitForTimeout(400)
  await page.screenshot({ path: join(folder, `${title} ${size.width}.png`.replaceAll(' ', '-')) })
  await page.evaluate(axe)
  problems.push(...(await page.evaluate(inspect)))
  await page.close()
  return problems.map(problem => `${title} ${size.width}: ${problem}`)
}

/** Runs in the page: what assistive technology, a thumb or a narrow screen would stumble over. */
async function inspect() {
  const { violations } = await window.axe.run({ resultTypes: ['violations'] })
  const serious = violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, help, nodes }) => nodes.map(({ target }) => `${id}: ${help} (${target})`))
  const small = [...document.querySelectorAll('button, [role=button], [role=tab], input:not([type=hidden])')]
    .filter(
      element =>
        element.checkVisibility({ visibilityProperty: true }) && !element.closest('[inert], [aria-hidden=true]'),
    )
    .filter(element => {
      const { width, height } = (element.closest('label') ?? element).getBoundingClientRect()
      return width < 44 || height < 44
    })
    .map(element => `touch target under 44 pixels: ${element.outerHTML.slice(0, 120)}`)
  const wide = document.documentElement.scrollWidth > innerWidth ? ['wider than the screen'] : []
  return [...serious, ...small, ...wide]
}

/** Works through the items, some at a time. */
async function inTurns(workers, items, work) {
  const waiting = [...items]
  const results = []
  const worker = async () => {
    for (let item = waiting.shift(); item; item = waiting.shift()) results.push(await work(item))
  }
  await Promise.all(Array.from({ length: workers }, worker))
  return results
}
