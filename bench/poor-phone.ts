import type { Browser, CDPSession, Page } from 'playwright-core'

/** A poor network, as a phone feels it. */
const poorNetwork = { offline: false, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8 }
const noLimits = { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput: -1 }

/** How long the old phone takes for `work`, in milliseconds. */
const workOnPhone = 520

/** How many times slower than this computer the old phone is. */
let slowness = 1

/** Has the old phone be as slow on every computer. */
export async function measureComputer(browser: Browser): Promise<void> {
  const page = await browser.newPage()
  slowness = Math.max(1, workOnPhone / (await page.evaluate(work)))
  await page.close()
}

/** Runs in a page, and tells in how many milliseconds at best: other load only ever adds. */
function work(): number {
  const times = Array.from({ length: 5 }, () => {
    const start = performance.now()
    const records = Array.from({ length: 250_000 }, (_, id) => ({ id, name: `Record ${(id * 7919) % 250_007}` }))
    const copies: typeof records = JSON.parse(JSON.stringify(records))
    copies.sort((one, other) => (one.name < other.name ? -1 : 1))
    return performance.now() - start
  })
  return Math.min(...times)
}

/** What a page loads and how fast, on a phone that keeps no files. */
export async function openSession(page: Page): Promise<CDPSession> {
  const session = await page.context().newCDPSession(page)
  await session.send('Network.enable')
  await session.send('Network.setCacheDisabled', { cacheDisabled: true })
  return session
}

/** Makes of this computer an old phone on a poor network, or itself again. */
export async function slowDown(session: CDPSession, isSlow = true): Promise<void> {
  await session.send('Network.emulateNetworkConditions', isSlow ? poorNetwork : noLimits)
  await session.send('Emulation.setCPUThrottlingRate', { rate: isSlow ? slowness : 1 })
}
