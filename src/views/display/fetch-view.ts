import type { ViewTransport } from '#engine'
import { viewLists } from './registry.ts'
import { transportState } from './transport-state.ts'

/** Has the code of a view come, as the look of the app has it. */
export async function fetchView(transport: ViewTransport, name: string): Promise<void> {
  const { theme } = transportState(transport).parameters.get() ?? {}
  const [{ listedViews }, overrides] = await viewLists(theme?.qorViewsFlavor ?? '')
  await (overrides[name] ?? listedViews[name])?.fetch?.()
}
