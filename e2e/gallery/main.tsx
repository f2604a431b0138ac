/*
 * Draws one view in one state, both picked by the address's query, or lists a link to each state
 * if no view matches. The drawing goes through a `LocalTransport`: the theme and the tree are sent
 * when the wrapper asks to be synchronised, and what the view answers goes to the console. Once
 * the views have loaded, the `main` element gets `data-drawn`.
 */
import { createRoot } from 'react-dom/client'
import type { ThemeConfiguration } from '#contracts'
import { type DeflatedNode, LocalTransport } from '#engine'
import { deepMerge } from '#shared'
import { viewsLoaded, Wrapper } from '#views'
import packagedTheme from '../../configuration/theme.json'
import type { ViewFixtures } from './view-fixtures.ts'

const gallery = Object.values(import.meta.glob<ViewFixtures>('./fixtures/*.ts', { eager: true, import: 'fixtures' }))
const page = document.getElementById('main') as HTMLElement
const wanted = new URLSearchParams(location.search)
const shown = gallery.find(({ view }) => view === wanted.get('view'))

if (shown) show(shown, wanted.get('state') ?? '')
else listStates()

/** Draws the view as the engine would have it drawn, and writes what it answers to the console. */
function show(fixtures: ViewFixtures, state: string): void {
  const transport = new LocalTransport()
  transport.onViewEvent((_, name, data) => console.log('event', name, data))
  transport.onViewDone((_, output) => console.log('done', output))
  createRoot(page).render(<Wrapper transport={transport} />)
  transport.onSyncView(() => {
    transport.sendViewerParameters({ theme: theme() })
    transport.sendViewTree([tree(fixtures, state)])
    viewsLoaded().then(() => page.setAttribute('data-drawn', ''))
  })
}

/** The packaged theme, with the extension theme and the flavour that the address names. */
function theme(): ThemeConfiguration {
  const base = packagedTheme as ThemeConfiguration
  const extension = base.extensionThemes?.find(({ name }) => name === wanted.get('theme')) ?? {}
  // The merge works on a clone, so the imported theme stays as packaged. Only an absent `flavour`
  // falls back to the theme's own, while an empty one (`flavour=`) is merged as it is.
  return deepMerge(structuredClone(base), {
    ...extension,
    qorViewsFlavor: wanted.get('flavour') ?? base.qorViewsFlavor,
  })
}

/**
 * A journey's view becomes the child of the home screen, and the home screen itself gets
 * `DeviceCareIntro` as its child.
 */
function tree(fixtures: ViewFixtures, state: string): DeflatedNode {
  const view = node(fixtures, state)
  if (fixtures.alone) return view
  if (fixtures.view === 'MobileDockyra') return { ...view, children: [node(named('DeviceCareIntro'), 'usual')] }
  return { ...node(named('MobileDockyra'), 'journey'), children: [view] }
}

function node({ view, states }: ViewFixtures, state: string): DeflatedNode {
  return { name: view, uid: view, input: states[state] as Record<string, unknown>, children: [] }
}

function named(view: string): ViewFixtures {
  return gallery.find(fixtures => fixtures.view === view) as ViewFixtures
}

function listStates(): void {
  for (const { view, states, press } of gallery) {
    for (const state of Object.keys(states)) {
      const link = document.createElement('a')
      link.href = `?${new URLSearchParams({ view, state })}`
      link.textContent = `${view} ${state}`
      // A state without buttons gets `[]`, so the attribute can be parsed for each link.
      link.dataset.press = JSON.stringify(press?.[state] ?? [])
      page.append(link, document.createElement('br'))
    }
  }
}
