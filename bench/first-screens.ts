import type { Browser, Frame } from 'playwright-core'
import { openSession, slowDown } from './poor-phone.ts'

interface FirstScreen {
  journey: string
  /** From the tap that starts the journey until the customer sees its first screen. */
  seconds: number
}

/** Starts every journey on an old phone over a poor network, each right after the app. The slowest comes first. */
export async function openFirstScreens(browser: Browser, address: string): Promise<FirstScreen[]> {
  const page = await browser.newPage({ viewport: { width: 1280, height: 900 } })
  await page.goto(address)
  await page.getByLabel('Configuration').selectOption({ label: 'Every journey' })
  const session = await openSession(page)
  const restart = async () => {
    await page.getByRole('button', { name: 'Restart the app' }).click()
    const app = (await (await page.waitForSelector('iframe[name="app"]')).contentFrame()) as Frame
    await app.getByRole('button', { name: 'Menu' }).click()
    return { app, links: app.getByRole('dialog').getByRole('listitem').getByRole('button') }
  }

  const screens: FirstScreen[] = []
  const count = await (await restart()).links.count()
  for (let place = 0; place < count; place += 1) {
    const { app, links } = await restart()
    const link = links.nth(place)
    const journey = (await link.innerText()).split('\n').at(-1) ?? ''
    await slowDown(session)
    await app.evaluate(watchFirstScreen)
    await link.click()
    // Some links lead out of the app, and some journeys begin with a question of the phone.
    const left = page.locator('.over-app, .question').waitFor({ timeout: 0 })
    const milliseconds = await Promise.race([left.catch(() => {}), app.waitForFunction(() => window.firstScreen)])
    if (milliseconds) screens.push({ journey, seconds: Number(await milliseconds.jsonValue()) / 1000 })
    await slowDown(session, false)
  }
  await page.close()
  return screens.sort((one, other) => other.seconds - one.seconds)
}

declare global {
  interface Window {
    firstScreen?: number
  }
}

/** Runs in the app's page. Tells how many milliseconds after the next tap something can be seen that wasn't there. */
function watchFirstScreen(): void {
  const parts = () => [...document.querySelectorAll('h1, h2, h3, button, input, textarea, a')]
  const known = new Set(parts())
  const isSeen = (part: Element) => {
    const { x, y, width, height } = part.getBoundingClientRect()
    return part.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }
  const isBelowBar = (part: Element) => part.getBoundingClientRect().y > 64
  addEventListener(
    'click',
    ({ timeStamp }) => {
      const look = () => {
        const isThere = parts().some(part => !known.has(part) && isBelowBar(part) && isSeen(part))
        if (isThere) window.firstScreen = performance.now() - timeStamp
        else requestAnimationFrame(look)
      }
      look()
    },
    { capture: true, once: true },
  )
}
