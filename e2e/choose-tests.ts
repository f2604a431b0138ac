import type { FrameLocator } from 'playwright-core'
import { tick } from './tick.ts'

/** Ticks these tests and no others, each given by its category and its name, and starts them. */
export async function startTests(app: FrameLocator, tests: Record<string, string>): Promise<void> {
  const everything = app.getByRole('checkbox', { name: /^(Select|Clear) all$/ }).first()
  await everything.check()
  await everything.uncheck()
  for (const [category, test] of Object.entries(tests)) {
    await app.getByRole('button', { name: category }).first().click()
    await tick(app.getByRole('checkbox', { name: test, exact: true }))
  }
  await app.getByRole('button', { name: /^Start testing/ }).click()
}
