import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { TestState, TestStates } from '../../src/test-library/test-states.testing.ts'
import { lookAround } from './look-around.ts'
import { type Look, themeOf } from './looks.ts'

const modules = import.meta.glob<Record<string, TestStates>>('../../src/test-library/**/*.states.ts', { eager: true })
const cases = Object.values(modules)
  .flatMap(module => Object.values(module))
  .flatMap(({ test, states }) => Object.entries(states).map(([name, state]) => ({ test, name, state })))

for (const { test: library, name, state } of cases) {
  const title = `${library} ${name}`
  test.concurrent(title, async () => {
    expect(await lookAround(title, 'phone', (page, size) => draw(page, size, library, state))).toEqual([])
  })
}

async function draw(page: Page, size: Look, name: string, state: TestState): Promise<void> {
  const drawn = [name, state, themeOf()] as const
  await page.evaluate(drawn => window.gallery.drawTest(...drawn), drawn)
  for (const step of state.after ?? []) {
    if (typeof step === 'number') await page.evaluate(seconds => window.gallery.passTime(seconds), step)
    else if (typeof step === 'string') await page.getByRole('button', { name: new RegExp(step) }).click()
    else await swipe(page, size, step)
    await page.evaluate(() => window.gallery.settled())
  }
}

async function swipe({ mouse }: Page, { width, height }: Look, points: [x: number, y: number][]): Promise<void> {
  for (const [place, [x, y]] of points.entries()) {
    await mouse.move((x / 100) * width, (y / 100) * height, { steps: 10 })
    if (place === 0) await mouse.down()
  }
  await mouse.up()
}
