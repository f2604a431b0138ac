import { join } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { afterAll, expect, inject, test } from 'vitest'
import type { TestState, TestStates } from '../../src/test-library/test-states.testing.ts'
import { folder, type Look, looks, themeOf } from './looks.ts'

const modules = import.meta.glob<Record<string, TestStates>>('../../src/test-library/**/*.states.ts', { eager: true })
const cases = Object.values(modules)
  .flatMap(module => Object.values(module))
  .flatMap(({ test, states }) => Object.entries(states).map(([name, state]) => ({ test, name, state })))

const browser = await chromium.launch({ executablePath: inject('browser') })
afterAll(() => browser.close())

for (const { test: library, name, state } of cases) {
  const title = `${library} ${name}`
  test.concurrent(title, async () => {
    const page = await browser.newPage({ deviceScaleFactor: folder ? 2 : 1, reducedMotion: 'reduce' })
    const problems: string[] = []
    page.on('pageerror', error => problems.push(String(error.stack)))
    page.on('console', message => message.type() === 'error' && problems.push(message.text()))
    await page.goto(inject('gallery'))
    for (const [lookName, look] of Object.entries(looks.phone)) {
      await draw(page, look, library, state)
      if (folder) await page.screenshot({ path: join(folder, `${title} ${lookName}.png`.replaceAll(' ', '-')) })
      const found = await page.evaluate(() => window.gallery.inspect())
      problems.push(...found.map(problem => `${lookName}: ${problem}`))
    }
    await page.close()
    expect(problems).toEqual([])
  })
}

async function draw(page: Page, { textSize = '', ...size }: Look, name: string, state: TestState): Promise<void> {
  await page.setViewportSize({ width: size.width, height: size.height })
  const drawn = [name, state, themeOf(), textSize] as const
  await page.evaluate(async ([name, state, theme, textSize]) => {
    document.documentElement.style.fontSize = textSize
    await window.gallery.drawTest(name, state, theme)
    await window.gallery.settled()
  }, drawn)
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
