import { chromium } from 'playwright-core'
import { inject } from 'vitest'

/** Takes the place of the list that the browser is started with otherwise. */
const unused = [
  // Menus of its own, made ready for each window: they take a third of the time that a phone does.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  // What it asks of its maker.
  'AimEnabled',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PreconnectToSearch',
  // What holds tests up, or ends with their windows.
  'DestroyProfileOnBrowserClose',
  'PaintHolding',
  'SuppressFullscreenFromUnfocusedView',
]

/** How long a page may take for a step, in milliseconds. On a busy machine, what takes an instant elsewhere may take a minute. */
export const patience = 120_000

/** Test files share it, one after another. It ends with the process that runs them. */
export const browser = await chromium.launch({
  executablePath: inject('browser'),
  args: [`--disable-features=${unused}`],
})
