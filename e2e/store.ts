import type { FrameLocator, Locator, Page } from 'playwright-core'
import { inject } from 'vitest'
import type { PhoneState } from '../simulator/phone/phone-state.ts'
import { newStore, type ReadyPhone, storeKey } from '../simulator/store/kept-store.ts'
import { failOnErrors, newContext } from './phone.ts'

interface OpenedStore {
  /** The page with the computer's screen and the bench. */
  page: Page
  /** The app on that screen. */
  app: FrameLocator
  /** A phone on the bench, by its name: `phone('iPhone 14').getByRole('button', { name: 'Trust' })`. */
  phone(name: string): Locator
  errors: string[]
  /** For phones that reach the store from afar: `openPhone({}, 'iPhone', store)`. */
  token: string
}

interface StoreDifferences {
  /** What is special about the computer, such as `{ documents: { theme: … } }`. */
  computer?: Partial<PhoneState>
  /** And about the phones on the bench, such as `{ iPhone: { trustsComputer: true } }`. */
  phones?: { [Name in ReadyPhone]?: Partial<PhoneState> }
}

/** Opens a store: its computer with the app, and the ready phones on the bench beside it. */
export async function openStore({ computer, phones = {} }: StoreDifferences = {}): Promise<OpenedStore> {
  const address = inject('address')
  if (!address) throw new Error('The app could not be built, so nothing can be tried in it')
  const context = await newContext({ width: 1600, height: 900 })
  const errors = failOnErrors(context)
  const page = await context.newPage()
  const store = newStore()
  const all = Object.entries(store.phones).map(([name, phone]) => [name, { ...phone, ...phones[name as ReadyPhone] }])
  const kept = { computer: { ...store.computer, ...computer }, phones: Object.fromEntries(all) }
  await page.addInitScript(
    ([key, text]) => {
      if (self === top && !sessionStorage.getItem(key)) sessionStorage.setItem(key, text)
    },
    [storeKey, JSON.stringify(kept)] as const,
  )
  await page.goto(new URL('store/', address).href)
  const phone = (name: string) => page.getByRole('region', { name, exact: true })
  return { page, app: page.frameLocator('iframe[title="Quillor"]'), phone, errors, token: kept.computer.token }
}
