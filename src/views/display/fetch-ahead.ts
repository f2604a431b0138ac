import type { ViewTransport } from '#engine'
import { viewLists } from './registry.ts'
import { transportState } from './transport-state.ts'

/** Fetches what nearly all views are made of, so that each has only its own code to wait for when it first opens. */
export async function fetchCommonViews(transport: ViewTransport): Promise<void> {
  const { theme } = transportState(transport).parameters.get() ?? {}
  await Promise.all([
    viewLists(theme?.qorViewsFlavor ?? ''),
    import('../widgets/layout/page.tsx'),
    import('../widgets/buttons/action-button.tsx'),
  ])
}
