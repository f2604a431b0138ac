import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

/** What needs no translation: names, units, and what only the app itself says. */
const sameEverywhere = /^(Quillor|Aldermoor Seven|[\d.,\s]*([KMG]B|mAh|Wh|°C))$/

/** Made-up translations have accents on all vowels. */
async function untranslated(screen: Locator): Promise<string[]> {
  const texts = await screen.evaluate(body => {
    const found: string[] = []
    const nodes = document.createTreeWalker(body, NodeFilter.SHOW_TEXT)
    while (nodes.nextNode()) {
      const { parentElement: element, textContent } = nodes.currentNode
      if (element?.checkVisibility() && !element.closest('[translate=no], script, style')) found.push(textContent ?? '')
    }
    return found
  })
  return texts.map(text => text.trim()).filter(text => /[aeiou]/i.test(text) && !sameEverywhere.test(text))
}

test('from right to left, customers read all in their own language, from the first page to how their phone is doing', async () => {
  const { app } = await openPhone({ language: 'arabic' })
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const readsAll = async () => expect(await untranslated(app.locator('body'))).toEqual([])
  for (const name of ['Néxt', 'Néxt', 'Gét stártéd', 'Nót nów']) {
    await app.getByRole('button', { name, exact: true }).waitFor()
    await readsAll()
    await press(name)
  }
  await app.getByRole('heading', { name: 'Hów cán wé hélp?' }).waitFor()
  await readsAll()
  await press('Rún á qúíck chéck')
  await press('Nót nów')
  await app.getByRole('button', { name: 'Dóné' }).waitFor()
  await readsAll()
})
