import type { Browser, CDPSession, Frame, Page } from 'playwright-core'
import { openSession, slowDown } from './poor-phone.ts'

interface Opening {
  /** From starting the app until the home screen can be used. */
  seconds: number
  /** Script and style that came over the network meanwhile. */
  kilobytes: number
}

/** Opens the home screen on an old phone over a poor network. The best of five counts: other load only ever adds. */
export async function openHomeScreen(browser: Browser, address: string): Promise<Opening> {
  const openings: Opening[] = []
  while (openings.length < 5) openings.push(await openOnce(browser, address))
  return {
    seconds: Math.min(...openings.map(({ seconds }) => seconds)),
    kilobytes: Math.min(...openings.map(({ kilobytes }) => kilobytes)),
  }
}

async function openOnce(browser: Browser, address: string): Promise<Opening> {
  const page = await browser.newPage()
  await page.goto(address)
  const app = (await (await page.waitForSelector('iframe')).contentFrame()) as Frame
  await passOnboarding(page, app)

  const session = await openSession(page)
  const loaded = listenToLoading(session)
  await slowDown(session)
  const seconds = await restart(page, app)
  const kilobytes = loaded() / 1024
  await page.close()
  return { seconds, kilobytes }
}

async function passOnboarding(page: Page, app: Frame): Promise<void> {
  for (const name of ['Next', 'Next', 'Get started', 'Continue']) await app.getByRole('button', { name }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('button', { name: 'Fix an issue' }).waitFor()
}

/** Seconds from starting the app until its home screen can be used. */
async function restart(page: Page, app: Frame): Promise<number> {
  const before = await app.evaluate(() => performance.timeOrigin)
  await page.getByRole('button', { name: 'Restart the app' }).click()
  const usable = await app.waitForFunction(before => {
    const tile = [...document.querySelectorAll('button')].find(button => button.textContent === 'Fix an issue')
    return performance.timeOrigin !== before && tile?.checkVisibility() && performance.now()
  }, before)
  return Number(await usable.jsonValue()) / 1000
}

/** Tells how many bytes of script and style came over the network so far. */
function listenToLoading(session: CDPSession): () => number {
  const isCode = new Set<string>()
  let bytes = 0
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') isCode.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (isCode.has(requestId)) bytes += encodedDataLength
  })
  return () => bytes
}
