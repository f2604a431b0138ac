import { randomUUID } from 'node:crypto'
import type { BrowserContext, FrameLocator, Page } from 'playwright-core'
import { expect, inject, onTestFinished } from 'vitest'
import { storageKey } from '../simulator/host/kept-phone.ts'
import type { PhoneState } from '../simulator/phone/phone-state.ts'
import { readyPhones } from '../simulator/phone/ready-phones.ts'
import { browser, patience } from './browser.ts'
import { readableFrames } from './readable-frames.ts'

const appFrame = 'iframe[title="Quillor"]'

export interface OpenedPhone {
  /** The page with the phone and its controls. */
  page: Page
  /** The app on its screen: `app.getByRole('button', { name: 'Continue' }).click()`. */
  app: FrameLocator
  /** The customer's account at the maker's cloud. */
  token: string
  /** Starts the app again on the phone as it is. */
  restart(): Promise<void>
  /** The browser console's errors. The test fails if any are left: take out what it expects. */
  errors: string[]
}

/**
 * Starts the app on a new phone: one of the ready ones, with whatever else should be different about it, such as
 * `{ wifi: false }` or `{ documents: { theme: … } }`. Beside another phone, the two can reach each other.
 */
export async function openPhone(
  differences: Partial<PhoneState> = {},
  readyPhone: keyof typeof readyPhones = 'Healthy Android',
  beside?: Pick<OpenedPhone, 'page' | 'errors' | 'token'>,
): Promise<OpenedPhone> {
  const address = inject('address')
  if (!address) throw new Error('The app could not be built, so nothing can be tried in it')
  const token = beside?.token ?? randomUUID()
  const phone: PhoneState = { ...readyPhones[readyPhone](), token, ...differences }
  const context = beside?.page.context() ?? (await newContext())
  const errors = beside?.errors ?? failOnErrors(context)

  const page = await context.newPage()
  await page.addInitScript(
    ([key, text]) => {
      // Documents that the app shows have no storage.
      if (self === top && !sessionStorage.getItem(key)) sessionStorage.setItem(key, text)
    },
    [storageKey, JSON.stringify(phone)] as const,
  )
  /** Starts the app, and waits until its page has loaded. */
  const start = async (cause: () => Promise<unknown>) => {
    const started = page.waitForEvent(
      'framenavigated',
      frame => frame.name() === 'app' && frame.url() !== 'about:blank',
    )
    const [frame] = await Promise.all([started, cause()])
    await frame.waitForLoadState()
  }
  await start(() => page.goto(address))
  const restart = () => start(() => page.getByRole('button', { name: 'Restart the app' }).click())
  return { page, app: page.frameLocator(appFrame), restart, errors, token }
}

export async function newContext(viewport = { width: 1280, height: 900 }): Promise<BrowserContext> {
  const context = await browser.newContext({ viewport, locale: 'en-GB' })
  context.setDefaultTimeout(patience)
  return context
}

/** Errors that have the expected words are none. */
export function failOnErrors(context: BrowserContext, expected = /^$/): string[] {
  const errors: string[] = []
  context.on('console', message => {
    if (message.type() === 'error' && !expected.test(message.text())) errors.push(message.text())
  })
  context.on('weberror', error => errors.push(String(error.error().stack)))
  onTestFinished(async ({ task }) => {
    const screens = task.result?.state === 'fail' ? await Promise.all(context.pages().map(readScreen)) : []
    for (const screen of screens) console.error(`What the app showed:\n${screen}`)
    await context.close()
    expect(await Promise.all(errors.map(readableFrames)), 'errors in the console').toEqual([])
  })
  return errors
}

async function readScreen(page: Page): Promise<string> {
  const hasApp = await page.locator(appFrame).count()
  const screen = hasApp ? page.frameLocator(appFrame) : page
  return screen.locator('body').innerText({ timeout: 10_000 }).catch(String)
}
