import { chromium } from 'playwright-core'
import { inject } from 'vitest'

/** Test files share it, one after another. It ends with the process that runs them. */
export const browser = await chromium.launch({ executablePath: inject('browser') })
