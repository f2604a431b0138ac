import { join } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { afterAll, expect, inject, test } from 'vitest'
import type { DeflatedNode } from '#engine'
import type { ViewStates } from '../../src/views/view-states.testing.ts'
import { folder, type Look, looks, themeOf } from './looks.ts'

const modules = import.meta.glob<Record<string, ViewStates>>('../../src/views/**/*.states.ts', { eager: true })
const gallery = Object.values(modules).flatMap(module => Object.values(module))
const cases = gallery.flatMap(({ view, states, flavours = [''], press, alone, madeFor }) =>
  Object.entries(states).flatMap(([state, input]) =>
    flavours.map(flavour => ({
      title: `${view} ${state}${flavour && ` in ${flavour} flavour`}`,
      madeFor,
      flavour,
      shown: alone ? node(view, input) : atHome(node(view, input)),
      press: press?.[state] ?? [],
    })),
  ),
)
type Drawing = Pick<(typeof cases)[number], 'shown' | 'flavour' | 'press'>

const browser = await chromium.launch({ executablePath: inject('browser') })
afterAll(() => browser.close())
const freePages: Page[] = []

for (const { title, madeFor = 'phone', ...drawing } of cases) {
  test.concurrent(title, async () => {
    const page = freePages.pop() ?? (await openGallery())
    const problems: string[] = []
    page.on('pageerror', error => problems.push(String(error.stack)))
    page.on('console', message => message.type() === 'error' && problems.push(message.text()))
    for (const [name, look] of Object.entries(looks[madeFor])) {
      await draw(page, look, drawing)
      if (folder) await page.screenshot({ path: join(folder, `${title} ${name}.png`.replaceAll(' ', '-')) })
      const found = await page.evaluate(() => window.gallery.inspect())
      problems.push(...found.map(problem => `${name}: ${problem}`))
    }
    page.removeAllListeners()
    freePages.push(page)
    expect(problems).toEqual([])
  })
}

async function openGallery(): Promise<Page> {
  const page = await browser.newPage({ deviceScaleFactor: folder ? 2 : 1 })
  await page.goto(inject('gallery'))
  return page
}

async function draw(page: Page, { textSize = '', media = null, ...size }: Look, { shown, flavour, press }: Drawing) {
  await page.setViewportSize(size)
  await page.emulateMedia({ media, reducedMotion: 'reduce' })
  const drawn = [shown, themeOf(flavour), textSize] as const
  await page.evaluate(drawn => window.gallery.draw(...drawn), drawn)
  for (const name of press) {
    const button = page.getByRole('button', { name: new RegExp(name) })
    await button.first().click()
    await page.evaluate(() => window.gallery.settled())
  }
}

/** The view as a journey shows it, inside the home screen. */
function atHome(view: DeflatedNode): DeflatedNode {
  if (view.name === 'MobileDockyra') return { ...view, children: [known('DeviceCareIntro', 'usual')] }
  return { ...known('MobileDockyra', 'journey'), children: [view] }
}

function known(name: string, state: string): DeflatedNode {
  return node(name, gallery.find(({ view }) => view === name)?.states[state])
}

function node(name: string, input: object = {}): DeflatedNode {
  return { name, uid: name, input: input as Record<string, unknown>, children: [] }
}
