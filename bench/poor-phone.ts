import type { CDPSession, Page } from 'playwright-core'

/** A poor network, as a phone feels it. */
const poorNetwork = { offline: false, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8 }
const noLimits = { offline: false, latency: 0, downloadThroughput: -1, uploadThroughput: -1 }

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
  await session.send('Emulation.setCPUThrottlingRate', { rate: isSlow ? 4 : 1 })
}
