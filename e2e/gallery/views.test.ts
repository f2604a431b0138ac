/*
 * Makes a test of each state of each view in the `*.states.ts` files, once per flavour.
 * `lookAround` draws the case once, turns the same page through the sizes that it is made for, and
 * returns the problems it met, of which there must be none.
 */
import { expect, test } from 'vitest'
import type { DeflatedNode } from '#engine'
import type { ViewStates } from '../../src/views/view-states.testing.ts'
import { lookAround } from './look-around.ts'
import { themeOf } from './looks.ts'

const modules = import.meta.glob<Record<string, ViewStates>>('../../src/views/**/*.states.ts', { eager: true })
const gallery = Object.values(modules).flatMap(module => Object.values(module))
/**
 * Two states in two flavours make four cases. Without flavours there is one case per state, with
 * an empty flavour that adds nothing to the title.
 */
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

for (const { title, madeFor = 'phone', shown, flavour, press } of cases) {
  test.concurrent(title, async () => {
    const problems = await lookAround(title, madeFor, async page => {
      // The function below runs in the browser and can't see this scope, so its arguments are
      // handed over.
      const drawn = [shown, themeOf(flavour)] as const
      await page.evaluate(drawn => window.gallery.draw(...drawn), drawn)
      for (const name of press) {
        const button = page.getByRole('button', { name: new RegExp(name) })
        await button.first().click()
        await page.evaluate(() => window.gallery.settled())
      }
    })
    expect(problems).toEqual([])
  })
}

/** The view as a journey shows it, inside the home screen. */
function atHome(view: DeflatedNode): DeflatedNode {
  if (view.name === 'MobileDockyra') return { ...view, children: [known('DeviceCareIntro', 'usual')] }
  return { ...known('MobileDockyra', 'journey'), children: [view] }
}

/**
 * A state that isn't found leads to an empty input, by the default of `node`.
 */
function known(name: string, state: string): DeflatedNode {
  return node(name, gallery.find(({ view, states }) => view === name && state in states)?.states[state])
}

function node(name: string, input: object = {}): DeflatedNode {
  return { name, uid: name, input: input as Record<string, unknown>, children: [] }
}
