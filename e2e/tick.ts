import type { Locator } from 'playwright-core'
import { expect } from 'vitest'

/** Ticks a box in a list that has only just been opened. By keyboard, for a pointer may miss what still moves. */
export async function tick(box: Locator): Promise<void> {
  await box.press('Space')
  await expect.poll(() => box.isChecked()).toBe(true)
}
