import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { inject } from 'vitest'
import { browser, patience } from '../browser.ts'
import { folder, type Look, looks } from './looks.ts'

const freePages: Page[] = []

/** Draws something on a page of its own, turns that as its users do, and names what they would stumble over. */
export async function lookAround(
  title: string,
  madeFor: keyof typeof looks,
  draw: (page: Page, size: Look) => Promise<void>,
): Promise<string[]> {
  const page = freePages.pop() ?? (await openGallery())
  const entries = await page.evaluate(() => history.length)
  const problems: string[] = []
  page.on('pageerror', error => problems.push(String(error.stack)))
  page.on('console', message => message.type() === 'error' && problems.push(message.text()))
  let isDrawn = false
  for (const [name, look] of Object.entries(looks[madeFor])) {
    const { textSize = '', media = null, ...size } = look
    await page.setViewportSize(size)
    if (media) await page.emulateMedia({ media })
    await page.evaluate(textSize => window.gallery.setTextSize(textSize), textSize)
    if (!isDrawn) await draw(page, look)
    if (folder) await page.screenshot({ path: join(folder, `${title} ${name}.png`.replaceAll(' ', '-')) })
    const found = await page.evaluate(isTurned => window.gallery.inspect(isTurned), isDrawn)
    problems.push(...found.map(problem => `${name}: ${problem}`))
    isDrawn = true
  }
  if (madeFor === 'paper') await page.emulateMedia({ media: null })
  page.removeAllListeners()
  // What was added to a page's history may step back in it later, out of the gallery.
  if (await page.evaluate(entries => history.length > entries, entries)) await page.close()
  else freePages.push(page)
  return problems
}

async function openGallery(): Promise<Page> {
  const page = await browser.newPage({ deviceScaleFactor: folder ? 2 : 1, reducedMotion: 'reduce' })
  page.setDefaultTimeout(patience)
  // Whatever views connect to keeps silent.
  await page.routeWebSocket(/./, () => {})
  await page.goto(inject('gallery'))
  return page
}
