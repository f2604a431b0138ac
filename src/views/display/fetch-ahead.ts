import type { ViewTransport } from '#engine'
import { viewLists } from './registry.ts'
import { transportState } from './transport-state.ts'

/** Many journeys begin or end with these. Without the prompts, a lost connection could not be explained. */
const commonViews = ['DeviceTimeline', 'DiagnosticsCategorySelection', 'Prompt', 'PromptError']

/** Fetches what nearly all views are made of, so that each has only its own code to wait for when it first opens. */
export async function fetchCommonViews(transport: ViewTransport): Promise<void> {
  const { theme } = transportState(transport).parameters.get() ?? {}
  const [{ listedViews }, overrides] = await viewLists(theme?.qorViewsFlavor ?? '')
  await Promise.all([
    import('../widgets/layout/page.tsx'),
    import('../widgets/buttons/action-button.tsx'),
    ...commonViews.map(name => (overrides[name] ?? listedViews[name])?.fetch?.()),
  ])
}
