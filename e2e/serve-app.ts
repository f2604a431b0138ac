import type { TestProject } from 'vitest/node'
import { browserPath } from '../scripts/browser.mjs'
import { startApp } from './start-app.ts'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
    browser: string
  }
}

/** One running app serves all journeys. */
export default async function serveApp({ provide }: TestProject): Promise<() => Promise<void>> {
  const { address, stop } = await startApp()
  provide('address', address)
  provide('browser', browserPath())
  return stop
}
