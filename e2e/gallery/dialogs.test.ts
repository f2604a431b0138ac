import { chromium } from 'playwright-core'
import { afterAll, expect, inject, test } from 'vitest'
import type { ThemeConfiguration } from '#contracts'
import theme from '../../configuration/theme.json'

const browser = await chromium.launch({ executablePath: inject('browser') })
afterAll(() => browser.close())

const card = { id: 'news', cardHeader: { title: 'News' }, cardActions: [{ id: 'read', label: 'Read' }] }
const question = { title: 'Restart?', options: [{ id: 'yes', caption: 'Yes', level: 'primary' }] }
const home = { strings: { title: 'Quillor' }, deviceInfo: { make: 'Nokia', model: 'X1' } }

test.each(['mirellite', ''])('the last question can be pressed, in the flavour "%s"', async qorViewsFlavor => {
  const page = await browser.newPage({ viewport: { width: 360, height: 740 } })
  await page.goto(inject('gallery'))
  const view = (name: string, input: object, ...children: object[]) => ({ name, uid: name, input, children })
  const tree = view('MobileDockyra', home, view('PopUp', card), view('Prompt', question))
  await page.evaluate(([tree, theme]) => window.gallery.draw(tree as never, theme, ''), [
    tree,
    { ...theme, qorViewsFlavor } as ThemeConfiguration,
  ] as const)
  await page.getByRole('button', { name: 'Yes' }).click({ timeout: 3000 })
  expect(await page.getByRole('dialog', { name: 'Restart?' }).count()).toBe(0)
  await page.getByRole('button', { name: 'Read' }).click({ timeout: 3000 })
})
