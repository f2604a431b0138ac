import type { ViewTransport } from '#engine'
import type { ViewMap } from './define-views.tsx'
import { viewLists } from './registry.ts'
import { transportState } from './transport-state.ts'

/** By flavour, the views whose lists are there. */
const listed = new Map<string, ViewMap>()

/** Has the code of a view come, as the look of the app has it. Where the lists are there, it is asked for at once. */
export async function fetchView(transport: ViewTransport, name: string): Promise<void> {
  const { theme } = transportState(transport).parameters.get() ?? {}
  const flavour = theme?.qorViewsFlavor ?? ''
  const views = listed.get(flavour) ?? (await listViews(flavour))
  await views[name]?.fetch?.()
}

async function listViews(flavour: string): Promise<ViewMap> {
  const [{ listedViews }, overrides] = await viewLists(flavour)
  const views = { ...listedViews, ...overrides }
  listed.set(flavour, views)
  return views
}
